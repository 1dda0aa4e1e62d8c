/*
 * Checks that game moments give one sound and one vibration each, and that a vibration may be
 * delayed or left out. Playing a feedback leaves traces in two places, the engine's list of played
 * sounds and the player's senses. Reading either empties it, so every check sees only what came
 * since the last one.
 */
#include "game/core/feedbacks/FeedbacksLibrary.h"

#include "engine/assets/Resources.h"
#include "engine/audio/SoundSource.h"
#include "engine/audio/Sounds.h"
#include "ui/controls/ControlTest.h"

#include <set>

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class FeedbacksLibraryTest : public ProgramTest {
protected:
    // The scene's sound objects have to exist before any feedback is played.
    FeedbacksLibraryTest() { engine::Clone(*engine::Resources::Load<engine::SceneObject>("Sound")); }
    /// The clips that were heard since this was last asked.
    static std::vector<std::string> Heard() {
        std::vector<std::string> clips;
        for (const auto& sound : engine::Sounds::TakePlayed()) clips.push_back(sound.Clip);
        return clips;
    }

    ui::Senses player;
    const FeedbacksLibrary& library = FeedbacksLibrary::Instance();
};

TEST_F(FeedbacksLibraryTest, EveryMomentIsHeardAndFelt) {
    const std::initializer_list<const Feedback*> moments = {&library.FlyingCurrency,   &library.GiftProgressComplete,
                                                            &library.UseHint,          &library.BoxClick,
                                                            &library.BoxOpen,          &library.BoxClose,
                                                            &library.BoxHide,          &library.BoxKnife,
                                                            &library.BoxSkotch,        &library.BoxPackStuff,
                                                            &library.ShowFurnitureBox, &library.RemoveFurniture,
                                                            &library.RemoveBoxPlank,   &library.ReelClick,
                                                            &library.SuccessPurchase,  &library.GetStar};
    std::set<std::string> different;
    for (const Feedback* moment : moments) {
        moment->Play();
        // The 0.4 seconds leave room for vibrations that come after their sound.
        engine::Engine::Steps(4, 0.1f);
        const std::vector<std::string> heard = Heard();
        // The case must stop here if nothing was heard, because front() of an empty vector is
        // undefined.
        ASSERT_EQ(heard.size(), 1u);
        EXPECT_TRUE(different.insert(heard.front()).second) << heard.front();
        EXPECT_EQ(player.TakeFelt().size(), 1u) << heard.front();
    }
    std::set<const Feedback*> snaps;
    // If the picks are even, 60 of them miss one of the three with a chance of about 3 * (2/3)^60,
    // far below one in a billion.
    for (int i = 0; i < 60; ++i) snaps.insert(library.StuffSnaps());
    EXPECT_EQ(snaps.size(), 3u);
    EXPECT_EQ(FeedbacksLibrary::GetRandom({}), nullptr);
    EXPECT_THAT(logged, IsEmpty());
}

TEST_F(FeedbacksLibraryTest, AVibrationCanComeLaterThanItsSound) {
    library.GetStar.Play();
    EXPECT_THAT(Heard(), ElementsAre("Success"));
    // At 0.2 seconds the vibration is still waiting; by 0.4 it has come.
    engine::Engine::Steps(2, 0.1f);
    EXPECT_THAT(player.TakeFelt(), IsEmpty());
    engine::Engine::Steps(2, 0.1f);
    EXPECT_THAT(player.TakeFelt(), ElementsAre("other pulse"));

    auto& source = engine::SceneObject::New("Radio").Add<engine::SoundSource>();
    // The sound still plays through the given source, but false holds the vibration back. The wait
    // is as long as before, so a late one would be noticed.
    library.GetStar.Play(&source, false);
    engine::Engine::Steps(4, 0.1f);
    EXPECT_THAT(Heard(), ElementsAre("Success"));
    EXPECT_THAT(player.TakeFelt(), IsEmpty());

    // No time passes before the two checks: a click is heard and felt at once.
    FeedbacksLibrary::SimulateButtonClick();
    EXPECT_THAT(Heard(), ElementsAre("Click"));
    EXPECT_THAT(player.TakeFelt(), ElementsAre("press"));
}

}  // namespace
}  // namespace game

#include "engine/assets/Content.h"
#include "engine/render/Drawing.h"
#include "game/core/GameSaveData.h"
#include "game/core/GameSettings.h"
#include "game/core/flow/GameManager.h"
#include "game/level/items/Stuff.h"
#include "play/Fingers.h"
#include "support/ProgramTest.h"

namespace game {
namespace {

using engine::Fingers;
using testing::IsEmpty;

/// Plays the game as it is, from its first scene on.
class GameTest : public ProgramTest {
protected:
    GameTest() { display = engine::Display::OffScreen; }

    void StartGame() {
        Start();
        engine::Drawing::DrawOnDemand();
        engine::Content::LoadScene("Main");
    }
    static bool IsAt(std::string_view object) {
        return Fingers::WaitUntil([&] { return Fingers::Find(object) != nullptr; }, 20);
    }
    /// What covers the way has gone.
    static void Arrive(const std::string& picture) {
        Fingers::Wait(1.5f);
        Fingers::Picture(picture);
    }
    void PlayLevel(const std::string& room) {
        ASSERT_TRUE(IsAt("Level/" + room)) << room;
        Arrive("game/" + room);
        Fingers::Tap(*Fingers::Find("Hud/Complete"));
        ASSERT_TRUE(IsAt("Result/Panel"));
        Arrive("game/" + room + " result");
        Fingers::Tap(*Fingers::Find("Panel/Continue"));
    }
};

TEST_F(GameTest, LeadsFromLevelToLevelAndGoesOnWhereItWasLeft) {
    StartGame();
    Fingers::Wait(0.5f);
    Fingers::Picture("game/0 splash");
    ASSERT_TRUE(IsAt("Home/Play"));
    Arrive("game/1 home");
    const int gems = GameSettings::Instance().StartingMoney;
    EXPECT_EQ(GameSaveData::Instance()->Get(Currency::Gems), gems);

    Fingers::Tap(*Fingers::Find("Home/Play"));
    PlayLevel("TeaCorner");
    ASSERT_TRUE(IsAt("Home/Play"));
    EXPECT_EQ(GameSaveData::Instance()->Get(Currency::Gems), gems + GameSettings::Instance().FirstLevelReward.Gems);
    EXPECT_EQ(GameSaveData::Instance()->LevelNumber, 2);

    Arrive("game/2 home");
    Fingers::Tap(*Fingers::Find("Home/Play"));
    ASSERT_TRUE(IsAt("Level/PlayCorner"));
    Arrive("game/3 second level");

    // The phone ends the game, and the player comes back.
    engine::Engine::Pause(true);
    StartGame();
    PlayLevel("PlayCorner");
    ASSERT_TRUE(IsAt("City/Play"));
    Arrive("game/4 city");
    Fingers::Tap(*Fingers::Find("City/Play"));
    PlayLevel("DressingCorner");
    EXPECT_THAT(logged, IsEmpty());
}

}  // namespace
}  // namespace game

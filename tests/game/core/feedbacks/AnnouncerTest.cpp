/*
 * Checks how an announcement appears, stays, is replaced and goes, with its text and outline. The
 * fixture builds one object holding all the parts, and the case moves time on and reads them.
 */
#include "game/core/feedbacks/Announcer.h"

#include "engine/ui/MeshEffects.h"
#include "engine/ui/Text.h"
#include "support/Described.h"
#include "support/ProgramTest.h"

namespace game {
namespace {

class AnnouncerTest : public ProgramTest {
protected:
    // Twenty steps make a second, so 0.5 becomes 10 steps.
    static void Wait(float seconds) { engine::Engine::Steps(engine::RoundToInt(seconds * 20), 0.05f); }

    // A dot as a reference means the object itself, which holds every component.
    engine::SceneObject& object = engine::MakeDescribed(R"({"rect": {}, "Text": {}, "LocalizedTextModule": {},
        "Outline": {"Distance": [6, 6]}, "Announcer": {"_text": ".", "_localizedText": ".", "_outline": ".",
            "_goodOutlineColor": "#00ff00", "_badOutlineColor": "#ff0000",
            "_good": [{"Key": "good_key", "InactiveServiceText": "Good!"}], "_bad": [{"Key": "bad_key"}]}})");
    Announcer& announcer = engine::Find<Announcer>(object);
    const engine::Text& text = engine::Find<engine::Text>(object);
    const engine::Outline& outline = engine::Find<engine::Outline>(object);
};

TEST_F(AnnouncerTest, PopsUpStaysAMomentAndGoes) {
    EXPECT_EQ(text.Alpha(), 0);
    EXPECT_EQ(outline.Distance(), engine::Vector2::Zero);
    announcer.ShowGood();
    Wait(0.5f);
    EXPECT_EQ(text.Value(), "Good!");
    EXPECT_EQ(text.Alpha(), 1);
    EXPECT_EQ(outline.Color(), (engine::Color{0, 1, 0, 1}));
    EXPECT_EQ(outline.Distance(), (engine::Vector2{6, 6}));

    // The next one has its own time.
    announcer.ShowBad();
    // By now 1.6 seconds have passed since the first message, longer than one stays. If its timer
    // were still running, it would have hidden this one.
    Wait(1.1f);
    EXPECT_EQ(text.Value(), "bad_key");
    EXPECT_EQ(text.Alpha(), 1);
    EXPECT_EQ(outline.Color(), (engine::Color{1, 0, 0, 1}));
    Wait(0.4f);
    EXPECT_FALSE(object.IsActive());

    // The object is inactive at this point, so showing must also wake it.
    announcer.ShowGoodInfinite();
    Wait(5);
    EXPECT_EQ(text.Alpha(), 1);
    announcer.Hide();
    Wait(0.3f);
    EXPECT_FALSE(object.IsActive());
}

}  // namespace
}  // namespace game

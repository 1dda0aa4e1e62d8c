#include "devconsole/core/DevConsole.h"

#include "engine/assets/Content.h"
#include "engine/render/Drawing.h"
#include "framework/config/ZephraGameSettings.h"
#include "game/core/flow/GameManager.h"
#include "play/Fingers.h"
#include "play/GameStart.h"
#include "support/ProgramTest.h"

namespace devconsole {
namespace {

namespace DeviceInput = engine::DeviceInput;
using engine::Fingers;

class DevConsoleTest : public ProgramTest {
protected:
    DevConsoleTest() {
        display = engine::Display::OffScreen;
        isDevelopmentBuild = true;
    }

    void Play() {
        Start();
        engine::Drawing::DrawOnDemand();
        engine::Content::LoadScene("Main");
        ASSERT_TRUE(Fingers::Sees("Home/Play"));
        Fingers::Wait(1.5f);
    }
    static bool IsOpen() { return Fingers::Find("DevConsole/Dashboard") != nullptr; }
    static void Press(int key, bool withCtrl) {
        if (withCtrl) DeviceInput::PressKey(engine::Key::LeftCtrl, true);
        DeviceInput::PressKey(key, true);
        Fingers::Wait(0.1f);
        DeviceInput::PressKey(key, false);
        DeviceInput::PressKey(engine::Key::LeftCtrl, false);
        Fingers::Wait(0.1f);
    }
};

TEST_F(DevConsoleTest, TestersOpenItInSeveralWaysWhileTheGameWaits) {
    Play();
    Press('d', false);
    EXPECT_FALSE(IsOpen());
    Press('d', true);
    EXPECT_TRUE(IsOpen());
    EXPECT_EQ(engine::Time::Scale(), 0);
    Fingers::Picture("console/open");
    Press('d', true);
    EXPECT_FALSE(IsOpen());

    Fingers::Tap(*Fingers::Find("DevConsoleButton"));
    EXPECT_TRUE(IsOpen());
    Fingers::Back();
    EXPECT_FALSE(IsOpen());
    EXPECT_EQ(engine::Time::Scale(), 1);

    // Three fingers end a level, with no other effect than that.
    game::PlayFromHome();
    ASSERT_TRUE(Fingers::WaitUntil([] { return game::GameManager::Instance()->IsLevelRunning(); }));
    Fingers::Wait(1.5f);
    for (int finger = 0; finger < 3; ++finger) DeviceInput::BeginTouch(finger, {300.0f + 200 * finger, 1500});
    Fingers::Wait(0.05f);
    for (int finger = 0; finger < 3; ++finger) DeviceInput::EndTouch(finger, {300.0f + 200 * finger, 1500});
    EXPECT_TRUE(Fingers::Sees("Result/Panel"));
    EXPECT_FALSE(IsOpen());
}

TEST_F(DevConsoleTest, PlayersHaveNone) {
    isDevelopmentBuild = false;
    Start();
    engine::Content::LoadScene("Main");
    ASSERT_TRUE(Fingers::Sees("Home/Play"));
    EXPECT_EQ(Fingers::Find("DevConsole"), nullptr);
}

}  // namespace
}  // namespace devconsole

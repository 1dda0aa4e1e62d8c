#pragma once

#include "engine/data/BackgroundWrites.h"
#include "engine/data/Files.h"
#include "engine/data/Json.h"
#include "engine/maths/Random.h"
#include "engine/render/Drawing.h"
#include "engine/services/desktop/DesktopPublisher.h"
#include "game/core/data/GameSaveData.h"
#include "play/Fingers.h"
#include "play/GameStart.h"
#include "support/ProgramTest.h"
#include "support/TempFolder.h"

#include <filesystem>

namespace game {

/// Runs the whole game off-screen. Frames are drawn only for `Fingers::Picture`.
class PlayTest : public ProgramTest {
protected:
    PlayTest() {
        display = engine::Display::OffScreen;
        engine::Random::Seed(1);  // so that a failure can be repeated
        Restart();
    }
    /// Ends the program and starts the engine again, without a scene. Stored files stay.
    void Restart() {
        Start();
        engine::Drawing::DrawOnDemand();
    }
    /// Ends the program as a phone does that needs its memory: nothing is saved any more. Continue with `Restart`.
    void Kill() {
        namespace files = std::filesystem;
        engine::BackgroundWrites::Finish();
        const engine::TempFolder before;  // stopping the engine saves the game
        files::copy(folder, before.Path, files::copy_options::recursive);
        engine::Engine::Stop();
        files::remove_all(folder);
        files::rename(before.Path, folder);
    }
    /// Starts the game and waits for the splash to go. Both arguments are JSON: what differs from the shipped settings,
    /// and a save that replaces the stored one.
    void StartGame(const std::string& remoteConfig = "{}", const char* save = nullptr) {
        engine::DesktopPublisher::Current().RemoteConfigText = remoteConfig;
        if (save) engine::Files::WriteAll(folder + "/gamesave.json", engine::WriteBinaryJson(engine::ReadJson(save)));
        engine::Content::LoadScene("Main");
        ASSERT_TRUE(WaitForStart());
        EXPECT_THAT(logged, testing::IsEmpty());
    }
    /// Restarts on a private copy of the content, which the test may change.
    void CopyContent() {
        std::filesystem::copy(content, folder + "/content", std::filesystem::copy_options::recursive);
        content = folder + "/content";
        Restart();
    }
    static GameSaveData& Save() { return *GameSaveData::Instance(); }
};

}  // namespace game

/*
 * Starts the game under bad conditions and checks that a level can still be played to its end. The
 * first test runs a table of failures, each with a fresh start and an emptied folder, and compares
 * the log with what that failure may leave there. The second begins with the only level already
 * completed and goes through the city instead. Saves and remote settings are put in place before
 * the main scene loads.
 */
#include "engine/data/Files.h"
#include "engine/data/Json.h"
#include "engine/services/desktop/DesktopDevice.h"
#include "engine/services/desktop/DesktopPublisher.h"
#include "engine/services/desktop/DesktopStore.h"
#include "game/core/data/GameSaveData.h"
#include "play/Fingers.h"
#include "play/GameStart.h"
#include "support/ProgramTest.h"

namespace game {
namespace {

using engine::Fingers;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

/// The whole game, without pictures, where something is in its way.
class HardStartTest : public ProgramTest {
protected:
    // The save is written as binary JSON, so the readable text from a test is parsed and converted
    // first.
    void WriteSave(const std::string& json) const {
        engine::Files::WriteAll(folder + "/gamesave.json", engine::WriteBinaryJson(engine::ReadJson(json)));
    }
    /// From the place between the levels through one of them.
    static void PlayLevel(void (*play)()) {
        // The function passed in decides where the player sets out from, PlayFromHome or
        // PlayFromCity; the rest is the same for both.
        play();
        FinishLevel();
        CloseResult();
    }
};

TEST_F(HardStartTest, WhateverFailsThePlayerCanPlay) {
    // Asks for the current publisher at every use, so that no reference is kept across the Start
    // of each round.
    const auto publisher = []() -> engine::DesktopPublisher& { return engine::DesktopPublisher::Current(); };
    const struct {
        const char* Failure;
        std::function<void()> Happen;
        // Part of the one log entry that the failure must cause, or null if it must cause none.
        const char* Entry;
    } cases[] = {
        {"the save is damaged", [this] { engine::Files::WriteText(folder + "/gamesave.json", "{"); }, "gamesave.json"},
        {"the remote settings are damaged", [&] { publisher().RemoteConfigText = "{\"_startingMoney\""; },
         "remote config"},
        {"the saved level has gone",
         [&] {
             WriteSave(R"({"LevelName": "Attic"})");
             publisher().RemoteConfigText =
                 R"({"_mainLevels": [{"_id": "Attic"}, {"_id": "TeaCorner_001_tutorial", "_size": 1}]})";
         },
         "Attic"},
        {"there is no connection",
         [&] {
             engine::DesktopDevice::Current().Network = engine::Reachability::None;
             publisher().ContentAddressText = "https://127.0.0.1:1";
         },
         nullptr},
        {"the publisher never answers", [&] { publisher().CanStart = false; }, nullptr},
        {"the store is closed", [] { engine::DesktopStore::Current().CanStart = false; }, "StoreController"},
    };
    for (const auto& [failure, happen, entry] : cases) {
        SCOPED_TRACE(failure);
        Start();
        // Removes what the round before has saved. This has to come before the failure is set up,
        // which may write a save of its own into the folder.
        std::filesystem::remove_all(folder);
        happen();
        // Only what is logged from the loading of the scene on counts.
        logged.clear();
        engine::Content::LoadScene("Main");
        ASSERT_TRUE(WaitForStart());
        PlayLevel(PlayFromHome);
        ASSERT_TRUE(Fingers::Sees("Home/Play"));
        if (entry)
            EXPECT_THAT(logged, ElementsAre(HasSubstr(entry)));
        else
            EXPECT_THAT(logged, IsEmpty());
    }
}

TEST_F(HardStartTest, AfterTheLastLevelThereIsStillSomethingToDo) {
    engine::DesktopPublisher::Current().RemoteConfigText =
        R"({"_mainLevels": [{"_id": "TeaCorner_001_tutorial", "_size": 1}], "_sortingLevels": [], "_vipLevels": []})";
    WriteSave(R"({"LevelNumber": 5, "_completedLevels": ["TeaCorner_001_tutorial"]})");
    engine::Content::LoadScene("Main");
    ASSERT_TRUE(WaitForStart());
    // A home that opens only now leads to the city.
    PlayFromHome();
    PlayLevel(PlayFromCity);
    EXPECT_TRUE(Fingers::Sees("Play"));
    // The save began at 5, and the one level finished from the city makes it 6, although its id
    // was already among the completed ones.
    EXPECT_EQ(GameSaveData::Instance()->LevelNumber, 6) << "a finished level is ordered anew, and counts";
    EXPECT_THAT(logged, IsEmpty());
}

}  // namespace
}  // namespace game

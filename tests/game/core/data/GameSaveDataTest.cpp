#include "game/core/data/GameSaveData.h"

#include "engine/data/Files.h"
#include "engine/data/Json.h"
#include "engine/data/Preferences.h"
#include "engine/data/Records.h"
#include "engine/time/Clock.h"
#include "framework/device/AppReviewService.h"
#include "game/core/data/GameSettings.h"
#include "game/level/stages/data/LevelData.h"
#include "meta/city/data/CityData.h"
#include "meta/home/data/HomeData.h"
#include "support/ProgramTest.h"

#include <array>
#include <cstdio>
#include <fstream>
#include <sstream>

namespace game {
namespace {

using engine::DataValue;
using testing::Contains;
using testing::HasSubstr;

std::string TextOf(const std::string& path) {
    std::ifstream file(path);
    std::ostringstream text;
    text << file.rdbuf();
    return text.str();
}

class GameSaveDataTest : public ProgramTest {
protected:
    static GameSaveData& Current() { return *GameSaveData::Instance(); }
    static void Load(GameSaveData& save, const std::string& json) {
        engine::LoadRecord(save, engine::ReadJson(json), "test");
    }
};

/// A save in which nothing has the value that it has in a new one.
const DataValue& FullSave() {
    static const DataValue save = engine::ReadJson(TextOf("tests/game/core/data/gamesave.json"));
    return save;
}

TEST_F(GameSaveDataTest, KeepsEveryMemberThroughTheFile) {
    GameSaveData untouched;
    DataValue fresh = engine::WriteRecord(untouched);
    for (const auto& [name, value] : *fresh.As<DataValue::Object>()) {
        const DataValue* filled = FullSave().Find(name);
        ASSERT_TRUE(filled) << name << " is missing in gamesave.json";
        EXPECT_NE(engine::WriteJson(*filled), engine::WriteJson(value)) << name;
    }

    GameSaveData::Open();
    engine::LoadRecord(Current(), FullSave());
    framework::ZephraGameSaveData::Save();
    Start();
    GameSaveData::Open();
    EXPECT_EQ(engine::WriteJson(engine::WriteRecord(Current())), engine::WriteJson(FullSave()));
}

TEST_F(GameSaveDataTest, AnyBsonToolReadsTheFile) {
    GameSaveData::Open();
    engine::LoadRecord(Current(), FullSave());
    framework::ZephraGameSaveData::Save();
    std::string command = "/usr/bin/python3 tests/game/core/data/read_gamesave.py " + folder + "/gamesave.json 2>&1";
    std::string output;
    std::array<char, 256> part{};
    FILE* reader = popen(command.c_str(), "r");
    while (std::fgets(part.data(), part.size(), reader)) output += part.data();
    pclose(reader);
    EXPECT_EQ(output,
              "True\n[120, 34, 5, 3]\n638501856000000000\nLevel_002_Café\n0.5\n2024-05-01T10:20:30.500000\n4\n"
              "33221100554477668899aabbccddeeff\n6\n");
}

TEST_F(GameSaveDataTest, MovesTheSaveOfOlderVersionsOnce) {
    engine::Preferences::SetText("GameSaveData", R"({"LevelNumber":5,"_metaGameData":{"_orders":[{"LevelId":"a"}]}})");
    GameSaveData::Open();
    EXPECT_EQ(Current().LevelNumber, 5);
    EXPECT_FALSE(Current().IsFirstLaunch());
    EXPECT_FALSE(engine::Preferences::Has("GameSaveData"));
    EXPECT_TRUE(engine::Files::Exists("gamesave.json"));
    EXPECT_EQ(Current().CityData()->Orders.at(0).LevelId, "a");
    EXPECT_EQ(engine::WriteRecord(Current()).Find("_metaGameData"), nullptr);

    // A phone that was too full to forget it brings it back.
    engine::Preferences::SetText("GameSaveData", R"({"LevelNumber":2})");
    engine::Preferences::Flush();
    Start();
    GameSaveData::Open();
    EXPECT_EQ(Current().LevelNumber, 5) << "the file counts";
}

TEST_F(GameSaveDataTest, ABrokenSaveOfAnOlderVersionWaitsForItsRepair) {
    engine::Preferences::SetText("GameSaveData", "{broken");
    GameSaveData::Open();
    EXPECT_TRUE(Current().IsFirstLaunch());
    EXPECT_TRUE(engine::Preferences::Has("GameSaveData"));
    EXPECT_THAT(logged, Contains(HasSubstr("GameSaveData")));
}

TEST_F(GameSaveDataTest, KnowsVersionsOfItself) {
    for (auto [stored, kept, isWarned] : {std::tuple{0, 1, false}, {1, 1, false}, {2, 2, true}}) {
        GameSaveData save;
        logged.clear();
        Load(save, R"({"DataVersion":)" + std::to_string(stored) + "}");
        EXPECT_EQ(*engine::WriteRecord(save).Find("DataVersion"), DataValue(kept));
        EXPECT_EQ(logged.size(), isWarned ? 1u : 0u);
    }
}

TEST_F(GameSaveDataTest, NegativeAmountsOfADamagedSaveCountAsNone) {
    GameSaveData save;
    Load(save, R"({"_currencies": [-5, 7, -1, -2147483648]})");
    int index = 0;
    for (const int amount : {0, 7, 0, 0}) EXPECT_EQ(save.GetCurrency(index++), amount);
}

TEST_F(GameSaveDataTest, ALevelIsUnfinishedWhileTheSaveHoldsWhereItStands) {
    const std::string left = R"("LevelName": "b", "_currentLevel": { "LevelSceneName": "a" })";
    const std::string own = R"("LevelName": "b", "_specialEventsData": { "a": { "LevelSceneName": "a" } })";
    const std::string completed = R"(, "_completedLevels": ["a"])";
    const std::pair<std::string, bool> saves[] = {{R"("LevelName": "a")", true},
                                                  {R"("LevelName": "a", "LevelReplay": true)", false},
                                                  {R"("LevelName": "b")", false},
                                                  {left, true},
                                                  {left + completed, false},
                                                  {left + completed + R"(, "_reusedLevels": ["a"])", true},
                                                  {own, true},
                                                  {own + completed, false}};
    for (const auto& [record, isUnfinished] : saves) {
        GameSaveData save;
        Load(save, "{" + record + "}");
        EXPECT_EQ(save.IsUnfinishedLevel("a"), isUnfinished) << record;
    }
}

TEST_F(GameSaveDataTest, OffersCompletedLevelsAgain) {
    GameSaveData save;
    save.SaveCompletedLevel("a");
    save.SaveCompletedLevel("b");
    save.ReuseLevel("a");
    EXPECT_TRUE(save.ReusedLevels().contains("a"));
    save.SaveCompletedLevel("a");
    EXPECT_TRUE(save.ReusedLevels().empty());
    EXPECT_EQ(save.CompletedLevelsCount(), 2);
    EXPECT_EQ(save.CompletedLevelsStartCountForBuildings(), 2);
    save.SaveCompletedLevel("c");
    EXPECT_EQ(save.CompletedLevelsStartCountForBuildings(), 2) << "counted once";
    Load(save, R"({"CompletedLevelsCount":9})");
    EXPECT_EQ(save.CompletedLevelsCount(), 3);
}

TEST_F(GameSaveDataTest, TheEnergyClockStandsUntilItIsStarted) {
    // The end of time loses its last digits in a file, and hours in another time zone.
    for (const char* zone : {"UTC", "Asia/Tokyo", "America/New_York"}) {
        engine::Clock::SetTimeZone(zone);
        std::filesystem::remove(folder + "/gamesave.json");
        Start();
        GameSaveData::Open();
        EXPECT_FALSE(Current().IsEnergyClockStarted());
        framework::ZephraGameSaveData::Save();
        Start();
        GameSaveData::Open();
        EXPECT_FALSE(Current().IsEnergyClockStarted()) << zone;
    }
    Current().UpdateEnergyRestoredTime();
    auto started = Current().EnergyRestoredTime();
    EXPECT_TRUE(Current().IsEnergyClockStarted());
    Current().UpdateEnergyRestoredTime(90);
    EXPECT_EQ((Current().EnergyRestoredTime() - started).TotalSeconds(), 90);
}

TEST_F(GameSaveDataTest, MakesRecordsWhenTheyAreFirstAskedFor) {
    GameSaveData save;
    EXPECT_FALSE(save.IsHomeUnlocked());
    EXPECT_EQ(save.GetHomeData("home-01"), nullptr);
    auto home = save.GetHomeData("home-01", true);
    EXPECT_EQ(save.GetHomeData("home-01", true), home);
    EXPECT_TRUE(save.IsHomeUnlocked());

    auto event = save.GetSpecialEventData("spring");
    event->PlayTime = 3;
    EXPECT_EQ(save.GetSpecialEventData("spring"), event);
    save.ClearSpecialEventData("spring");
    EXPECT_EQ(save.GetSpecialEventData("spring")->PlayTime, 0);

    EXPECT_EQ(save.CloudSaveInstanceId().size(), 36u);
    EXPECT_EQ(save.CloudSaveInstanceId(), save.CloudSaveInstanceId());

    Load(save, R"({"_tutorials":{"TapToPin":false},"_currentLevel":null})");
    EXPECT_FALSE(save.Tutorials().TapToPin);
    EXPECT_TRUE(save.Tutorials().TapToStart);
    EXPECT_NE(save.CurrentLevel(), nullptr);
}

TEST_F(GameSaveDataTest, KnowsWhetherThePlayerWasAskedForARating) {
    GameSaveData save;
    GameSettings::Instance().ShowRateAppAfterLevel = 5;
    save.LevelNumber = 5;
    framework::AppReviewService::Instance().Run();
    EXPECT_FALSE(save.HasRateAppImpressions());
    framework::AppReviewService::Instance().TryRequestReview();
    EXPECT_TRUE(save.HasRateAppImpressions());
    Start();
    GameSettings::Instance().ShowRateAppAfterLevel = 4;
    EXPECT_TRUE(save.HasRateAppImpressions()) << "past the level where that happens";
}

TEST_F(GameSaveDataTest, AnUnlockedGiftIsNotReachedAgain) {
    GameSaveData save;
    save.SetGiftReached(GiftType::TempGift2);
    save.SetGiftUnlocked(GiftType::TempGift2);
    EXPECT_TRUE(save.ReachedGifts().empty());
    save.SetGiftReached(GiftType::TempGift2);
    EXPECT_TRUE(save.ReachedGifts().empty());
    EXPECT_THAT(logged, Contains("Gift 'TempGift2' is already unlocked."));
}

}  // namespace
}  // namespace game

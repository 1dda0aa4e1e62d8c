/*
 * Follows the saved game and small records from memory to files or preferences and back over
 * several program starts. Open sets the provider and runs the storage service, which then saves
 * when the game pauses or quits; calling Start again stands for the next launch. The tests look at
 * what the next launch finds: after a normal pause, after damage, after a passing read error and
 * after deletion. Others check the arithmetic of currencies, and use a counting provider to see
 * how often the service saves.
 */
#include "framework/storage/ZephraGameSaveData.h"

#include "engine/core/Errors.h"
#include "engine/data/Files.h"
#include "engine/data/Preferences.h"
#include "engine/data/Types.h"
#include "framework/host/AppHostBuilder.h"
#include "framework/storage/FileStore.h"
#include "framework/storage/GameDataSingleton.h"
#include "framework/storage/PreferencesStore.h"
#include "framework/storage/StorageService.h"
#include "support/ProgramTest.h"

#include <sys/wait.h>
#include <unistd.h>

#include <fstream>
#include <limits>
#include <set>

namespace framework {
namespace {

namespace Engine = engine::Engine;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;

struct Save : ZephraGameSaveData {
    FIELDS(Save)
};
REGISTER_TYPE(Save)

struct SeenNews : GameDataSingleton<SeenNews> {
    // Adding an id is enough for it to be stored at the next pause, provided that the storage
    // service runs.
    std::set<std::string> Ids;
    FIELDS(SeenNews, Ids)
};
REGISTER_TYPE(SeenNews)

/// Counts instead of writing.
class CountingProvider : public IDataProvider {
public:
    bool HasData() const override { return true; }
    bool Exists() const override { return true; }
    void Load() override {}
    void Save() override {
        // Counted before the failure, so that a broken provider also shows how often it was asked.
        ++Saves;
        if (IsBroken) throw engine::FileError("broken", "");
    }
    void Delete() override {}
    void Create() override {}
    void LoadOrCreate() override {}
    void Clear() override {}
    int Saves = 0;
    bool IsBroken = false;
};

class SaveDataTest : public ProgramTest {
protected:
    // Makes a new provider on the same file each time, so nothing is carried over from one start
    // to the next except through the disk.
    static std::shared_ptr<ZephraGameSaveData::Provider> NewProvider() {
        return std::make_shared<ZephraGameSaveData::Provider>(std::make_unique<FileStore>("save"),
                                                              [] { return std::make_shared<Save>(); });
    }
    void Open() {
        // The provider is set before the storage runs, and the tests use Current only after both.
        ZephraGameSaveData::SetDataProvider(NewProvider());
        StorageService::Instance().Run();
    }
    static ZephraGameSaveData& Current() { return *ZephraGameSaveData::Instance(); }
};

TEST_F(SaveDataTest, CurrenciesGrowAndReportEveryChange) {
    Save save;
    std::vector<std::string> changes;
    save.CurrencyChanged.Add([&](int index, int amount, int change, const std::string& placement) {
        changes.push_back(std::to_string(index) + " " + std::to_string(amount) + " " + std::to_string(change) + " " +
                          placement);
    });
    // Index 3 is the first one used; the places below it come into being with 0.
    EXPECT_TRUE(save.SetCurrency(3, 10, "gift"));
    // Setting the same amount succeeds and is reported too, with a change of 0.
    EXPECT_TRUE(save.SetCurrency(3, 10, "again"));
    EXPECT_EQ(save.ChangeCurrency(1, -5, "shop"), -5);
    // A negative index is refused without a report, and reading one gives 0, as does reading past
    // the end.
    EXPECT_FALSE(save.SetCurrency(-1, 10, "nowhere"));
    EXPECT_THAT(changes, ElementsAre("3 10 10 gift", "3 10 0 again", "1 -5 -5 shop"));
    EXPECT_EQ(save.GetCurrency(0), 0);
    EXPECT_EQ(save.GetCurrency(-1), 0);
    EXPECT_EQ(save.GetCurrency(4), 0);

    constexpr int most = std::numeric_limits<int>::max();
    // 10 and the greatest int would overflow, so the amount stops at 2147483647. Going from there
    // to -10 is a change of -2147483657, which is reported as -2147483648, the least an int can
    // hold.
    EXPECT_EQ(save.ChangeCurrency(3, most, "jackpot"), most);
    EXPECT_TRUE(save.SetCurrency(3, -10, "thief"));
    EXPECT_EQ(changes.back(), "3 -10 -2147483648 thief") << "the change stops where numbers end";
}

TEST_F(SaveDataTest, IsWrittenWhenTheGamePausesAndReadAtTheNextStart) {
    Open();
    EXPECT_TRUE(Current().IsFirstLaunch());
    // Setting a currency is what settles the starting amounts, even though this is still the first
    // launch.
    Current().SetCurrency(3, 7, "");
    EXPECT_FALSE(Current().NeedsStartingAmounts()) << "the game can start anew within a run";
    Current().MuteMusic = true;
    // The pause writes the save; there is no call to Save in this test.
    Engine::Pause(true);

    Start();
    Open();
    EXPECT_FALSE(Current().IsFirstLaunch());
    EXPECT_FALSE(Current().NeedsStartingAmounts());
    EXPECT_TRUE(Current().MuteMusic);
    EXPECT_EQ(Current().GetCurrency(3), 7);
    EXPECT_EQ(Current().GetCurrency(7), 0) << "the stored amounts are not added to others";
}

TEST_F(SaveDataTest, AFirstStartThatWasCutShortStillOwesTheStartingAmounts) {
    Open();
    // Nothing was given before the pause. The file exists at the next start, but the amounts are
    // still owed: a file alone does not settle them.
    Engine::Pause(true);
    Start();
    Open();
    EXPECT_TRUE(Current().NeedsStartingAmounts());
}

TEST_F(SaveDataTest, WhatCannotBeReadIsPutAside) {
    Open();
    ZephraGameSaveData::Save();
    // The program is stopped before its files are changed from outside, so that nothing it still
    // has to write lands on top of them.
    Engine::Stop();
    std::vector<std::uint8_t> damaged = {1, 2, 3};
    // A good backup would be read instead, and nothing would have to be created anew.
    std::filesystem::remove(folder + "/save.bak");
    std::ofstream(folder + "/save") << "\1\2\3";
    Start();
    Open();
    EXPECT_TRUE(Current().IsFirstLaunch());
    EXPECT_THAT(logged, ElementsAre(HasSubstr("Failed to load file 'save'. Create new instead.")));
    EXPECT_EQ(engine::Files::ReadAll("save"), damaged) << "reading changes nothing";
    // The first save puts the unreadable file aside. The second shows that a further save does not
    // replace that copy.
    ZephraGameSaveData::Save();
    ZephraGameSaveData::Save();
    EXPECT_EQ(engine::Files::ReadAll("save.damaged"), damaged);
}

TEST_F(SaveDataTest, AReadErrorThatPassesCostsNoSave) {
    const auto keep = [this](int gems) {
        Open();
        Current().SetCurrency(0, gems, "");
        Engine::Pause(true);
        Engine::Pause(false);
        Start();
    };
    // Two launches leave 4242 in the save and 4241 in its backup.
    keep(4241);
    keep(4242);
    const std::string files[] = {folder + "/save", folder + "/save.bak"};
    for (const std::string& file : files) {
        std::filesystem::rename(file, file + ".hidden");
        // A link to itself makes opening fail although the content is good, which is a read error
        // and not damage.
        std::filesystem::create_symlink(file, file);  // can't be followed
    }
    Open();
    // Renaming replaces the links, so the good files are back, but the game in memory has already
    // been created anew. Saving it now must not cost the old ones.
    for (const std::string& file : files) std::filesystem::rename(file + ".hidden", file);
    EXPECT_TRUE(Current().IsFirstLaunch());
    ZephraGameSaveData::Save();
    ZephraGameSaveData::Save();
    // Both files were put aside, the backup too. Each copy is moved to the place of the save and
    // opened, to prove that it is still a whole save.
    for (const auto& [kept, gems] : {std::pair{"save.damaged", 4242}, {"save.damaged.bak", 4241}}) {
        Start();
        std::filesystem::rename(folder + "/" + kept, folder + "/save");
        Open();
        EXPECT_EQ(Current().GetCurrency(0), gems) << kept;
    }
}

TEST_F(SaveDataTest, EachDifferentDamagedSaveIsKeptTheNewestFew) {
    for (const char* junk : {"one", "two", "two", "three", "four", "five"}) {
        Start();
        // Otherwise the backup from the round before would be read, and the junk would not be the
        // only thing there.
        engine::Files::Delete("save.bak");
        engine::Files::WriteText("save", junk);
        Open();
        ZephraGameSaveData::Save();
    }
    std::vector<std::string> kept;
    for (const char* copy : {"save.damaged", "save.damaged2", "save.damaged3", "save.damaged4", "save.damaged5"})
        if (engine::Files::Exists(copy)) kept.push_back(engine::Files::ReadText(copy));
    // Newest first. The second "two" equals a copy that is already kept and takes no place, and of
    // the five different ones the oldest, "one", has been dropped.
    EXPECT_THAT(kept, ElementsAre("five", "four", "three", "two"));
}

TEST_F(SaveDataTest, StartingOverLeavesNothingBehind) {
    Open();
    ZephraGameSaveData::Save();
    ZephraGameSaveData::DeleteAndCloseApplication();
    // The application closes within this step. Closing normally saves, so the check after the next
    // start also shows that the deleted save was not written again.
    Engine::Step(0.02f);
    EXPECT_FALSE(Engine::IsRunning());
    Start();
    EXPECT_FALSE(NewProvider()->Exists());
}

TEST_F(SaveDataTest, OneSaveForEachPauseWhoeverFails) {
    auto broken = std::make_shared<CountingProvider>(), good = std::make_shared<CountingProvider>(),
         manual = std::make_shared<CountingProvider>();
    broken->IsBroken = true;
    StorageService& storage = StorageService::Instance();
    storage.AddDataProvider("a", broken, true);
    storage.AddDataProvider("b", good, true);
    // The same provider under a second key is allowed, but it is saved once for each pause, not
    // once for each key.
    storage.AddDataProvider("c", good, true);
    storage.AddDataProvider("d", manual, false);
    // A key that is taken is refused, even for another provider.
    EXPECT_THROW(storage.AddDataProvider("a", good, true), engine::DuplicateKey);
    storage.SaveAll();
    EXPECT_EQ(good->Saves, 0) << "not before the storage runs";

    storage.Run();
    // The broken provider throws while saving; that neither reaches the test nor keeps the good
    // one from being saved.
    Engine::Pause(true);
    EXPECT_EQ(good->Saves, 1);
    EXPECT_EQ(broken->Saves, 1);
    Engine::Pause(false);
    Engine::Quit();
    Engine::Step(0.02f);
    // Quitting saves once more. The provider added with false is left out both times.
    EXPECT_EQ(good->Saves, 2);
    EXPECT_EQ(manual->Saves, 0);
}

TEST_F(SaveDataTest, ASmallRecordOfItsOwnIsKeptBesideTheSave) {
    StorageService::Instance().Run();
    // Asking for the instance is all it takes; the record is not added to the storage by hand.
    SeenNews::Instance().Ids.insert("spring");
    Engine::Pause(true);
    Start();
    EXPECT_THAT(SeenNews::Instance().Ids, ElementsAre("spring"));
    SeenNews::Remove();
    Start();
    // Removing takes the key away for good: neither the end of the program nor the next start
    // brings it back.
    EXPECT_FALSE(engine::Preferences::Has("SeenNews"));
    EXPECT_THAT(SeenNews::Instance().Ids, ElementsAre());
}

TEST_F(SaveDataTest, NothingIsNoRecord) {
    for (const char* text : {"", "null", "[]", "7"}) {
        Start();
        // Each round expects exactly one line, so whatever was logged before is dropped.
        logged.clear();
        engine::Preferences::SetText("SeenNews", text);
        // Valid JSON such as null, a list or a number is still no record. It counts as a failed
        // load, and an empty record takes its place.
        EXPECT_THAT(SeenNews::Instance().Ids, ElementsAre());
        EXPECT_THAT(logged, ElementsAre(HasSubstr("Failed to load data from key 'SeenNews'."))) << text;
    }
}

TEST_F(SaveDataTest, WhatPreferencesForgetStaysForgotten) {
    // The child does the work and then ends without any tidy end of the program, so only what was
    // written at once can count.
    pid_t killed = fork();
    if (killed == 0) {
        DataProvider<Save> old(std::make_unique<PreferencesStore>("OldSave"));
        old.Create();
        old.Save();
        old.Clear();
        old.Load();
        // The record was cleared from memory and loaded again, so having data here means that the
        // save could be read back. Only then is there something to delete.
        if (old.HasData()) old.Delete();
        // Leaves without running destructors or exit handlers, which also keeps the child from
        // going on with the tests of its parent.
        _exit(0);
    }
    waitpid(killed, nullptr, 0);
    EXPECT_TRUE(std::filesystem::exists(engine::Files::PersistentFolder()));
    EXPECT_FALSE(engine::Preferences::Has("OldSave"));
}

}  // namespace
}  // namespace framework

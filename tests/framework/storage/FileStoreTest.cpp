/*
 * Saves numbered records through a FileStore into real files and checks which number can be read
 * afterwards, and which files are there. A save leaves the former file as the backup, and reading
 * turns to the backup when the main file is absent or damaged. The tests disturb this with
 * background saves on a slow disk, damaged files, a full disk and a process killed in the middle
 * of saving. Numbers rise with each save, so a number tells which save survived.
 */
#include "framework/storage/FileStore.h"

#include "engine/core/Errors.h"
#include "engine/data/BackgroundWrites.h"
#include "engine/data/Files.h"
#include "support/FullDisk.h"
#include "support/ProgramTest.h"

#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <csignal>
#include <thread>

namespace framework {
namespace {

using engine::DataValue;
using testing::UnorderedElementsAre;
namespace Files = engine::Files;

DataValue Record(int number) { return DataValue::Object{{"number", number}}; }

/// What stands in the file, or in its backup.
int NumberIn(DataStore& store) {
    // A document without the number is refused from within the callback, so it can't pass for a
    // record with the number 0.
    int number = 0;
    store.Load([&number](const DataValue& document) {
        const DataValue* found = document.Find("number");
        if (!found) throw engine::FormatError("no number");
        number = *found->As<std::int32_t>();
    });
    return number;
}

// Three bytes that can't be read as a document.
void Damage(const char* path) { Files::WriteAll(path, std::vector<std::uint8_t>{1, 2, 3}); }

class FileStoreTest : public ProgramTest {
protected:
    std::vector<std::string> FileNames() const {
        std::vector<std::string> names;
        for (const auto& entry : std::filesystem::directory_iterator(folder)) names.push_back(entry.path().filename());
        return names;
    }
    FileStore store{"gamesave.json"};
};

TEST_F(FileStoreTest, KeepsTheLastSaveAndTheOneBefore) {
    EXPECT_THAT([&] { NumberIn(store); },
                testing::Throws<engine::FileNotFound>(testing::Property(&engine::Error::Message, "File not found.")));
    store.Save(Record(1));
    EXPECT_THAT(FileNames(), UnorderedElementsAre("gamesave.json"));
    store.Save(Record(2));
    EXPECT_THAT(FileNames(), UnorderedElementsAre("gamesave.json", "gamesave.bak.json"));
    EXPECT_EQ(NumberIn(store), 2);

    // With the main file gone only the backup is left, and it holds the save before the last.
    Files::Delete("gamesave.json");
    EXPECT_EQ(NumberIn(store), 1);
    store.Delete();
    EXPECT_THAT(FileNames(), UnorderedElementsAre());

    // The dot belongs to the folder, not to an extension of the file. The backup therefore gets
    // its ending after the whole name.
    FileStore plain("folder.of/save");
    plain.Save(Record(1));
    plain.Save(Record(2));
    EXPECT_TRUE(Files::Exists("folder.of/save.bak"));
}

TEST_F(FileStoreTest, BackgroundSavesEndInOrderBeforeAnyOtherAccessAPauseOrTheEnd) {
    const auto saveOnSlowDisk = [this](int number) {
        // Holds up the queue for 30 milliseconds, so the save behind it is surely still waiting
        // when the test goes on. Without it the save might be done by chance and the test would
        // prove nothing.
        engine::BackgroundWrites::Add("waiting", [] { std::this_thread::sleep_for(std::chrono::milliseconds(30)); });
        store.SaveInBackground(Record(number), "saving");
    };
    saveOnSlowDisk(1);
    // Pausing has to wait for the queue, as the file is looked for right after it.
    engine::Engine::Pause(true);
    EXPECT_THAT(FileNames(), UnorderedElementsAre("gamesave.json"));

    saveOnSlowDisk(2);
    store.SaveInBackground(Record(3), "saving");
    EXPECT_EQ(NumberIn(store), 3);

    saveOnSlowDisk(4);
    // The direct save must let the waiting one finish first. Otherwise 4 would be written over 5,
    // or would not be in the backup below.
    store.Save(Record(5));
    EXPECT_EQ(NumberIn(store), 5);
    Files::Delete("gamesave.json");
    EXPECT_EQ(NumberIn(store), 4) << "the backup";

    engine::Engine::Pause(false);
    engine::Engine::Quit();
    engine::Engine::Steps(1);
    // Saved after the program was told to quit; Stop must still wait for it.
    saveOnSlowDisk(6);
    engine::Engine::Stop();
    EXPECT_THAT(FileNames(), testing::Contains("gamesave.json"));
}

TEST_F(FileStoreTest, ADamagedFileNeverReplacesTheGoodBackup) {
    store.Save(Record(1));
    store.Save(Record(2));
    // Once with an empty file and once with bytes that can't be read. Each round ends with only
    // the backup of record 1 in place, so the next begins alike.
    for (const std::vector<std::uint8_t>& damage : {std::vector<std::uint8_t>{}, std::vector<std::uint8_t>{9, 9, 9}}) {
        Files::WriteAll("gamesave.json", damage);
        FileStore next("gamesave.json");
        EXPECT_EQ(NumberIn(next), 1);
        EXPECT_THAT(std::exchange(logged, {}), testing::ElementsAre(testing::HasSubstr("Its backup is used.")));
        // An ordinary save would make the present file the backup. The unreadable one is put aside
        // under a name of its own instead, and record 1 stays the backup.
        next.Save(Record(3));
        EXPECT_EQ(Files::ReadAll("gamesave.damaged.json"), damage);
        EXPECT_EQ(NumberIn(next), 3);
        Files::Delete("gamesave.json");
        EXPECT_EQ(NumberIn(next), 1) << "the backup is still the one that could be read";
    }
}

TEST_F(FileStoreTest, ReportsEachUnreadableFile) {
    store.Save(Record(1));
    Damage("gamesave.json");
    // There is no backup yet, so the error of the one file comes out as it is. With two unreadable
    // files both errors are reported together.
    EXPECT_THROW(NumberIn(store), engine::FormatError);
    Damage("gamesave.bak.json");
    EXPECT_THROW(NumberIn(store), engine::AggregateError);
}

TEST_F(FileStoreTest, OtherFormats) {
    for (FileFormat format : {FileFormat{true, true}, FileFormat{false, false}, FileFormat{false, true}}) {
        FileStore other("other", format);
        other.Save(Record(7));
        EXPECT_EQ(NumberIn(other), 7);
        other.Delete();
    }
}

TEST_F(FileStoreTest, AFullDiskCostsOnlyTheNewSave) {
    store.Save(Record(1));
    store.Save(Record(2));
    {
        // The disk is full only within this block. The background save has to be finished inside
        // it, or it could be written after there is room again.
        const engine::FullDisk disk(10);
        EXPECT_THROW(store.Save(Record(3)), engine::FileError);
        store.SaveInBackground(Record(4), "saving");
        engine::BackgroundWrites::Finish();
    }
    // The direct save threw its error to the caller, but the failure in the background shows up in
    // the log, once. It names the temporary file: the new save fails there, before the two good
    // files are touched.
    engine::Engine::Steps(1);
    EXPECT_THAT(logged, testing::ElementsAre(testing::HasSubstr("gamesave.tmp.json")));
    EXPECT_THAT(FileNames(), UnorderedElementsAre("gamesave.json", "gamesave.bak.json"));
    EXPECT_EQ(NumberIn(store), 2);
    Files::Delete("gamesave.json");
    EXPECT_EQ(NumberIn(store), 1);
}

TEST_F(FileStoreTest, SurvivesBeingKilledWhileItSaves) {
    store.Save(Record(1));
    for (int i = 0; i < 30; ++i) {
        // The child saves without end and never gets back into the test; only the kill stops it.
        pid_t saving = fork();
        if (saving == 0)
            for (int number = 2;; ++number) store.Save(Record(number));
        // From 500 to 10099 microseconds in steps of 331, to hit the save at different moments.
        usleep(static_cast<useconds_t>(500 + i * 331));
        kill(saving, SIGKILL);
        // The child must be gone before the files are read, or it might still be changing them.
        waitpid(saving, nullptr, 0);
        FileStore next("gamesave.json");
        EXPECT_GE(NumberIn(next), 1);
    }
}

}  // namespace
}  // namespace framework

/*
 * Checks file access, gzip streams and preferences against the real file system. The fixture
 * points XDG_DATA_HOME at a temporary folder and then resets the static state, so relative paths
 * lead into that folder. The preference tests reset the state again to play a restart: what was
 * only in memory is lost and the next read goes to the disk.
 */
#include "engine/data/Files.h"

#include "engine/Engine.h"
#include "engine/core/StaticState.h"
#include "engine/data/Json.h"
#include "engine/data/Preferences.h"
#include "support/TempFolder.h"

#include <gmock/gmock.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

namespace engine {
namespace {

using testing::HasSubstr;

std::vector<std::uint8_t> Bytes(std::string_view text) { return {text.begin(), text.end()}; }

/// The persistent folder is a fresh one in each test.
class FilesTest : public testing::Test {
protected:
    FilesTest() {
        setenv("XDG_DATA_HOME", _folder.Path.c_str(), 1);
        ResetStaticState();
    }

    const TempFolder _folder;
};
using PreferencesTest = FilesTest;

TEST_F(FilesTest, LieInThePersistentFolder) {
    // The backslash counts as a separator, so both writes reach the same file and the second
    // replaces the first.
    Files::WriteAll("saves\\one.bin", Bytes("first"));
    Files::WriteAll("saves/one.bin", Bytes("1"));
    EXPECT_EQ(Files::ReadAll(Files::PersistentFolder() + "/saves/one.bin"), Bytes("1"));

    struct stat facts{};
    stat(Files::FullPath("saves/one.bin").c_str(), &facts);
    EXPECT_EQ(facts.st_mode & 0777, 0600u);

    Files::WriteAll("saves/two.bin", Bytes("2"));
    EXPECT_THROW(Files::Move("saves/two.bin", "saves/one.bin", false), FileError);
    Files::Move("saves/two.bin", "saves/one.bin", true);
    EXPECT_EQ(Files::ReadAll("saves/one.bin"), Bytes("2"));
    EXPECT_FALSE(Files::Exists("saves/two.bin"));

    Files::Delete("saves/one.bin");
    // Deleting a file that is already gone is no error.
    Files::Delete("saves/one.bin");
    EXPECT_FALSE(Files::Exists("saves/one.bin"));
    EXPECT_FALSE(Files::Exists("saves")) << "a folder is no file";
    // The link points at itself, so following it fails without showing that the file is missing;
    // Exists then answers true.
    std::filesystem::create_symlink("loop", Files::FullPath("saves/loop"));
    EXPECT_TRUE(Files::Exists("saves/loop")) << "nobody knows where it leads";
    EXPECT_THROW(Files::ReadAll("saves/one.bin"), FileNotFound);
    EXPECT_THROW(Files::Move("saves/one.bin", "saves/two.bin", true), FileNotFound);
}

TEST_F(FilesTest, ReportAFullDisk) {
    // On Linux this device opens normally but fails writes for lack of space. A buffered stream
    // may notice that only in Close, so either call may throw.
    auto file = Files::Create("/dev/full");
    EXPECT_THROW(
        {
            file->Write(Bytes("lost"));
            file->Close();
        },
        FileError);
}

TEST_F(FilesTest, GzipStreamsGiveBackWhatWentInAndRefuseTheRest) {
    std::vector<std::uint8_t> content;
    // The byte depends on i * i modulo 2^15 and so repeats every 16,384 steps, within the reach of
    // gzip's 32 KB window. That is why the packed file comes out smaller.
    for (unsigned i = 0; i < 300'000; ++i) content.push_back(static_cast<std::uint8_t>(i * i >> 7));
    auto out = Gzip(Files::Create("packed.gz"));
    out->Write(std::span(content).first(10));
    out->Write(std::span(content).subspan(10));
    out->Close();
    std::vector<std::uint8_t> packed = Files::ReadAll("packed.gz");
    EXPECT_EQ(packed[0], 0x1f);
    EXPECT_LT(packed.size(), content.size());
    EXPECT_EQ(Gunzip(Files::Open("packed.gz"))->ReadToEnd(), content);

    // A gzip file ends in eight bytes of checksum and length; cutting nine also takes the last
    // byte of the packed data.
    Files::WriteAll("cut.gz", std::span(packed).first(packed.size() - 9));
    EXPECT_THROW(Gunzip(Files::Open("cut.gz"))->ReadToEnd(), FormatError);
    Files::WriteAll("plain.gz", Bytes("{}"));
    EXPECT_THROW(Gunzip(Files::Open("plain.gz"))->ReadToEnd(), FormatError);
}

TEST(Files, KnowWhichNamesAreSafe) {
    for (std::string_view name : {"level_12", "a.json", "Grüße", "."}) EXPECT_TRUE(Files::IsSafeName(name)) << name;
    for (std::string_view name : {"", "a/b", "a\\b", "..", "a..b"}) EXPECT_FALSE(Files::IsSafeName(name)) << name;
}

TEST_F(PreferencesTest, ComeBackAfterARestart) {
    Preferences::SetText("session", "a \"b\"");
    Preferences::SetInt("count", -3);
    Preferences::SetFloat("volume", 0.1f);
    Preferences::SetFloat("whole", 2);
    Preferences::SetInt("gone", 1);
    Preferences::Flush();
    // From here on only memory changes, so the reset brings "gone" back and forgets "lost".
    Preferences::Delete("gone");
    Preferences::SetInt("lost", 1);
    ResetStaticState();

    EXPECT_EQ(Preferences::GetText("session"), "a \"b\"");
    EXPECT_EQ(Preferences::GetInt("count"), -3);
    EXPECT_EQ(Preferences::GetFloat("volume"), 0.1f);
    EXPECT_EQ(Preferences::GetFloat("whole"), 2.0f);
    EXPECT_TRUE(Preferences::Has("gone")) << "without a Flush nothing reaches the disk";
    EXPECT_FALSE(Preferences::Has("lost"));
    EXPECT_EQ(Preferences::GetText("lost"), "");
    EXPECT_EQ(Preferences::GetInt("lost", 7), 7);
    EXPECT_EQ(Preferences::GetInt("session", 7), 7) << "a text is no number";
}

TEST_F(PreferencesTest, StartEmptyWhenTheFileIsBroken) {
    Files::WriteAll("preferences.json", Bytes("{\"count\": 1"));
    // This first read meets the broken file. Its text must survive under another name, because the
    // Flush below writes a new preferences.json.
    EXPECT_FALSE(Preferences::Has("count"));
    Preferences::SetInt("count", 2);
    Preferences::Flush();
    ResetStaticState();
    EXPECT_EQ(Preferences::GetInt("count"), 2);
    EXPECT_EQ(Files::ReadText("preferences.damaged.json"), "{\"count\": 1");
}

TEST_F(PreferencesTest, AKillAtAnyMomentLeavesAFileThatLoads) {
    std::string text(100'000, 'x');
    Preferences::SetText("text", text);
    Preferences::Flush();
    for (int moment = 0; moment < 30; ++moment) {
        int ready[2];
        ASSERT_EQ(pipe(ready), 0);
        pid_t writer = fork();
        if (writer == 0)
            for (int i = 0;; ++i) {
                if (i == 1) close(ready[1]);
                Preferences::SetInt("count", i);
                Preferences::Flush();
            }
        // The parent's copy of the write end must be closed too, or read would wait forever: it
        // returns 0 only once no process holds that end. The child closes its own when i is 1,
        // after its first Flush.
        close(ready[1]);
        char none;
        EXPECT_EQ(read(ready[0], &none, 1), 0) << "its first save is done";
        close(ready[0]);
        // The delays run from 0 to 29 * 61 = 1769 microseconds, so the kills land at different
        // points of the saving loop.
        usleep(static_cast<useconds_t>(moment * 61));
        kill(writer, SIGKILL);
        waitpid(writer, nullptr, 0);
        ResetStaticState();
        ASSERT_EQ(Preferences::GetText("text").size(), text.size()) << "killed at moment " << moment;
    }
}

}  // namespace
}  // namespace engine

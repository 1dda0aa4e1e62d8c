/*
 * Takes content bundles all the way from a server to a device and checks that they arrive whole or
 * not at all. SetUp starts the engine on the full content, writes the files and the bundle list,
 * creates the server and then restarts as a player that lacks the kitchen. The device folder
 * outlives each restart, so another StartPlayer stands for the next run of the program. Tests
 * disturb the way in between, through the server's answers, the address, the disk or a kill, and
 * then compare DownloadSize and the files with what was written.
 */
#include "engine/assets/Content.h"
#include "engine/assets/ContentFiles.h"
#include "engine/data/Files.h"
#include "engine/services/Web.h"
#include "support/ContentServer.h"
#include "support/FullDisk.h"
#include "support/Waiting.h"

#include <gtest/gtest.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <fstream>
#include <random>

namespace engine {

/// A program that has a door. Its kitchen, which needs the shared furniture, has to be downloaded.
class DeliveryTest : public testing::Test {
protected:
    void SetUp() override {
        std::minstd_rand letters;
        // The generator has its default seed, so the text is the same in each run. Random letters
        // carry about 4.7 of 8 bits each, so even packed they take over 170'000 bytes, which the
        // tests that expect more than 100'000 rely on.
        for (char& letter : _kitchen) letter = static_cast<char>('a' + letters() % 26);
        Start(_folder.Path + "/content");
        Files::WriteText(_folder.Path + "/content/models/Door.txt", "a door");
        Files::WriteText(_folder.Path + "/content/models/Kitchen.txt", _kitchen);
        Files::WriteText(_folder.Path + "/content/models/furniture/Chair.txt", "a chair");
        Files::WriteText(_folder.Path + "/content/bundles.json", R"({"Bundles": [
            {"Name": "furniture", "Files": ["models/furniture"]},
            {"Name": "kitchen", "Files": ["models/Kitchen.txt"], "Needs": ["furniture"]}]})");
        _server.emplace();
        _address = _server->Address();
        StartPlayer();
    }
    void TearDown() override { Engine::Stop(); }

    void Start(const std::string& content) {
        Engine::Start({.ContentFolder = content, .PersistentFolder = Device(), .IsDevelopmentBuild = true});
    }
    void StartPlayer() {
        Start(_server->ProgramFolder());
        // The address is a function that reads _address when it is called, so a test can change it
        // without a restart.
        Content::SetValue("ContentAddress", [this] { return _address; });
    }
    // Steps the engine until the download has ended, well or badly. The caller has to look at the
    // status.
    Handle<> Download(const ContentKey& key) {
        Handle<> handle = Content::Download(key);
        EXPECT_TRUE(StepUntil([&] { return handle.IsDone(); }));
        return handle;
    }
    /// Changes what the server answers when it is asked for the kitchen.
    void SpoilKitchen(std::function<void(TestServer::Answer&)> spoil) {
        // Only requests with "kitchen" in their path are spoiled, so the furniture still arrives.
        // A later call replaces the earlier spoiling.
        _server->Spoil = [spoil = std::move(spoil)](const auto& request, auto& answer) {
            if (request.Path.find("kitchen") != std::string::npos) spoil(answer);
        };
    }
    std::string Device() const { return _folder.Path + "/device"; }

    TempFolder _folder;
    std::optional<ContentServer> _server;
    std::string _kitchen = std::string(300'000, ' ');
    std::string _address;
};

TEST_F(DeliveryTest, ComesFromAFolderAsOverTheWeb) {
    for (const std::string& address : {"file://" + _server->DownloadsFolder(), _server->Address()}) {
        // Without this the second address would find the downloads of the first.
        std::filesystem::remove_all(Device());
        _address = address;
        StartPlayer();
        EXPECT_FALSE(ContentFiles::Exists("models/Kitchen.txt"));
        EXPECT_EQ(Content::DownloadSize("Door"), 0);
        EXPECT_EQ(Content::DownloadSize("Cellar"), -1);
        EXPECT_GT(Content::DownloadSize("Kitchen"), Content::DownloadSize("furniture/Chair"));

        EXPECT_EQ(Download("Kitchen").Status(), LoadStatus::Succeeded) << address;
        EXPECT_EQ(ContentFiles::ReadText("models/Kitchen.txt"), _kitchen);
        EXPECT_EQ(ContentFiles::ReadText("models/furniture/Chair.txt"), "a chair");
        EXPECT_TRUE(Content::Download("Kitchen").IsDone()) << "nothing is missing";

        // Nothing can come from here, so what is read below must come from the device.
        _address = "https://gone.example";
        StartPlayer();
        EXPECT_EQ(Content::DownloadSize("Kitchen"), 0) << "a later run has it, too";
        EXPECT_EQ(ContentFiles::ReadText("models/Kitchen.txt"), _kitchen);
    }
}

TEST_F(DeliveryTest, ABrokenDownloadGoesOnInTheNextRun) {
    constexpr std::size_t atOnce = 70'000;
    std::size_t sent = 0;
    SpoilKitchen([&](TestServer::Answer& answer) {
        answer.BreaksAfter = atOnce;
        // The last answer is shorter than the limit and counts with its own length. A bundle of
        // 200'000 bytes would add 70'000, 70'000 and 60'000.
        sent += std::min(atOnce, answer.Body.size());
    });
    // The size of the kitchen includes the furniture that it needs, so the difference is the
    // kitchen's bundle alone.
    const std::int64_t size = Content::DownloadSize("kitchen") - Content::DownloadSize("furniture");
    // The limit of ten tries ends the loop if no progress is kept from one run to the next.
    for (int tries = 0; Content::DownloadSize("kitchen") > 0 && tries < 10; ++tries) {
        Handle<> handle = Download("kitchen");
        if (handle.Status() == LoadStatus::Failed) EXPECT_THROW(std::rethrow_exception(handle.Error()), WebError);
        StartPlayer();
    }
    EXPECT_EQ(ContentFiles::ReadText("models/Kitchen.txt"), _kitchen);
    EXPECT_EQ(static_cast<std::int64_t>(sent), size) << "no byte came twice";
}

TEST_F(DeliveryTest, WhatTheCatalogueDidNotAnnounceNeverCounts) {
    struct {
        const char* name;
        void (*spoil)(TestServer::Answer&);
    } cases[] = {
        {"another byte", [](auto& answer) { answer.Body[50'000] ^= 1; }},
        {"longer", [](auto& answer) { answer.Body += "and more"; }},
        {"shorter", [](auto& answer) { answer.Body.pop_back(); }},
        {"missing", [](auto& answer) { answer = {.Status = 404, .Body = "<html>"}; }},
    };
    // The first case keeps the length and changes one byte, so comparing lengths would not be
    // enough to pass.
    for (const auto& [name, spoil] : cases) {
        SpoilKitchen(spoil);
        EXPECT_EQ(Download("Kitchen").Status(), LoadStatus::Failed) << name;
        EXPECT_FALSE(ContentFiles::Exists("models/Kitchen.txt")) << name;
        // The refused bytes must not count as progress: nearly everything is still to be fetched.
        EXPECT_GT(Content::DownloadSize("Kitchen"), 100'000) << name;
    }
    _server->Spoil = {};
    _address = "http://content.example";
    EXPECT_EQ(Download("Kitchen").Status(), LoadStatus::Failed) << "an address that can't be trusted";
    _address = _server->Address();
    EXPECT_EQ(Download("Kitchen").Status(), LoadStatus::Succeeded);
}

TEST_F(DeliveryTest, ADamagedOrStubbornFileOnTheDeviceHidesNothing) {
    Download("Kitchen");
    // Only the kitchen's bundle is this large. Opening it with fstream keeps its content, so one
    // byte changes and the length stays the same.
    for (const auto& file : std::filesystem::directory_iterator(Device() + "/bundles"))
        if (file.file_size() > 100'000) std::fstream(file.path()).seekp(50'000).put('!');
    // A folder that isn't empty can't be removed like a file, yet it must not keep the other
    // bundles from being found.
    std::filesystem::create_directories(Device() + "/bundles/old.bundle/in the way");

    StartPlayer();
    EXPECT_EQ(ContentFiles::ReadText("models/furniture/Chair.txt"), "a chair");
    EXPECT_GT(Content::DownloadSize("Kitchen"), 100'000);
    EXPECT_EQ(Download("Kitchen").Status(), LoadStatus::Succeeded);
    EXPECT_EQ(ContentFiles::ReadText("models/Kitchen.txt"), _kitchen);
}

TEST_F(DeliveryTest, AStartWithoutTheCatalogueKeepsTheDownloads) {
    Download("Kitchen");
    // This run reads the full content folder, so its size of 0 says nothing about the device. The
    // player started after it shows that the downloads are still there.
    Start(_folder.Path + "/content");
    EXPECT_EQ(Content::DownloadSize("Kitchen"), 0);
    StartPlayer();
    EXPECT_EQ(Content::DownloadSize("Kitchen"), 0);
}

TEST_F(DeliveryTest, AFullDiskKeepsItsRoomForTheSave) {
    // The full disk lasts only as long as this lambda, so the checks below run without it.
    Handle<> handle = [this] {
        const FullDisk disk(100'000);
        return Download("Kitchen");
    }();
    ASSERT_EQ(handle.Status(), LoadStatus::Failed);
    EXPECT_THROW(std::rethrow_exception(handle.Error()), FileError);
    for (const auto& file : std::filesystem::directory_iterator(Device() + "/bundles"))
        EXPECT_NE(file.path().extension(), ".part");
}

TEST_F(DeliveryTest, AKillAtAnyMomentLeavesAllOrNothing) {
    _address = "file://" + _server->DownloadsFolder();
    int killed = 0;
    // The wait grows from 0 to 2000, 5000, 9500 and 16250 microseconds. Early kills hit the start
    // of the work, later ones its end, until a child lives long enough to finish.
    for (int wait = 0; Content::DownloadSize("kitchen") > 0; wait += 2000 + wait / 2) {
        const pid_t child = fork();
        if (child == 0) {
            StartPlayer();
            Handle<> handle = Content::Download("kitchen");
            while (!handle.IsDone()) Engine::Step(0.001f);
            // Leaves at once, without the exit handlers and buffered output that the child has
            // copied from the test program.
            _exit(0);
        }
        usleep(static_cast<useconds_t>(wait));
        kill(child, SIGKILL);
        int status = 0;
        // The child must be gone before the parent starts its own player on the same device
        // folder.
        waitpid(child, &status, 0);
        // A child that got to its _exit before the kill doesn't count.
        killed += WIFSIGNALED(status) ? 1 : 0;

        StartPlayer();
        // The file may be missing after a kill, but if it is there it has to be whole.
        if (auto kitchen = ContentFiles::ReadText("models/Kitchen.txt")) EXPECT_EQ(*kitchen, _kitchen);
    }
    EXPECT_GT(killed, 3);
    EXPECT_EQ(ContentFiles::ReadText("models/Kitchen.txt"), _kitchen);
}

TEST_F(DeliveryTest, WhoeverWantsTheSameWaitsForTheSameDownload) {
    Handle<> kitchen = Content::Download("Kitchen"), chair = Content::Download("furniture/Chair");
    int ends = 0;
    chair.OnCompleted([&] { ++ends; });
    EXPECT_FALSE(chair.IsDone());
    // Giving up this handle must not stop the download, which the last size below shows to be
    // complete.
    kitchen.Release();
    EXPECT_FALSE(kitchen.IsValid());
    EXPECT_TRUE(StepUntil([&] { return ends == 1 && Content::DownloadSize("Kitchen") == 0; }));
    // One request for each of the two bundles: the furniture, wanted by both handles, is fetched
    // once.
    EXPECT_EQ(_server->RequestCount(), 2);
    EXPECT_EQ(chair.DownloadedShare(), 1);
}

}  // namespace engine

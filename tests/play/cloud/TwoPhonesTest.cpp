/*
 * Plays the cloud save flow end to end, with one process standing in for both phones. TakeNewPhone
 * empties the device folder and restarts the engine, while the folder in _cloud lasts as long as
 * the test. A typical test uploads from the first phone, gives the second its own progress with
 * StartAt, signs in from the pause screen and answers the choice between the two saves. Outcomes
 * are read from Save(), from texts on the screen and from the lines gathered in told and logged.
 */
#include "cloud/screens/CloudSaveAlertScreen.h"
#include "cloud/screens/SaveSelectionScreen.h"
#include "engine/data/Files.h"
#include "engine/data/Records.h"
#include "engine/services/desktop/DesktopDevice.h"
#include "engine/services/desktop/FolderCloud.h"
#include "game/core/data/GameSettings.h"
#include "game/core/flow/GameManager.h"
#include "game/economy/purchases/IapServiceHelper.h"
#include "play/hud/ScreenTest.h"
#include "ui/localization/LocalizationService.h"

namespace game {
namespace {

using engine::Fingers;
using engine::FolderCloud;

/// Development builds that share a stand-in cloud and a platform account, one after the other.
class TwoPhonesTest : public ScreenTest {
protected:
    // The body runs after _cloud has been constructed, so its path is ready to be shared.
    TwoPhonesTest() { TakeNewPhone(); }

    // Also ends the first phone's game, so whatever a test needs from it must be copied before
    // this call.
    void TakeNewPhone() {
        // The old game is stopped before its files go, so it isn't running while the folder is
        // emptied.
        engine::Engine::Stop();
        for (const auto& entry : std::filesystem::directory_iterator(folder)) std::filesystem::remove_all(entry);
        isDevelopmentBuild = true;
        Restart();
        // Set after Restart, in the same order as the test that restarts by hand and assigns the
        // folder again.
        FolderCloud::Current().SharedFolder = _cloud.Path;
        GameSettings::Instance().DevelopmentBuildSettings.EnableDevConsole = false;
        // Drops what the previous phone and the start have logged, so that Logs can't match an old
        // line.
        told.clear();
    }
    // Stars follow the level: level 14 comes with 28 and level 2 with 4, which puts the first
    // phone ahead in both.
    void StartAt(int level, int gems) {
        StartInLevel("", R"(, "_currencies": [0, 3, 0, 10], "LevelNumber": )" + std::to_string(level));
        Save().Set(Currency::Gems, gems, "test");
        Save().Set(Currency::Stars, 2 * level, "test");
    }
    // The choice thus opens over a paused level, which is why tests check later that the time
    // scale is back at 1.
    static void SignInFromPause() {
        TapWhenReady("Corner/Pause");
        TapWhenReady("Account/Button");
    }
    /// Waits for a log line with that text, and forgets all lines.
    [[nodiscard]] bool Logs(const std::string& text) {
        // Searches the lines gathered since the last clearing, again and again for up to 20
        // seconds.
        const bool isTold = Fingers::WaitUntil([&] { return Value(told, Contains(testing::HasSubstr(text))); }, 20);
        // Cleared after a miss too. Two calls with the same text therefore need two separate
        // lines, which is how a second upload is told from the first.
        told.clear();
        return isTold;
    }
    /// The first phone has reached level 14, bought the products and uploaded its save; the second is new.
    void UploadFromFirstPhone(const std::vector<std::string>& products = {}) {
        StartAt(14, 2350);
        for (const std::string& id : products) {
            IapServiceHelper::PurchaseProduct(id, {});
            // Gives the purchase a second to go through before the next one or the upload.
            Fingers::Wait(1);
        }
        // The second phone starts with another number, so the 6 shows there that the cloud save
        // has been taken over.
        Save().Set(Currency::Tickets, 6, "test");
        SignInFromPause();
        ASSERT_TRUE(Logs("uploaded successfully"));
        // Copied before TakeNewPhone ends this game; the instance id in it is compared on the
        // second phone.
        uploaded = engine::WriteRecord(Save());
        TakeNewPhone();
    }
    static void Picture(const std::string& name) {
        Fingers::Wait(0.5f);
        Fingers::Picture("cloud/" + name);
    }

    engine::DataValue uploaded;

private:
    const engine::TempFolder _cloud;
};

// Progress comes from the cloud while purchases add up: 2350 uploaded gems and the 1000 bought
// here make 3350, and the 120 that were merely set on this phone are dropped.
TEST_F(TwoPhonesTest, TheSecondPhoneGoesOnFromTheFirstPhonesSave) {
    UploadFromFirstPhone();
    StartAt(2, 120);
    IapServiceHelper::PurchaseProduct("gems1", {});
    Fingers::Wait(1);
    int tickets = 0;
    // Listens from before the choice, to prove that replacing the save also raises the change
    // event for tickets.
    Save().CurrencyChanged.Add(GameManager::Instance(), [&](int currency, int total, int, const std::string&) {
        if (currency == static_cast<int>(Currency::Tickets)) tickets = total;
    });
    SignInFromPause();
    ASSERT_TRUE(Fingers::Sees("SaveSelection"));
    Picture("1 selection");
    // Level 14 beats level 2, so the cloud save stands under Later and the device's under Earlier.
    EXPECT_EQ(TextOf("Later/Level"), "Level 14");
    EXPECT_TRUE(Fingers::Find("Later/Cloud") && Fingers::Find("Earlier/Device"));

    TapWhenReady("Later/Keep");
    ASSERT_TRUE(Logs("rs = 'UsedCloudSave'"));
    Picture("3 restarted");
    EXPECT_EQ(Save().LevelNumber, 14);
    EXPECT_EQ(Save().CloudSaveInstanceId(), uploaded["_cloudSaveInstanceId"].ToText());
    EXPECT_EQ(TextOf("Gems/Value"), "3350") << "with the 1000 that this phone has paid for";
    EXPECT_EQ(tickets, 6);
    EXPECT_EQ(engine::Time::Scale(), 1) << "the pause screen went with the old game";
    EXPECT_TRUE(GameManager::Instance()->IsLevelRunning());
    // The lines were forgotten when the choice was reported, so this upload was logged after that.
    EXPECT_TRUE(Logs("uploaded successfully")) << "the other phone has paid for less";

    // A further purchase shows that the restarted game still uploads.
    IapServiceHelper::PurchaseProduct("gems1", {});
    EXPECT_TRUE(Logs("uploaded successfully"));
}

// The reverse choice drops the cloud's 2350 gems but keeps what was bought there: 120 of this
// phone plus 1000 from the first make 1120, and the subscription and premium state carry over.
TEST_F(TwoPhonesTest, KeepingTheEarlierSaveNeedsAConfirmation) {
    UploadFromFirstPhone({"gems1", "vipyear", "noads"});
    StartAt(2, 120);
    SignInFromPause();
    TapWhenReady("Earlier/Keep");
    ASSERT_TRUE(Fingers::Sees("SaveWarning"));
    // Sent as soon as the warning is seen, so it comes too early and must be ignored. Picture then
    // waits half a second, and the next one closes the warning.
    Fingers::Back();
    Picture("2 warning");
    ASSERT_TRUE(Fingers::Find("SaveWarning")) << "back counts only once it is open";
    Fingers::Back();
    ASSERT_TRUE(SeesNoMore("SaveWarning"));
    // Goes to the selection, which has to stay open: the next tap still needs its button.
    Fingers::Back();
    TapWhenReady("Earlier/Keep");
    TapWhenReady("Panel/Accept");
    ASSERT_TRUE(Logs("uploaded successfully"));
    EXPECT_EQ(Save().LevelNumber, 2);
    Fingers::Wait(2);
    EXPECT_EQ(TextOf("Gems/Value"), "1120") << "with the 1000 that the first phone has paid for";
    EXPECT_TRUE(IapServiceHelper::HasAnySubsciption());
    EXPECT_TRUE(engine::Publisher::Current().IsPremium());

    // The next start restores the session and has nothing to ask.
    GameSaveData::Save();
    engine::Engine::Pause(true);
    // Carried over the restart by hand. TakeNewPhone would not do here, since it would delete the
    // save that the next start has to find.
    const std::string shared = FolderCloud::Current().SharedFolder;
    Restart();
    FolderCloud::Current().SharedFolder = shared;
    StartGame(R"({ "_mainLevels": [{ "_id": "PracticeRoom" }] })");
    EXPECT_TRUE(Logs("Mode = 'RestoreSession'; rs = 'AsIs'; needUpload = 'False'"));
}

TEST_F(TwoPhonesTest, AFailedDownloadLeavesTheGameAsItWas) {
    UploadFromFirstPhone();
    StartAt(2, 120);
    SignInFromPause();
    ASSERT_TRUE(Fingers::Sees("SaveSelection"));
    // Cut after the selection is on the screen, so the choice can be made but the download behind
    // it fails.
    engine::DesktopDevice::Current().Network = engine::Reachability::None;
    TapWhenReady("Later/Keep");
    ASSERT_TRUE(Logs("rs = 'None'; needUpload = 'False'"));
    Picture("5 failed download");
    // ElementsAre allows this one line and no other; the exchange leaves logged empty.
    EXPECT_THAT(std::exchange(logged, {}), testing::ElementsAre(testing::HasSubstr("Failed to get cloud game save.")));
    Fingers::Wait(2);
    // Closes the pause screen, which must still be there because nothing was restarted.
    Fingers::Back();
    ASSERT_TRUE(SeesNoMore("Settings/Safe"));
    EXPECT_EQ(Save().LevelNumber, 2);
    EXPECT_EQ(engine::Time::Scale(), 1);
}

TEST_F(TwoPhonesTest, TheOldGameNeverRunsOnTheChosenSave) {
    UploadFromFirstPhone();
    StartAt(2, 120);
    SignInFromPause();
    // The player leaves the level just as the download ends.
    int reads = 0;
    // Used as a hook rather than a fault: it returns None for each request, and during the second
    // storage POST it sends the game to another place.
    FolderCloud::Current().FaultOf = [&](const engine::WebRequest& request) {
        if (request.Method == "POST" && request.Address == "/v2/storage" && ++reads == 2)
            GameManager::Instance()->LoadLocation(true);
        return FolderCloud::Fault::None;
    };
    TapWhenReady("Later/Keep");
    // Stops at the first moment the new save is visible. The old level and its screens must be
    // gone by then.
    ASSERT_TRUE(Fingers::WaitUntil([] { return Save().LevelNumber == 14; }, 20));
    EXPECT_FALSE(Level::Current());
    EXPECT_EQ(ui::UIScreenLayout::Count(), 0);
    ASSERT_TRUE(Logs("rs = 'UsedCloudSave'"));
    FolderCloud::Current().FaultOf = nullptr;
    // Time enough for the place that was loading to turn up, had its load survived the restart.
    Fingers::Wait(2);
    EXPECT_TRUE(GameManager::Instance()->IsLevelRunning());
    EXPECT_EQ(ui::UIScreenLayout::Count(), 0) << "the place that was loading has gone too";
    EXPECT_THAT(logged, testing::IsEmpty());
}

// The restart is requested right after the tap on Continue, while the result panel may still be
// closing.
TEST_F(TwoPhonesTest, AFinishedLevelIsLeftBeforeTheGameRestarts) {
    StartAt(2, 120);
    GameManager::Instance()->CompleteLevel(true, nullptr, 3, false);
    TapWhenReady("Result/Panel/Continue");
    GameManager::Instance()->ReapplyGameSaveAndRestartLevel();
    ASSERT_TRUE(SeesNoMore("Result/Panel"));
    // Gifts may or may not follow the result, so a short look decides whether they have to be
    // opened.
    if (Fingers::Sees("Gifts/Stage", 0.3f)) OpenGifts();
    // A long wait, so that a second home or a level started again would have shown up in the
    // count.
    Fingers::Wait(10);
    EXPECT_EQ(ui::UIScreenLayout::Count(), 1) << "the home, and not the finished level anew";
}

// The gift box in the save opens the gifts at the start, and the restart is requested straight
// after they are told to close.
TEST_F(TwoPhonesTest, GiftsLeftFromTheLastRunAreOpenedBeforeTheGameRestarts) {
    StartGame("{}", R"({ "FreeGiftBoxes": 1, "_currencies": [100, 5, 0, 10] })");
    TapWhenReady("Gifts/Open");
    TapWhenReady("Gifts/Close");
    GameManager::Instance()->ReapplyGameSaveAndRestartLevel();
    Fingers::Wait(10);
    EXPECT_EQ(ui::UIScreenLayout::Count(), 1) << "the home is open once";
}

TEST_F(TwoPhonesTest, AFailedStoreRestartsTheDevicesGame) {
    UploadFromFirstPhone();
    StartAt(2, 120);
    SignInFromPause();
    // A folder with something in it takes the temporary file's name, so the downloaded save can't
    // be written there.
    engine::Files::MakeFolder(folder + "/gamesave.tmp.json/in the way");
    TapWhenReady("Later/Keep");
    ASSERT_TRUE(Logs("rs = 'None'; needUpload = 'False'"));
    // Cleared away once the failure has been reported, so the name is free for later saves.
    std::filesystem::remove_all(folder + "/gamesave.tmp.json");
    EXPECT_THAT(std::exchange(logged, {}), Contains(testing::HasSubstr("Failed to store cloud game save.")));
    EXPECT_EQ(Save().LevelNumber, 2);
    EXPECT_EQ(TextOf("Gems/Value"), "120");
    EXPECT_TRUE(GameManager::Instance()->IsLevelRunning());
}

// The second phone has no progress of its own and nobody taps the account button: the start itself
// signs in and brings up the choice.
TEST_F(TwoPhonesTest, AFirstLaunchAsksAboveTheHome) {
    UploadFromFirstPhone();
    StartGame(R"({ "_mainLevels": [{ "_id": "PracticeRoom" }] })");
    ASSERT_TRUE(Fingers::Sees("SaveSelection"));
    Picture("4 first launch");
    TapWhenReady("Later/Keep");
    ASSERT_TRUE(Logs("rs = 'UsedCloudSave'"));
    EXPECT_EQ(Save().LevelNumber, 14);
    EXPECT_TRUE(GameManager::Instance()->IsLevelRunning());
}

TEST_F(TwoPhonesTest, TheGameStartsWhileTheServerIsSilent) {
    // Requests get neither an answer nor an error, so StartGame returns only if it doesn't wait
    // for the login.
    FolderCloud::Current().FaultOf = [](const engine::WebRequest&) { return FolderCloud::Fault::Unanswered; };
    StartGame();
    EXPECT_THAT(told, Contains(testing::HasSubstr("Authenticate with")));
    EXPECT_THAT(logged, testing::IsEmpty()) << "the login hasn't timed out yet";
}

TEST_F(TwoPhonesTest, ALostLoginIsRepeatedAndTheSettingsShowIt) {
    StartAt(2, 120);
    FolderCloud::Current().FaultOf = [](const engine::WebRequest&) { return FolderCloud::Fault::Down; };
    SignInFromPause();
    ASSERT_TRUE(Fingers::WaitUntil([&] { return logged.size() == 2; }));
    EXPECT_THAT(std::exchange(logged, {}), Contains(testing::HasSubstr("Failed to login")));
    EXPECT_FALSE(Fingers::Find("Panel/Id"));
    // Nothing is tapped after this, so the upload proves that the login was repeated by itself.
    FolderCloud::Current().FaultOf = nullptr;
    ASSERT_TRUE(Logs("uploaded successfully"));
    EXPECT_TRUE(Fingers::Find("Panel/Id"));
}

TEST_F(TwoPhonesTest, TheScreensAreShownInEveryLanguage) {
    StartAt(2, 120);
    // One time for both saves below, as two readings of the clock could break the tie.
    const engine::DateTime now = engine::Clock::UtcNow();
    // Each language gets its own shape of screen at a width of 1080: 16:9, 4:3 and 20:9.
    for (const auto& [language, height] : {std::pair{"en-US", 1920}, {"ru-RU", 1440}, {"ar", 2400}}) {
        ASSERT_TRUE(ui::LocalizationService::Instance().SetCurrentCulture(language));
        engine::Screen::SetSize(1080, height);
        cloud::CloudSaveAlertScreen::Show({.Parameters = {"1.3.0.0"}});
        ASSERT_TRUE(Fingers::Sees("CloudAlert"));
        Picture(std::string("alert ") + language);
        EXPECT_THAT(TextOf("Panel/Message"), testing::HasSubstr("1.3.0.0"));
        TapWhenReady("CloudAlert/Panel/Close");
        ASSERT_TRUE(SeesNoMore("CloudAlert"));

        std::optional<bool> useCloudSave;
        // The two entries differ in the last flag alone. Declining the warning returns to the
        // selection, and the answer comes with the second Keep.
        cloud::SaveSelectionScreen::Show(
            {.Parameters = {{128, 340, 125'000, now, false}, {128, 340, 125'000, now, true}},
             .Closed = [&](bool answer) { useCloudSave = answer; }});
        ASSERT_TRUE(Fingers::Sees("SaveSelection"));
        Picture(std::string("selection ") + language);
        TapWhenReady("Earlier/Keep");
        Picture(std::string("warning ") + language);
        TapWhenReady("Panel/Decline");
        TapWhenReady("Later/Keep");
        ASSERT_TRUE(SeesNoMore("SaveSelection"));
        EXPECT_EQ(useCloudSave, true) << "a full tie makes the cloud save the later one";
    }
}

}  // namespace
}  // namespace game

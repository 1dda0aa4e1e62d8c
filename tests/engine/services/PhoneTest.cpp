/*
 * Runs the desktop versions of the adverts, analytics, device, sign-in, store and publisher
 * services inside a started engine, in a temporary folder. A test makes a request through a
 * service's Current(), steps some frames so that the answer can arrive, and then checks callbacks,
 * state or the lines of PhoneLog. Requests with callbacks are answered in later frames, so the
 * number of steps is part of what is tested. Shop is the listener for the store tests; they start
 * the engine again over the same folder, so that only what reached the disk carries over.
 */
#include "engine/Engine.h"
#include "engine/data/Files.h"
#include "engine/services/Analytics.h"
#include "engine/services/Device.h"
#include "engine/services/desktop/DesktopAdverts.h"
#include "engine/services/desktop/DesktopPublisher.h"
#include "engine/services/desktop/DesktopSignIn.h"
#include "engine/services/desktop/DesktopStore.h"
#include "engine/services/desktop/PhoneLog.h"
#include "engine/tasks/Task.h"
#include "engine/time/Time.h"
#include "support/FullDisk.h"
#include "support/TempFolder.h"

#include <gmock/gmock.h>

#include <filesystem>

namespace engine {

using testing::ElementsAre;

class PhoneTest : public testing::Test {
protected:
    void SetUp() override { Start(); }
    void TearDown() override { Engine::Stop(); }
    // Also called in the middle of a test to begin a new run: the folder stays the same, so files
    // written earlier are found again. The content folder lies inside the persistent one, which
    // lets a test place content with Files::WriteText("content/...").
    void Start() { Engine::Start({.ContentFolder = _folder.Path + "/content", .PersistentFolder = _folder.Path}); }

    TempFolder _folder;
};

TEST_F(PhoneTest, InterstitialsAreCappedButVideosAreNot) {
    DesktopAdverts& adverts = DesktopAdverts::Current();
    adverts.InterstitialInterval = 2;
    adverts.ShowInterstitial("level", {});
    // 15 steps of 0.1 s make 1.5 s, still inside the interval of 2. The 10 steps further down
    // bring it to 2.5 s. The cap holds across placements: "level" was shown, yet "box" has to
    // wait.
    Engine::Steps(15, 0.1f);
    EXPECT_FALSE(adverts.IsInterstitialReady("box"));
    EXPECT_TRUE(adverts.IsRewardedReady("hint"));
    Engine::Steps(10, 0.1f);
    EXPECT_TRUE(adverts.IsInterstitialReady("box"));
}

TEST_F(PhoneTest, AnswersOnceAndNeverInTheFrameOfTheQuestion) {
    // Holds pairs of the frame of asking and the frame of the answer. The first question is asked
    // in frame 0 and answered in 1; the posted one is asked in 1 and answered in 2, which gives 0,
    // 1, 1, 2.
    std::vector<std::int64_t> askedAndAnswered;
    auto ask = [&] {
        // The captured frame is read when the question is asked, while Time::Frame() in the body
        // is read when the answer comes.
        Adverts::Current().ShowRewarded("ad_gift", [&, asked = Time::Frame()](bool watched) {
            EXPECT_TRUE(watched);
            askedAndAnswered.insert(askedAndAnswered.end(), {asked, Time::Frame()});
        });
    };
    ask();
    MainThread::Post(ask);  // before the frame's own answers are given out
    Engine::Steps(5);
    EXPECT_THAT(askedAndAnswered, ElementsAre(0, 1, 1, 2));
}

TEST_F(PhoneTest, WritesDownWhatItWasAskedAsItWasSaid) {
    Analytics::Current().LevelStarted(3, "kitchen");
    Analytics::Current().LevelFailed(3, 120);
    // The space at the end of the name must survive, while the quotes and the line break inside
    // the text must be escaped, so that one call stays one line of the log.
    Analytics::Current().Event("house_levelup ", {4, "say \"hi\"\n"});
    Device::Current().Vibrate(20, 80, true);
    const char* lines[] = {"Analytics.LevelStarted(3, \"kitchen\")", "Analytics.LevelFailed(3, 120)",
                           "Analytics.Event(\"house_levelup \", 4, \"say \\\"hi\\\"\\n\")",
                           "Device.Vibrate(20, 80, true)"};
    EXPECT_THAT(PhoneLog::Lines(), testing::ElementsAreArray(lines));
    std::string file;
    for (const char* line : lines) file += std::string(line) + "\n";
    EXPECT_EQ(Files::ReadText("phone.log"), file);
}

TEST_F(PhoneTest, SignInAnswersOnceAndKnowsThePlayer) {
    std::vector<SignInStatus> answers;
    SignIn::Current().Authenticate([&](SignInStatus status) { answers.push_back(status); });
    // The callback must not run inside Authenticate. Three frames are stepped afterwards, more
    // than one answer needs, so that a second one would show up too.
    EXPECT_THAT(answers, ElementsAre());
    Engine::Steps(3);
    EXPECT_THAT(answers, ElementsAre(SignInStatus::Success));
    EXPECT_TRUE(SignIn::Current().LocalUser().has_value());
}

/// Writes down what the store reports, and answers as it was told.
class Shop : public StoreListener {
public:
    void OnStoreReady() override { Heard.push_back("ready"); }
    void OnStoreFailed(const std::string&) override { Heard.push_back("failed"); }
    PurchaseAnswer OnPurchased(const Purchase& purchase) override {
        Heard.push_back(purchase.ProductId + (purchase.IsDeferred ? " later" : " bought"));
        Last = purchase;
        // Complete finishes the purchase. After Pending the store reports the same purchase again
        // in the next run.
        return Answer;
    }
    void OnPurchaseFailed(const std::string& productId, PurchaseFailure reason) override {
        // The reason is kept as its number. In these tests 0 comes for a product that can't be
        // bought, 2 for one that is already owned and 3 for a purchase that could not be saved.
        Heard.push_back(productId + " failed " + std::to_string(static_cast<int>(reason)));
    }

    void Open() {
        // Drops the reports of the run before, so that Heard tells only what this opening and the
        // purchases after it brought.
        Heard.clear();
        Store::Current().Start({{.Id = "gems"}, {.Id = "noads", .Type = ProductType::NonConsumable}, {.Id = "gone"}},
                               *this);
        Engine::Steps(2);
    }
    void Buy(const std::string& productId) {
        Store::Current().Buy(productId);
        Engine::Steps(2);
    }

    PurchaseAnswer Answer = PurchaseAnswer::Complete;
    Purchase Last;
    std::vector<std::string> Heard;
};

TEST_F(PhoneTest, TheStoreKeepsWhatIsOwnedAndRepeatsWhatIsUnfinished) {
    Shop shop;
    DesktopStore::Current().NotForSale = {"gone"};
    shop.Open();
    // "gems" can be bought twice because it is used up, but the second "noads" is refused as
    // owned. A product that is not for sale and one that was never listed fail alike.
    for (const char* product : {"gems", "gems", "noads", "noads", "gone", "unknown"}) shop.Buy(product);
    EXPECT_THAT(shop.Heard, ElementsAre("ready", "gems bought", "gems bought", "noads bought", "noads failed 2",
                                        "gone failed 0", "unknown failed 0"));
    EXPECT_TRUE(Store::Current().Find("noads")->IsOwned);
    EXPECT_FALSE(Store::Current().Find("gems")->IsOwned);

    DesktopStore::Current().AreDeferred = true;
    // The deferred purchase is left unfinished here, so the next run reports it again, this time
    // as bought. That run answers Complete, and the run after it no longer hears of the gems.
    shop.Answer = PurchaseAnswer::Pending;
    shop.Buy("gems");
    EXPECT_EQ(shop.Heard.back(), "gems later");
    Start();
    shop.Answer = PurchaseAnswer::Complete;
    shop.Open();
    EXPECT_THAT(shop.Heard, ElementsAre("ready", "gems bought"));
    Start();
    shop.Open();
    bool isRestored = false;
    // Restoring repeats what is owned for good, so "noads" is reported once more although nothing
    // was bought in this run.
    Store::Current().Restore([&](bool succeeded) { isRestored = succeeded; });
    Engine::Steps(2);
    EXPECT_TRUE(isRestored);
    EXPECT_THAT(shop.Heard, ElementsAre("ready", "noads bought"));
}

TEST_F(PhoneTest, TheStoreForgetsNothingThatItCannotWriteOrRead) {
    Shop shop;
    shop.Open();
    shop.Buy("noads");
    {
        // Lasts to the end of the block. A purchase that can't be written down must be reported as
        // failed, and must not damage the record of "noads" written before.
        const FullDisk disk(10);
        shop.Buy("gems");
    }
    EXPECT_THAT(shop.Heard, ElementsAre("ready", "noads bought", "gems failed 3"));
    // Each call is a new run on the same folder. It also checks that the store still becomes ready
    // and reports nothing else.
    const auto isOwnedAtNextStart = [&] {
        Start();
        shop.Open();
        EXPECT_THAT(shop.Heard, ElementsAre("ready"));
        return Store::Current().Find("noads")->IsOwned;
    };
    EXPECT_TRUE(isOwnedAtNextStart());

    // The file's disk can't be reached at the start of one run.
    const std::string file = _folder.Path + "/store.json", disk = _folder.Path + "/disk";
    std::filesystem::create_directory(disk + " 1");
    std::filesystem::rename(file, disk + " 1/store.json");
    // The path now leads to disk/store.json, and the next link makes "disk" point to itself.
    // Opening the file therefore fails with an error other than "not found", which the store must
    // not take for a first start with nothing owned.
    std::filesystem::create_symlink("disk/store.json", file);
    std::filesystem::create_symlink("disk", disk);
    EXPECT_FALSE(isOwnedAtNextStart());
    std::filesystem::remove(disk);
    // Puts the real folder where the link leads, so the old file can be reached again within the
    // same run. The purchase that follows must add to it and not replace it with the empty state
    // from the start, or "noads" would be lost.
    std::filesystem::rename(disk + " 1", disk);
    shop.Buy("gems");
    EXPECT_TRUE(isOwnedAtNextStart());

    // This file can be reached but not understood. Nothing counts as owned then, but its text must
    // be kept in store.damaged.json when the new purchase is saved.
    Files::WriteText("store.json", "{");
    EXPECT_FALSE(isOwnedAtNextStart());
    shop.Buy("noads");
    EXPECT_EQ(Files::ReadText("store.damaged.json"), "{");
    EXPECT_TRUE(isOwnedAtNextStart());
}

TEST_F(PhoneTest, ThePublisherSpeaksTheTextsOfTheGame) {
    // The number under "broken" is not a text, and the Russian file is cut off. Neither may keep
    // the publisher from starting or from serving the other texts.
    Files::WriteText("content/languages/en.json", R"({"play": "Play", "broken": 3})");
    Files::WriteText("content/languages/de.json", R"({"play": "Spielen"})");
    Files::WriteText("content/languages/ru.json", "{");
    int updates = 0;
    Publisher& publisher = Publisher::Current();
    publisher.Start({.RemoteConfigUpdated = [&] { ++updates; }});
    EXPECT_FALSE(publisher.IsInitialized());
    Engine::Steps(2);
    EXPECT_TRUE(publisher.IsInitialized());

    publisher.SetLanguage("German");
    EXPECT_EQ(publisher.FindMessage("play")->Text, "Spielen");
    // There is no Korean file, so the English text is given and marked as the default language.
    // The record still offers the other languages, under "text_" and the name of their file.
    publisher.SetLanguage("Korean");
    EXPECT_EQ(publisher.FindMessage("play")->Text, "Play");
    EXPECT_TRUE(publisher.FindMessage("play")->IsDefaultLanguage);
    EXPECT_EQ(publisher.FindMessageRecord("play")->at("text_de"), "Spielen");
    EXPECT_FALSE(publisher.FindMessage("broken"));

    // The callback runs inside this call, as no frame is stepped before the check. A count of 1
    // also shows that starting did not count as an update.
    DesktopPublisher::Current().UpdateRemoteConfig("{\"_startingMoney\": 500}");
    EXPECT_EQ(updates, 1);
    EXPECT_EQ(publisher.RemoteConfig(), "{\"_startingMoney\": 500}");
}

TEST_F(PhoneTest, OnlyLinksToTheWebAndTheStoreAreOpened) {
    EXPECT_TRUE(Device::Current().OpenLink("market://details?id=com.dwellory.game"));
    EXPECT_FALSE(Device::Current().OpenLink("file:///etc/hosts"));
    EXPECT_FALSE(Device::Current().OpenLink("javascript:https://"));
    EXPECT_THAT(PhoneLog::Lines(), ElementsAre("Device.OpenLink(\"market://details?id=com.dwellory.game\")"));
}

}  // namespace engine

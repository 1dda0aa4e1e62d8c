/*
 * Drives the result screen with simulated taps, waits and the back button, and checks what it
 * hands back and what it pays. Most tests start a level, call Show, press something and then wait
 * in Closes for the callback that fills output. Payments are recorded separately by a currency
 * listener, so a test can tell a reward that is merely reported from one the screen pays itself.
 * The last test leaves the screen out and clones a single reward control into the HUD.
 */
#include "game/hud/screens/ResultScreen.h"

#include "engine/assets/Resources.h"
#include "engine/text/Text.h"
#include "game/hud/controls/RewardControls.h"
#include "play/hud/ScreenTest.h"
#include "ui/localization/LocalizationService.h"

namespace game {
namespace {

using engine::Fingers;
using testing::ElementsAre;
using testing::IsEmpty;

class ResultScreenTest : public ScreenTest {
protected:
    void Show(ResultScreen::Input input) {
        output.reset();
        paid.clear();
        // The gift test calls Show several times. Without removing the earlier listener, one
        // payment would be recorded once per call. On the first call the token is still a default
        // one.
        Save().CurrencyChanged.Remove(_listener);
        _listener = Save().CurrencyChanged.Add([this](int currency, int, int amount, const std::string& placement) {
            // Yields one line per payment, such as "160 Gems result_x3": amount, currency name,
            // placement.
            paid.push_back(engine::Fill("{0} {1} {2}", {amount, engine::NameOf(Currency(currency)), placement}));
        });
        // Replaces whatever the caller passed. The input is a copy, so the caller's own value
        // stays as it was.
        input.AllowToShowRateApp = false;
        ResultScreen::Show({.Parameters = input, .Closed = [this](const auto& result) { output = result; }});
        // A failed ASSERT returns from this helper alone; the calling test goes on after it.
        ASSERT_TRUE(Fingers::Sees("Result/Panel"));
    }
    [[nodiscard]] bool Closes() {
        // Show empties output first, so a result left over from an earlier screen cannot satisfy
        // this wait.
        return Fingers::WaitUntil([this] { return output.has_value(); });
    }

    std::optional<ResultScreen::Output> output;
    std::vector<std::string> paid;

private:
    engine::EventToken _listener;
};

TEST_F(ResultScreenTest, ThePlainRewardCanBeTakenAfterThreeSeconds) {
    StartInLevel(R"(, "_enableQualityStars": true)");
    Show({.Reward = 40, .StarsReward = 2, .QualityStars = 2});
    PictureAfter(0.9f, "result stars");
    Fingers::Back();
    // The button must already exist here, as the result of Find is dereferenced. It is there after
    // 0.9 seconds but must not close the screen yet.
    Fingers::Tap(*Fingers::Find("Panel/Continue"));
    EXPECT_TRUE(Fingers::Find("Result/Panel"));

    PictureAfter(3, "result");
    // Three presses follow one another without a wait. The first one takes the plain reward; the
    // video tap and the back press after it must neither pay nor change the 40.
    Fingers::Tap(*Fingers::Find("Panel/Continue"));
    Fingers::Tap(*Fingers::Find("Multiply/Video"));
    Fingers::Back();
    PictureAfter(0.3f, "result flying");
    ASSERT_TRUE(Closes());
    EXPECT_THAT(paid, IsEmpty()) << "it was paid when the level ended";
    EXPECT_EQ(output->Reward, 40);
    // After two more seconds the counter in the HUD must agree with the save, written as plain
    // digits without separators.
    Fingers::Wait(2);
    EXPECT_EQ(TextOf("Gems/Value"), std::to_string(Save().Get(Currency::Gems)));
}

TEST_F(ResultScreenTest, OnlyAWatchedVideoPaysWhatTheButtonPromises) {
    StartInLevel();
    // The button promises 40 x 5 = 200. As 40 were paid already, a watched video adds 200 - 40 =
    // 160, while output reports the full 200.
    Show({.Reward = 40, .RewardMultiplier = 5, .StarsReward = 1});
    // An abandoned video pays nothing and leaves the offer in place, so the same button can be
    // tapped again below.
    engine::DesktopAdverts::Current().AreWatched = false;
    TapWhenReady("Multiply/Video");
    Fingers::Wait(2);
    EXPECT_THAT(paid, IsEmpty());
    EXPECT_EQ(TextOf("Video/Top/Offer/Amount"), "200");

    engine::DesktopAdverts::Current().AreWatched = true;
    TapWhenReady("Multiply/Video");
    ASSERT_TRUE(Closes());
    EXPECT_THAT(paid, ElementsAre("160 Gems result_x3")) << "40 were paid when the level ended";
    EXPECT_EQ(output->Reward, 200);
}

TEST_F(ResultScreenTest, WithoutARewardTheBackButtonWorksAtOnce) {
    StartInLevel();
    // No Reward is given, so there is nothing to lose by leaving: one second is enough here, where
    // a reward of 40 holds the screen for longer.
    Show({.StarsReward = 1, .LevelSize = 3});
    PictureAfter(1, "result without reward");
    EXPECT_FALSE(Fingers::Find("Panel/Reward"));
    Fingers::Back();
    ASSERT_TRUE(Closes());
    EXPECT_EQ(output->StarsReward, 1);
}

TEST_F(ResultScreenTest, ASubscriptionThatEndsBringsTheCloseButton) {
    // Has to come before the level starts. The subscription is ended later by moving the clock.
    Subscribe();
    StartInLevel();
    Show({.Reward = 40, .RewardMultiplier = 1});
    PictureAfter(4, "result subscriber");
    EXPECT_EQ(TextOf("Vip/Top/Offer/Amount"), "40");
    EXPECT_FALSE(Fingers::Find("Offer/Times")) << "there is nothing left to multiply";
    EXPECT_FALSE(Fingers::Find("Panel/Continue"));
    // With no advert ready, the plain button must still appear once the subscription has ended, or
    // the player would be stuck.
    engine::DesktopAdverts::Current().AreReady = false;
    EndSubscription();
    TapWhenReady("Panel/Continue");
    ASSERT_TRUE(Closes());
    EXPECT_EQ(output->Reward, 40);
}

TEST_F(ResultScreenTest, AFullGiftIsUnlockedForFreeOrForAVideoOrDeclined) {
    StartInLevel();
    const struct {
        const char* name;
        GiftViewType view;
        float gain;
        bool needsVideo;
        // Path to press once the gift is full, or null when the case asks for no decision.
        const char* answer;
        bool isUnlocked;
    } cases[] = {
        {"box filling", GiftViewType::GiftBox, 0.25f, false, nullptr, false},
        {"box free", GiftViewType::GiftBox, 0.75f, false, nullptr, true},
        {"box declined", GiftViewType::GiftBox, 0.5f, true, "Panel/Continue", false},
        {"item filling", GiftViewType::GiftItem, 0.125f, false, nullptr, false},
        {"item paid", GiftViewType::GiftItem, 0.5f, true, "Pay/Video", true},
    };
    // Progress starts at 0.5, so the gains lead to 0.75, 1.25, 1, 0.625 and 1. A gift counts as
    // full from exactly 1 upwards, and the two cases that reach exactly 1 also require a video.
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        Show({.Reward = 10,
              .ShowGiftProgress = true,
              .GiftViewType = c.view,
              .GiftType = c.view == GiftViewType::GiftBox ? GiftType::TempGift2 : GiftType::TempGift1,
              .GiftProgress = 0.5f,
              .GiftProgressDiff = c.gain,
              .GiftForRewardedVideo = c.needsVideo});
        PictureAfter(4, std::string("result gift ") + c.name);
        // Declining uses the same path as closing, so that case presses Panel/Continue twice: the
        // first press refuses the gift, the second closes the screen.
        if (c.answer) TapWhenReady(c.answer);
        EXPECT_FALSE(output);
        TapWhenReady("Panel/Continue");
        ASSERT_TRUE(Closes());
        EXPECT_EQ(output->IsGiftUnlocked, c.isUnlocked);
        EXPECT_EQ(output->Reward, 10);
    }
}

TEST_F(ResultScreenTest, AFullGiftIsNamedInThePlayersLanguage) {
    StartInLevel();
    // The language is changed in the running game but before the screen opens, so the caption is
    // built in Russian. The expected text means "second gift".
    ASSERT_TRUE(ui::LocalizationService::Instance().SetCurrentCulture("ru-RU"));
    Show({.ShowGiftProgress = true, .GiftType = GiftType::TempGift2, .GiftProgress = 1});
    Fingers::Wait(3);
    EXPECT_EQ(TextOf("Panel/Caption"), "Второй подарок");
}

TEST_F(ResultScreenTest, TheRewardControlForVideosShowsTheSameAmounts) {
    StartInLevel();
    const auto source = engine::Resources::Load<CurrencyRewardControl>("screens/VideoReward");
    CurrencyRewardControl& control = engine::Clone(*source, Fingers::Find("Hud/Overlay"));
    control.Owner().SetLayerBelow(engine::Layer::UI);
    // The control multiplies by itself: 25 is set and 75, three times as much, must be shown.
    control.SetReward(25);
    PictureAfter(0.1f, "reward for a video");
    EXPECT_EQ(TextOf("Multiply/Top/Offer/Amount"), "75");
}

}  // namespace
}  // namespace game

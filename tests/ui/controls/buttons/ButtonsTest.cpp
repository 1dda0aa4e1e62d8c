/*
 * Taps and holds buttons built from JSON, then compares what the player would hear and feel, how
 * the button looks and which events its modules raise. Make builds an object and returns its
 * ZephraButton; modules on the same object are then looked up through button.Owner(). Time passes
 * through Engine::Step and Engine::Steps, so an effect that takes time needs such a call between
 * the action and the check. The price test and the ad tests bring their own save data and ad
 * service.
 */
#include "ui/controls/ControlTest.h"

#include "engine/core/Event.h"
#include "engine/data/Types.h"
#include "engine/ui/Image.h"
#include "framework/device/AdsService.h"
#include "framework/storage/DataProvider.h"
#include "framework/storage/PreferencesStore.h"
#include "framework/storage/ZephraGameSaveData.h"
#include "ui/controls/buttons/ButtonStateModule.h"
#include "ui/controls/buttons/CurrencyButtonModule.h"
#include "ui/controls/buttons/RewardedVideoButtonModule.h"

namespace ui {
namespace {

namespace Engine = engine::Engine;
using engine::Find;
using engine::MakeDescribed;
using engine::Vector3;
using testing::ElementsAre;
using testing::IsEmpty;

class ButtonsTest : public ControlTest {
protected:
    ZephraButton& Make(std::string_view json) { return Find<ZephraButton>(MakeDescribed(json)); }
};

// The release tick depends on how long the finger stayed: 0.2 s leaves it out, while two steps of
// 0.15 s, 0.3 s together, bring it. The limit lies between these times. TakeFelt also empties the
// record, so a check sees what was felt since the one before.
TEST_F(ButtonsTest, SoundAndTickUnderTheFinger) {
    ZephraButton& button = Make(R"({"rect": {}, "ZephraButton": {}})");
    Press(button);
    Engine::Step(0.2f);
    Release(button);
    EXPECT_THAT(player.TakeFelt(), ElementsAre("sound", "press")) << "short";
    Press(button);
    Engine::Steps(2, 0.15f);
    Release(button);
    EXPECT_THAT(player.TakeFelt(), ElementsAre("sound", "press", "release")) << "long";

    player.Haptics->SetEnabled(false);
    Tap(button);
    EXPECT_THAT(player.TakeFelt(), ElementsAre("sound"));
    player.Haptics->SetEnabled(true);
    // Muting takes away the sound but not the pulse, and the configured impact stands in for the
    // usual press tick.
    Tap(Make(R"({"rect": {}, "ZephraButton": {"_muteSfx": true, "_pressDownFeedback": "HeavyImpact"}})"));
    EXPECT_THAT(player.TakeFelt(), ElementsAre("other pulse"));
}

TEST_F(ButtonsTest, ShrinkUnderTheFinger) {
    ZephraButton& button = Make(R"({"rect": {}, "ScalableZephraButton": {}})");
    const auto& place = button.GetTransform();
    Press(button);
    Engine::Step(0.1f);
    EXPECT_EQ(place.LocalScale(), (Vector3{0.9f, 0.9f, 1}));
    // A button switched off while held must still grow back on release, or it would stay at 0.9.
    button.SetInteractable(false);
    Release(button);
    Engine::Step(0.1f);
    EXPECT_EQ(place.LocalScale(), Vector3::One) << "switched off under the finger";

    // Drops what the first press left behind, so that the check below sees the tap on the
    // switched-off button alone.
    player.TakeFelt();
    int pressed = 0;
    button.PressedDown.Add([&](engine::PointerData&) { ++pressed; });
    Tap(button);
    Engine::Step(0.05f);
    EXPECT_EQ(place.LocalScale(), Vector3::One);
    EXPECT_THAT(player.TakeFelt(), IsEmpty());
    EXPECT_EQ(pressed, 0);
}

TEST_F(ButtonsTest, TheTopSinksOntoTheSide) {
    ZephraButton& button = Make(R"({"rect": {"size": [200, 100]}, "SmartZephraButton": {"_side": "Side", "_top": "Top"},
        "children": [{"name": "Side", "rect": "fill"},
                     {"name": "Top", "rect": {"anchor": "fill", "inset": [0, 14, 0, 0]}}]})");
    // At rest Top ends 14 above the bottom, as its inset says. Pressed, both of its offsets drop
    // by 14, so it keeps its height and sinks onto the strip below. Side gives up 14 at its upper
    // edge in the same moment and so doesn't stick out above Top. No frame passes between the
    // press and the check, so the move has to be immediate.
    auto expect = [&](float bottom, float top) {
        const auto& face = Find<engine::RectTransform>(button.Owner(), "Top");
        EXPECT_EQ(face.OffsetMin(), (engine::Vector2{0, bottom}));
        EXPECT_EQ(face.OffsetMax(), (engine::Vector2{0, top}));
        EXPECT_EQ(Find<engine::RectTransform>(button.Owner(), "Side").OffsetMax(), (engine::Vector2{0, top}));
    };
    Engine::Step(0.1f);
    Press(button);
    expect(0, -14);
    Release(button);
    expect(14, 0);
}

TEST_F(ButtonsTest, ASkinSaysWhetherItIsActive) {
    ZephraButton& button = Make(R"({"rect": {}, "Image": {}, "ZephraButton": {}, "ButtonStateModule": {
        "_top": ".", "_activeState": {"_top": [1, 0, 0, 1]}, "_inactiveState": {"_top": [0, 0, 1, 1]}}})");
    auto& skin = Find<ButtonStateModule>(button.Owner());
    EXPECT_EQ(skin.MainComponent(), &button);
    skin.SetButtonActive(false);
    EXPECT_EQ(Find<engine::Image>(button.Owner()).Color(), engine::Color::Blue);
    skin.SetButtonActive(true);
    EXPECT_EQ(Find<engine::Image>(button.Owner()).Color(), engine::Color::Red);

    MakeDescribed(R"({"rect": {}, "ButtonStateModule": {}})");
    // ElementsAre also demands that nothing else was logged during the test.
    EXPECT_THAT(logged, ElementsAre(testing::StartsWith(
                            "ui::ButtonStateModule requires a component of type 'ui::ZephraButton' to bind to.")));
}

// Adds no fields of its own; it is the concrete type that the provider's factory creates below.
struct Save : framework::ZephraGameSaveData {
    FIELDS(Save)
};
REGISTER_TYPE(Save)

TEST_F(ButtonsTest, APriceIsTakenOnce) {
    ZephraButton& button =
        Make(R"({"rect": {}, "Text": {}, "ZephraButton": {}, "CurrencyButtonModule": {"_costText": "."}})");
    auto& price = Find<CurrencyButtonModule>(button.Owner());
    std::vector<std::string> events;
    price.SuccessPurchase.Add([&] { events.emplace_back("bought"); });
    price.NotEnough.Add([&](int missing) { events.push_back("missing " + std::to_string(missing)); });
    // Currency 0 at a price of 50. Without a save the balance counts as nothing, so the whole 50
    // is reported missing.
    price.Init(0, 50);
    Tap(button);
    EXPECT_THAT(std::exchange(events, {}), ElementsAre("missing 50")) << "there is no save";

    using Provider = framework::ZephraGameSaveData::Provider;
    framework::ZephraGameSaveData::SetDataProvider(std::make_shared<Provider>(
        std::make_unique<framework::PreferencesStore>("save"), [] { return std::make_shared<Save>(); }));
    auto& save = *framework::ZephraGameSaveData::Instance();
    save.SetCurrency(0, 30, "");
    Tap(button);
    EXPECT_EQ(save.GetCurrency(0), 30);
    // With 30 the tap was 20 short and left the balance alone. With 70 the first tap pays and
    // leaves 70 - 50 = 20; the second raises neither event, although 20 would be 30 short, because
    // the sale is already done.
    save.SetCurrency(0, 70, "");
    Tap(button);
    Tap(button);
    EXPECT_EQ(save.GetCurrency(0), 20);
    EXPECT_THAT(events, ElementsAre("missing 20", "bought"));
}

struct Ads : framework::IAdsService {
    bool IsInterstitialAvailable(const std::string&) override { return false; }
    void ShowInterstitial(const std::string&, Callback) override {}
    bool IsRewardedVideoAvailable(const std::string& placement) override { return placement == Available; }
    // Keeps the callback instead of calling it, so the test decides when the video closes. Another
    // call replaces the one kept before.
    void ShowRewardedVideo(const std::string&, Callback closed) override { Closed = std::move(closed); }
    void ShowBanner() override {}
    void HideBanner() override {}

    std::string Available;
    Callback Closed;
};

class RewardedVideoTest : public ButtonsTest {
protected:
    // Members are initialised before this body runs, so the button and its module already exist
    // when the service is bound. The order of the members matters as well, since module is found
    // through button.
    RewardedVideoTest() { Senses::Services().CreateService(ads).BindTo<framework::IAdsService>().AsSingleton(); }

    std::shared_ptr<Ads> ads = std::make_shared<Ads>();
    ZephraButton& button =
        Make(R"({"rect": {}, "ZephraButton": {}, "RewardedVideoButtonModule": {"_adsPlacement": "skip",
        "_adsReadyView": "Ready", "_adsLoadingView": "Loading"},
        "children": [{"name": "Ready", "rect": {}}, {"name": "Loading", "rect": {}}]})");
    RewardedVideoButtonModule& module = Find<RewardedVideoButtonModule>(button.Owner());
};

TEST_F(RewardedVideoTest, CanBeClickedWhileThereIsAVideo) {
    auto expect = [&](bool available) {
        EXPECT_EQ(button.IsInteractable(), available);
        EXPECT_EQ(button.GetTransform().FindChild("Ready")->Owner().IsActive(), available);
        EXPECT_EQ(button.GetTransform().FindChild("Loading")->Owner().IsActive(), !available);
    };
    expect(false);
    ads->Available = "skip";
    // A video that turns up is noticed as time passes, here within 0.6 s. The new placement
    // further down takes effect without a step.
    Engine::Steps(6, 0.1f);
    expect(true);
    module.SetAdsPlacement("double");
    expect(false);
}

TEST_F(RewardedVideoTest, TheRewardComesEvenIfTheScreenIsGone) {
    ads->Available = "skip";
    Engine::Steps(6, 0.1f);
    int rewards = 0;
    // IsWatched adds 1 when true, so a video that was not watched to its reward would leave the
    // count alone.
    module.AdImpressionCompleted.Add([&](const auto& result) { rewards += result.IsWatched; });
    Tap(button);
    ads->Closed({framework::AdsImpressionResultCode::Ok, true});
    EXPECT_EQ(rewards, 1);
    Tap(button);
    // From here on button and module refer to destroyed objects, so the rest may use only ads and
    // rewards. The stored callback must still reach the listener and bring the count from 1 to 2.
    DestroyNow(&button.Owner());
    Engine::Step(0.1f);
    ads->Closed({framework::AdsImpressionResultCode::Ok, true});
    EXPECT_EQ(rewards, 2);
}

}  // namespace
}  // namespace ui

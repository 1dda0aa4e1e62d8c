/*
 * Holds the general switches of the console, the language choice, the subscription state and a
 * test notification. The constructor builds the widgets, and their handlers write changes to the
 * services at once, for sound and vibration also to the save data. OnConsoleOpening goes the other
 * way: it reads the services and the save data into the widgets, so a change made elsewhere shows
 * up at the next opening.
 */
#include "devconsole/game/GeneralConsoleWindow.h"

#include "devconsole/core/DevConsole.h"
#include "devconsole/widgets/containers/ColumnsLayout.h"
#include "devconsole/widgets/containers/ConsoleColumnsLayout.h"
#include "engine/services/Publisher.h"
#include "engine/text/Culture.h"
#include "engine/time/Clock.h"
#include "engine/time/DateTime.h"
#include "framework/device/AdsService.h"
#include "framework/device/AudioService.h"
#include "framework/device/HapticService.h"
#include "framework/device/LocalNotificationsService.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/flow/GameManager.h"
#include "ui/localization/GameLanguages.h"
#include "ui/localization/LocalizationService.h"

#include <string>

namespace devconsole {

using framework::AudioService;
using framework::HapticService;
using game::GameSaveData;
using ui::LocalizationService;

// Gives the publisher's name for a language of the game; a culture that is not in that list keeps
// its own name.
static std::string DisplayName(const engine::Culture& culture) {
    for (const ui::GameLanguage& language : ui::GameLanguages())
        if (language.Culture == culture) return language.PublisherName;
    return culture.Name();
}

static void SendTestNotification() {
    // The fire time is in UTC and is counted from the click, which matches the five seconds on the
    // button.
    framework::LocalNotificationsService::Instance().AddNotification({.Title = "Title",
                                                                      .Text = "Text",
                                                                      .FireTime = engine::Clock::UtcNow().AddSeconds(5),
                                                                      .SmallIcon = "notification_small_0",
                                                                      .LargeIcon = "notification_large_0"});
}

GeneralConsoleWindow::GeneralConsoleWindow(DevConsole& console) : CustomConsoleWindow("General") {
    AddToggles(console);
    // Without localization no dropdown is made, which is why OnConsoleOpening tests
    // `_localization` before using it.
    if (LocalizationService::Instance().IsEnabled()) AddLocalization();
    _subscription = &AddLabelProperty("Has subscription", "");
    _subscriptionExpire = &AddLabelProperty("Subscription expire", "");
    _subscriptionTimestamp = &AddLabelProperty("Vnt subscription ts", "");
    AddButton("Send Local Notification (5 sec)").AddClickHandler(SendTestNotification);
}

void GeneralConsoleWindow::AddToggles(DevConsole& console) {
    ConsoleColumnsLayout& columns = AddColumnsLayout().SetColumnsCount(2).SetFillMode(ColumnsLayoutFillMode::ByRows);
    // Starts switched on and is not refreshed on opening, unlike the sound and vibration toggles.
    // The console's overlay is hidden and shown together with the game's UI.
    columns.AddToggleProperty("UI").SetValue(true).AddValueChangedHandler([&console](ConsoleToggle& toggle) {
        game::GameManager::Instance()->SetUiVisible(toggle.Value());
        console.SetOverlayVisible(toggle.Value());
    });
    _enableVibro = &columns.AddToggleProperty("Vibro").AddValueChangedHandler([](ConsoleToggle& toggle) {
        // The service applies the choice now, and the save data records it; both must get the same
        // value.
        HapticService::Instance().SetEnabled(toggle.Value());
        GameSaveData::Instance()->IsHapticEnabled = toggle.Value();
    });
    _enableMusic = &columns.AddToggleProperty("Music").AddValueChangedHandler([](ConsoleToggle& toggle) {
        // The toggle says whether music is on, while the service and the save data store whether
        // it is muted. Switching it on therefore writes false to both, and the SFX toggle below
        // works the same way.
        AudioService::Instance().SetMuteMusic(!toggle.Value());
        GameSaveData::Instance()->MuteMusic = !toggle.Value();
    });
    _enableSfx = &columns.AddToggleProperty("SFX").AddValueChangedHandler([](ConsoleToggle& toggle) {
        AudioService::Instance().SetMuteSfx(!toggle.Value());
        GameSaveData::Instance()->MuteSfx = !toggle.Value();
    });

    // The cast gives null when there is no ads service, and also when the service lacks these
    // tools. In both cases the toggle is left out.
    auto* ads = dynamic_cast<framework::IAdsServiceDevTools*>(framework::AdsService::Instance());
    if (!ads) return;
    // One toggle stands for three flags. It starts switched on if at least one flag is set, and a
    // change gives all three the same value: if just banners are simulated, it shows on, and
    // switching it off and on again simulates all three kinds.
    columns.AddToggleProperty("Ads simulation")
        .SetValue(ads->SimulateInterstitialImpressions || ads->SimulateRewardedVideoImpressions ||
                  ads->SimulateBannerImpressions)
        .AddValueChangedHandler([ads](ConsoleToggle& toggle) {
            ads->SimulateInterstitialImpressions = ads->SimulateRewardedVideoImpressions =
                ads->SimulateBannerImpressions = toggle.Value();
        });
}

void GeneralConsoleWindow::AddLocalization() {
    // The value of an item is the culture's name, which the service expects, and the display name
    // is just its label.
    _localization = &AddStringDropdownProperty("Localization").AddValueChangedHandler([](StringDropdown& dropdown) {
        LocalizationService::Instance().SetCurrentCulture(dropdown.Value());
    });
    for (const engine::Culture* culture : LocalizationService::Instance().GetSupportedCultures())
        _localization->AddItem(culture->Name(), DisplayName(*culture));
}

void GeneralConsoleWindow::OnConsoleOpening() {
    // Inverted like in the handlers: muted music shows as a toggle that is off.
    _enableMusic->SetValue(!AudioService::Instance().MuteMusic());
    _enableSfx->SetValue(!AudioService::Instance().MuteSfx());
    _enableVibro->SetValue(HapticService::Instance().IsEnabled());
    if (_localization) _localization->SetValue(LocalizationService::Instance().CurrentCulture().Name());

    // The saved timestamp is in seconds since 1970, so 0 gives a date in 1970 and "False". An
    // expiry equal to the current time still counts as subscribed.
    const auto expiry = engine::DateTime::FromUnixSeconds(GameSaveData::Instance()->SubscriptionTimestamp);
    _subscription->SetText(expiry >= engine::Clock::UtcNow() ? "True" : "False");
    _subscriptionExpire->SetText(engine::Culture::Current().DateAndTime(expiry));
    // This is the publisher's raw number, while the two labels above come from the save data, so
    // they can disagree.
    _subscriptionTimestamp->SetText(std::to_string(engine::Publisher::Current().SubscriptionExpiry()));
}

}  // namespace devconsole

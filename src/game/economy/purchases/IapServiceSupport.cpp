/*
 * Frames a store call for the player: Begin puts up the loading indicator and suspends input, End
 * undoes both, and ShowMessage reports the outcome. The indicator and the messages go through
 * WithAlerts, which skips them when there is no alerts service. The caller's alert flags decide
 * which messages appear.
 */
#include "game/economy/purchases/IapServiceSupport.h"

#include "engine/core/Callback.h"
#include "game/economy/purchases/PurchaseOptions.h"
#include "ui/alerts/AlertsService.h"
#include "ui/services/UserInputService.h"

#include <utility>

namespace game::IapServiceSupport {

static constexpr float messageSeconds = 2;

/// A missing or broken alert must not interrupt a purchase.
template <class Code>
static void WithAlerts(Code code) {
    if (auto* alerts = framework::ServiceNullableSingleton<ui::IAlertsService>::Instance())
        engine::Guarded("purchase alert", [&] { code(*alerts); });
}

static void ShowIf(int flag, const char* message, const char* key) {
    if (flag) WithAlerts([&](ui::IAlertsService& alerts) { alerts.ShowMessage(message, key, messageSeconds); });
}

void Wait::Begin(bool showIndicator) {
    if (showIndicator)
        WithAlerts([this](ui::IAlertsService& alerts) {
            _indicator = alerts.ShowLoadingIndicator("Please wait...", "iap_please_wait");
        });
    if (ui::IUserInputService* input = ui::UserInputService::Instance()) {
        _hasSuspendedInput = true;
        input->Suspend();
    }
}

void Wait::End() {
    // The flag and the indicator are cleared before they are acted on, so a second End doesn't
    // resume input twice.
    if (std::exchange(_hasSuspendedInput, false)) ui::UserInputService::Instance()->Resume();
    if (const auto indicator = std::exchange(_indicator, {})) indicator->Close();
}

void ShowMessage(const PurchaseProductResult& result, int alerts) {
    using Alerts = PurchaseProductOperationAlerts;
    // With the Default flags, 1 + 4 + 8 = 13, a success gives 13 & 2 = 0 and stays silent, while a
    // failure gives 13 & 4 = 4 and is shown.
    if (result.IsSucceeded())
        ShowIf(alerts & Alerts::Success, "Purchase succeeded.", "iap_purchase_succeeded");
    else if (result.IsDeffered())
        ShowIf(alerts & Alerts::Deferred, "Deferred purchase accepted.", "iap_purchase_deferred");
    else
        ShowIf(alerts & Alerts::Failed, "Purchase failed.", "iap_purchase_failed");
}

void ShowMessage(const RestorePurchasesResult& result, int alerts) {
    using Alerts = RestorePurchasesOperationAlerts;
    // Failure is tested first, as an empty list after a failed restore would otherwise read as
    // nothing to restore.
    if (!result.IsSucceeded())
        ShowIf(alerts & Alerts::Failed, "Failed to restore purchases.", "iap_restore_failed");
    else if (result.Products.empty())
        ShowIf(alerts & Alerts::NothingToRestore, "Nothing to restore.", "iap_nothing_to_restore");
    else
        ShowIf(alerts & Alerts::Success, "Purchases successfully restored.", "iap_restore_succeeded");
}

}  // namespace game::IapServiceSupport

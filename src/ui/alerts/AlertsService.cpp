/*
 * Turns messages, hints and loading indicators into AlertOptions that all pass through ShowAlert.
 * The default service behind it keeps a list of its alerts and obtains the controller when it is
 * first needed. Alerts close themselves without telling the service, so finished entries stay in
 * the list until the next ShowAlert.
 */
#include "ui/alerts/AlertsService.h"

#include "engine/assets/Resources.h"
#include "engine/core/Errors.h"
#include "engine/scene/Scene.h"
#include "ui/alerts/AlertsController.h"

#include <algorithm>

namespace ui {

engine::Ref<IAlert> IAlertsService::ShowMessage(std::string message, std::string localizationKey, float duration) {
    return ShowAlert(
        {.Message = std::move(message), .LocalizationKey = std::move(localizationKey), .Duration = duration});
}

engine::Ref<IAlert> IAlertsService::ShowHint(std::string message, std::string localizationKey, float duration) {
    return ShowAlert({.Message = std::move(message),
                      .LocalizationKey = std::move(localizationKey),
                      .Duration = duration,
                      .ShowShade = false});
}

engine::Ref<IAlert> IAlertsService::ShowLoadingIndicator(std::string message, std::string localizationKey) {
    // With no duration and no closing by click, the returned reference is the caller's means to
    // end it.
    return ShowAlert({.Message = std::move(message),
                      .LocalizationKey = std::move(localizationKey),
                      .Duration = -1,
                      .ShowLoadingIndicator = true,
                      .AllowCloseByClick = false});
}

namespace {

class CommonAlertsService final : public IAlertsService {
public:
    engine::Ref<IAlert> ShowAlert(const AlertOptions& options) override {
        // Drops destroyed and closed alerts, so that the list does not grow with each one shown.
        std::erase_if(_alerts, [](const auto& alert) { return !alert || alert->IsClosed(); });
        return _alerts.emplace_back(&Controller().Show(options));
    }

    void CloseAlert(const std::string& tag) override {
        // Skips alerts that are already sliding out, so that a newer one with the same tag is
        // reached. An unknown tag does nothing.
        const auto found = std::ranges::find_if(
            _alerts, [&](const auto& alert) { return alert && !alert->IsClosed() && alert->Tag() == tag; });
        if (found != _alerts.end()) (*found)->Close();
    }

private:
    // Prefers a controller from the scene and falls back to a clone of the default resource. If
    // the cached one has been destroyed, the search runs again.
    AlertsController& Controller() {
        if (!_controller) _controller = engine::FindFirst<AlertsController>();
        if (!_controller) {
            if (auto source = engine::Resources::Load<AlertsController>("DefaultAlertsController")) {
                _controller = &engine::Clone(*source);
                // The clone has to outlive the scene in which it was first needed.
                engine::Scenes::Persist(_controller->Owner());
            }
        }
        if (!_controller) throw engine::MissingReference("Failed to get or create alerts controller.");
        // Alerts below an inactive object would not be visible.
        _controller->Owner().SetActive(true);
        return *_controller;
    }

    engine::Ref<AlertsController> _controller;
    std::vector<engine::Ref<CommonAlert>> _alerts;  ///< the oldest first
};

}  // namespace

void AlertsService::ConfigureDefault(framework::ServiceContainer& services) {
    // An existing binding wins, so the game must register its own service before this call.
    if (services.ContainsAbstraction<IAlertsService>()) return;
    services.CreateService<CommonAlertsService>().ExclusivelyBindTo<IAlertsService>().AsSingleton();
}

}  // namespace ui

/*
 * Switches the engine's input actions off and on again as a group, and passes the back button to
 * the registered handlers. A flag and a counter of suspensions decide together whether input is
 * on. Each change of either runs the same switching step, which remembers the actions it disables
 * so that the same ones can return.
 */
#include "ui/services/UserInputService.h"

#include "engine/input/InputActions.h"
#include "ui/services/ZephraToolsAssets.h"

namespace ui {

namespace {

class CommonUserInputService final : public IUserInputService {
public:
    CommonUserInputService() {
        _back.Performed.Add([this](engine::InputAction&) { _handlers.PropagateBackButtonPressed(); });
        _back.Enable();
    }

    bool IsEnabled() const override { return _isEnabled && _suspensions == 0; }
    void SetEnabled(bool enabled) override {
        _isEnabled = enabled;
        SwitchActions();
    }
    void Suspend() override {
        ++_suspensions;
        SwitchActions();
    }
    void Resume() override {
        --_suspensions;
        SwitchActions();
    }

    void AddBackButtonHandler(IBackButtonHandler& handler) override { _handlers.Add(handler); }
    void RemoveBackButtonHandler(IBackButtonHandler& handler) override { _handlers.Remove(handler); }

private:
    void SwitchActions() {
        if (IsEnabled()) {
            // Enables just what this service had switched off, so an action that the game disabled
            // itself stays disabled. The exchange leaves the list empty for the next time.
            for (const auto& action : std::exchange(_switchedOff, {}))
                if (action) action->Enable();
        } else {
            // Runs again on each change while input stays off, and so also catches actions that
            // were enabled in the meantime. It adds to the list, because the earlier ones must
            // come back too.
            for (const auto& action : engine::InputAction::AllEnabled()) {
                action->Disable();
                _switchedOff.push_back(action);
            }
        }
    }

    bool _isEnabled = true;
    int _suspensions = 0;
    std::vector<engine::Ref<engine::InputAction>> _switchedOff;
    engine::InputAction _back{"Back", ZephraToolsAssets::Instance().BackButtonAction};
    BackButtonController _handlers;
};

}  // namespace

void UserInputService::ConfigureDefault(framework::ServiceContainer& services) {
    if (services.ContainsAbstraction<IUserInputService>()) return;
    services.CreateService<CommonUserInputService>().ExclusivelyBindTo<IUserInputService>().AsSingleton();
}

}  // namespace ui

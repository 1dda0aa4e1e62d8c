#pragma once

#include "devconsole/widgets/Widgets.h"

namespace devconsole {

class DevConsole;

/// The player's own switches, the language, and the state of the subscription.
class GeneralConsoleWindow final : public CustomConsoleWindow, public IConsoleOpeningHandler {
public:
    explicit GeneralConsoleWindow(DevConsole& console);
    void OnConsoleOpening() override;

private:
    void AddToggles(DevConsole& console);
    void AddLocalization();

    ConsoleToggle *_enableMusic = nullptr, *_enableSfx = nullptr, *_enableVibro = nullptr;
    StringDropdown* _localization = nullptr;  ///< null while localization is disabled
    ConsoleText *_subscription = nullptr, *_subscriptionExpire = nullptr, *_subscriptionTimestamp = nullptr;
};

}  // namespace devconsole

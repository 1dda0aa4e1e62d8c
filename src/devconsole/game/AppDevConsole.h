#pragma once

#include "devconsole/core/DevConsole.h"
#include "devconsole/core/IDevConsole.h"
#include "ui/screens/BackButtonController.h"

namespace devconsole {

/// The game's own console: the log, the game's switches, the save tools and the system information. Game time and the
/// level's input are paused while it is open.
class AppDevConsole final : public DevConsole, public ui::IBackButtonHandler {
public:
    void OnBackButtonPressed(ui::BackButtonPressedEventArgs& args) override;

protected:
    void OnInitialize(IDevConsoleDesigner& designer) override;
    void OnConsoleOpening() override;
    void OnConsoleClosed() override;

private:
    float _cachedTimeScale = 1;
    bool _cachedUserInputEnable = true;
};

}  // namespace devconsole

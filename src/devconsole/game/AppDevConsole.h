#pragma once

#include "devconsole/core/DevConsole.h"
#include "engine/ui/Text.h"
#include "ui/screens/BackButtonController.h"

namespace devconsole {

/// The game's own console: says which build this is. The game stands still while it is open.
class AppDevConsole final : public DevConsole, public ui::IBackButtonHandler {
public:
    void OnBackButtonPressed(ui::BackButtonPressedEventArgs& args) override;

protected:
    void OnConsoleOpening() override;
    void OnConsoleClosed() override;

private:
    engine::Ref<engine::Text> _version;
    float _timeScale = 1;

    FIELDS(AppDevConsole, _version)
};

}  // namespace devconsole

#include "devconsole/game/AppDevConsole.h"

#include "engine/core/Time.h"
#include "engine/data/Types.h"
#include "engine/ui/Text.h"
#include "framework/config/BuildInfo.h"
#include "ui/services/UserInputService.h"

namespace devconsole {

void AppDevConsole::OnConsoleOpening() {
    _version->SetValue(framework::BuildInfo::FormatedVersion() + "\n" + framework::BuildInfo::CommitId());
    _timeScale = engine::Time::Scale();
    engine::Time::SetScale(0);
    ui::UserInputService::Instance()->AddBackButtonHandler(*this);
}

void AppDevConsole::OnConsoleClosed() {
    ui::UserInputService::Instance()->RemoveBackButtonHandler(*this);
    engine::Time::SetScale(_timeScale);
}

void AppDevConsole::OnBackButtonPressed(ui::BackButtonPressedEventArgs& args) {
    args.Hold();
    Close();
}

REGISTER_TYPE(AppDevConsole)

}  // namespace devconsole

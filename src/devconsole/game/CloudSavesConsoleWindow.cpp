/*
 * Shows the state of the cloud session and starts a save check or an upload from two buttons.
 * Opening the console starts a routine that refreshes the view every second until the session is
 * ready, and closing the console stops it. Both buttons go through RunLocked, which sets
 * `_lockedView` while the operation runs; UpdateView combines that flag with the session state to
 * decide whether the window accepts clicks.
 */
#include "devconsole/game/CloudSavesConsoleWindow.h"

#include "cloud/backend/NakamaService.h"
#include "cloud/sync/CloudSavesHelper.h"
#include "devconsole/core/ConsoleUtils.h"
#include "devconsole/widgets/containers/ConsolePropertyLayout.h"
#include "devconsole/widgets/containers/HorizontalOrVerticalLayout.h"
#include "engine/core/Log.h"
#include "engine/data/EnumNames.h"
#include "engine/tasks/Cancellation.h"
#include "engine/text/Text.h"
#include "game/core/data/GameSettings.h"
#include "ui/alerts/AlertsService.h"

#include <string>

namespace devconsole {

using cloud::CheckCloudSaveResult;
using cloud::NakamaService;

// The conditions are tested from the outside in, so the text names the first one that fails:
// config, service, session, readiness.
static std::string StatusText(const NakamaService& service) {
    if (!game::GameSettings::Instance().CloudSaveSettings.IsEnabled) return "Disabled by config";
    if (!service.IsEnabled()) return "Service is disabled";
    if (!service.HasSession()) return "No session";
    return service.SessionReady() ? "Ready" : "Session not ready";
}

static std::string UserText(const NakamaService& service) {
    constexpr int maxLength = 20;
    if (!service.HasSession()) return "Not authenticated";
    if (!service.SessionReady()) return "Waiting for auth";
    const std::string& id = service.UserId();
    if (id.empty()) return "Waiting for user data";
    // An ASCII id of 36 characters is shown as its first 20 and three dots, while one of exactly
    // 20 stays whole.
    return engine::Length16(id) > maxLength ? std::string(engine::Cut16(id, maxLength)) + "..." : id;
}

static std::string ResultText(CheckCloudSaveResult result) {
    switch (result) {
        case CheckCloudSaveResult::None: return "Service disabled or doesn't work as expected.";
        case CheckCloudSaveResult::AsIs: return "Local save is newer or equal to cloud save.";
        case CheckCloudSaveResult::UsedLocalSave: return "You've decided to keep local save.";
        case CheckCloudSaveResult::UsedCloudSave: return "You've decided to overwrite local save with a cloud save.";
        // A result without a text of its own is shown by its enum name, so the player still gets a
        // message.
        default: return "CheckCloudSave result = '" + engine::NameOf(result) + "'";
    }
}

static engine::Task<> CheckCloudSave() {
    const CheckCloudSaveResult result =
        co_await cloud::CloudSavesHelper::CheckCloudSaveAsync(engine::CancellationSource::Global().Token());
    ui::AlertsService::Instance().ShowMessage(ResultText(result));
}

static engine::Task<> UploadSave() {
    co_await cloud::CloudSavesHelper::UploadSaveAsync(engine::CancellationSource::Global().Token());
}

CloudSavesConsoleWindow::CloudSavesConsoleWindow(std::function<void()> closeConsole)
    : CustomConsoleWindow("Cloud Save"), _closeConsole(std::move(closeConsole)) {
    _statusText = &AddLabelProperty("Status", "N/A");

    ConsolePropertyLayout& user = AddPropertyLayout("Nakama User ID");
    _userIdText = &user.AddText("N/A").SetFlexibleWidth(1);
    // Takes the id from the service, because the label may hold a shortened id or a waiting text.
    user.AddButton("Copy").SetFixedWidth(100).AddClickHandler(
        [] { ConsoleUtils::SetClipboard(NakamaService::Instance().UserId()); });

    ConsoleHorizontalLayout& row = AddHorizontalLayout();
    row.AddButton("Check cloud save").AddClickHandler([this] {
        // First, because the check may ask the player or restart the game, which needs running time.
        _closeConsole();
        RunLocked(CheckCloudSave);
    });
    row.AddButton("Upload save").AddClickHandler([this] { RunLocked(UploadSave); });
}

// The window is locked before the operation starts, so a second click cannot start another one
// beside it.
void CloudSavesConsoleWindow::RunLocked(engine::Task<> (*operation)()) {
    _lockedView = true;
    UpdateView();
    (void)operation().Then([this, window = Window()](const engine::Task<>& ended) {
        // A failure is just logged; the code below unlocks the window after it just as after a
        // success.
        if (ended.IsFaulted()) engine::Log::Exception(ended.Error());
        // The window may be gone by the time the operation ends, so no member may be touched
        // before this check.
        if (!window) return;
        _lockedView = false;
        UpdateView();
    });
}

void CloudSavesConsoleWindow::UpdateView() {
    const NakamaService& service = NakamaService::Instance();
    // The lock is tested here because reopening the console during an operation also updates the
    // view, and must not unlock it.
    SetInteractable(service.SessionReady() && !_lockedView);
    _statusText->SetText(StatusText(service));
    _userIdText->SetText(UserText(service));
}

void CloudSavesConsoleWindow::OnConsoleOpening() {
    _updateViewRoutine = ConsoleUtils::StartRoutine(UpdateViewUntilReady());
}

// Updates once before the first test, so a session that is already ready is shown too, and once
// after each wait, so the last update shows the ready state.
engine::Routine CloudSavesConsoleWindow::UpdateViewUntilReady() {
    // Real time, because game time is paused while the console is open.
    for (UpdateView(); !NakamaService::Instance().SessionReady(); UpdateView()) co_yield engine::RealSeconds{1};
}

}  // namespace devconsole

#pragma once

#include "devconsole/widgets/Widgets.h"
#include "engine/tasks/Routine.h"
#include "engine/tasks/Task.h"

#include <functional>
#include <utility>

namespace devconsole {

/// Shows the state of the cloud session, and runs a check or an upload on demand. It is interactable only while the
/// session is ready and neither of the two is running.
class CloudSavesConsoleWindow final : public CustomConsoleWindow,
                                      public IConsoleOpeningHandler,
                                      public IConsoleClosedHandler {
public:
    explicit CloudSavesConsoleWindow(std::function<void()> closeConsole);

    void OnConsoleOpening() override;
    void OnConsoleClosed() override { engine::StopRoutine(std::exchange(_updateViewRoutine, {})); }

private:
    void UpdateView();
    engine::Routine UpdateViewUntilReady();
    /// Keeps the window locked until the operation has ended, however it ends.
    void RunLocked(engine::Task<> (*operation)());

    std::function<void()> _closeConsole;
    ConsoleText *_statusText = nullptr, *_userIdText = nullptr;
    engine::RoutineHandle _updateViewRoutine;
    bool _lockedView = false;
};

}  // namespace devconsole

#pragma once

#include "devconsole/core/IDevConsole.h"
#include "devconsole/widgets/IConsoleWidget.h"

#include <utility>
#include <vector>

namespace devconsole {

class ConsoleView;

/// Adds pages and widgets to a console's view, and collects the actions that wait for the end of its initialization.
class DevConsoleDesigner final : public IDevConsoleDesigner {
public:
    explicit DevConsoleDesigner(ConsoleView& view) : _view(view) {}

    IConsoleDashboardDesigner& Dashboard() const override;
    IConsoleOverlayDesigner& Overlay() const override;
    void AddPage(IConsolePage& page) override;
    void AddInitializeAction(InitializeAction action) override { _pending.push_back(std::move(action)); }

    /// Runs in passes: an action added by an action runs in the next one. Throws InvalidOperation after 512 passes.
    void InvokeInitializeActions();

private:
    ConsoleView& _view;
    std::vector<InitializeAction> _pending;
};

}  // namespace devconsole

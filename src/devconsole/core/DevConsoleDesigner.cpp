/*
 * Passes what the game adds on to the view, and runs the delayed actions in passes until none is
 * left.
 */
#include "devconsole/core/DevConsoleDesigner.h"

#include "devconsole/core/ConsoleView.h"
#include "devconsole/core/dashboard/ConsoleDashboard.h"
#include "engine/core/Errors.h"
#include "engine/core/TypeNames.h"

namespace devconsole {

constexpr int maxPasses = 512;

IConsoleDashboardDesigner& DevConsoleDesigner::Dashboard() const { return _view.Dashboard(); }
IConsoleOverlayDesigner& DevConsoleDesigner::Overlay() const { return _view.Overlay(); }
void DevConsoleDesigner::AddPage(IConsolePage& page) { _view.Dashboard().AddPage(page); }

void DevConsoleDesigner::InvokeInitializeActions() {
    for (int pass = 1; !_pending.empty(); ++pass) {
        // An action that adds itself again runs 512 times; pass 513 still finds it waiting and
        // throws, naming the type of the first waiting action.
        if (pass > maxPasses)
            throw engine::InvalidOperation("Invokation cycle detected. " +
                                           engine::SimpleTypeName(_pending.front().target_type()));
        // Taking the list out leaves _pending empty, so the actions can add to it without
        // disturbing this loop.
        for (const InitializeAction& action : std::exchange(_pending, {})) action(*this);
    }
}

}  // namespace devconsole

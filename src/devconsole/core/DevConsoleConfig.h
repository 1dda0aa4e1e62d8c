#pragma once

#include "devconsole/core/IDevConsole.h"

#include <memory>
#include <vector>

namespace devconsole {

struct CanvasSettings {
    int SortingOrder = 10;  ///< among the overlay canvases
};

struct DevConsoleConfig {
    CanvasSettings Canvas;
    /// Left empty, the console adds Ctrl+D, a three-finger tap and a floating button.
    std::vector<std::shared_ptr<IDevConsoleTrigger>> ConsoleTriggers;
};

}  // namespace devconsole

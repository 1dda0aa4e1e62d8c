#pragma once

#include "devconsole/core/IDevConsole.h"
#include "engine/input/InputActions.h"

#include <memory>
#include <string>

namespace devconsole {

/// A disabled action that is performed when a third finger taps. Without a touch screen it warns and returns null.
std::unique_ptr<engine::InputAction> CreateThreeFingersTapAction(std::string name);

/// Toggles the console when a third finger taps.
class ThreeFingersTapTrigger final : public IDevConsoleTrigger {
public:
    void BindToDevConsole(IDevConsoleDesigner& designer, IDevConsole& console) override;

private:
    std::unique_ptr<engine::InputAction> _inputAction;
};

}  // namespace devconsole

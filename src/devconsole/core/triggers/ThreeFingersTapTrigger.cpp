/*
 * Binds an input action to the third touch of a touch screen and uses it to toggle the console.
 * Without a touch screen there is no action, and the trigger does nothing.
 */
#include "devconsole/core/triggers/ThreeFingersTapTrigger.h"

#include "engine/core/Log.h"
#include "engine/input/Devices.h"

#include <utility>

namespace devconsole {

std::unique_ptr<engine::InputAction> CreateThreeFingersTapAction(std::string name) {
    // Touches are numbered from zero, so touch2 is the third finger.
    if (engine::Touchscreen::Current())
        return std::make_unique<engine::InputAction>(std::move(name), "<Touchscreen>/touch2/tap");
    engine::Log::Warning("Touchscreen is not supported.");
    return nullptr;
}

void ThreeFingersTapTrigger::BindToDevConsole(IDevConsoleDesigner&, IDevConsole& console) {
    _inputAction = CreateThreeFingersTapAction("ThreeFingersTapTrigger");
    if (!_inputAction) return;
    _inputAction->Performed.Add(_inputAction.get(), [&console](engine::InputAction&) { console.Toggle(); });
    _inputAction->Enable();
}

}  // namespace devconsole

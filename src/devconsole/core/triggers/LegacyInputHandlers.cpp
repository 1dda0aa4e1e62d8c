/*
 * Polls the keyboard and the touches in each frame and toggles the bound console. Nothing is
 * toggled before Bind.
 */
#include "devconsole/core/triggers/LegacyInputHandlers.h"

#include "engine/data/Types.h"
#include "engine/input/Devices.h"

namespace devconsole {

// Takes the key code as it is, without the check that HotKeyEngineInputHandler makes.
void HotKeyLegacyInputHandler::Bind(IDevConsole& console, int keyCode, KeyModifiers modifiers) {
    _console = &console;
    _keyCode = keyCode;
    _modifiers = modifiers;
}

void HotKeyLegacyInputHandler::Update() {
    const engine::Keyboard* keyboard = engine::Keyboard::Current();
    if (_console && keyboard && keyboard->WentDown(_keyCode) && AreHeld(*keyboard, _modifiers)) _console->Toggle();
}

void ThreeFingersTapLegacyInputHandler::Update() {
    const bool areThreeDown = engine::Touches::All().size() >= 3;
    // Finger counts of 2, 3, 4, 2, 3 toggle at both threes but not at the four.
    if (_console && areThreeDown && !_wereThreeDown) _console->Toggle();
    // Updated even without a console, so fingers already down at Bind do not count as a new tap.
    _wereThreeDown = areThreeDown;
}

REGISTER_TYPE(HotKeyLegacyInputHandler)
REGISTER_TYPE(ThreeFingersTapLegacyInputHandler)

}  // namespace devconsole

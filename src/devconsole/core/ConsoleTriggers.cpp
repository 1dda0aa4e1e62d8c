/*
 * Connects input to the console. The hot key and the finger tap each run an endless routine on the
 * console that looks at the device once a frame, while the overlay button subscribes Open to its
 * click. Binding is what starts them, so a trigger does nothing before it.
 */
#include "devconsole/core/ConsoleTriggers.h"

#include "engine/assets/Resources.h"
#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/input/Devices.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Button.h"
#include "game/level/stages/AbstractStage.h"
#include "game/level/stages/Level.h"

namespace devconsole {

// Tests one bit per modifier. For Ctrl (2), 2 & 1 and 2 & 4 are 0, so Shift and Alt are not asked,
// while 2 & 2 is not 0, so Ctrl must be held. None (0) passes whatever is held.
static bool ArePressed(const engine::Keyboard& keyboard, KeyModifiers modifiers) {
    const auto isMissing = [modifiers](KeyModifiers key, bool isPressed) {
        return (static_cast<int>(modifiers) & static_cast<int>(key)) != 0 && !isPressed;
    };
    return !isMissing(KeyModifiers::Shift, keyboard.IsShiftPressed()) &&
           !isMissing(KeyModifiers::Ctrl, keyboard.IsCtrlPressed()) &&
           !isMissing(KeyModifiers::Alt, keyboard.IsAltPressed());
}

static engine::Routine WatchKey(DevConsole* console, int key, KeyModifiers modifiers) {
    for (;; co_yield engine::NextFrame{}) {
        // Asked anew each frame, as there may be no keyboard at the moment.
        const engine::Keyboard* keyboard = engine::Keyboard::Current();
        if (keyboard && keyboard->WentDown(key) && ArePressed(*keyboard, modifiers)) console->Toggle();
    }
}

void HotKeyTrigger::BindToDevConsole(DevConsole& console) {
    StartRoutine(&console, WatchKey(&console, _key, _modifiers));
}

void OverlayButtonTrigger::BindToDevConsole(DevConsole& console) {
    engine::SceneObject& button =
        engine::Clone(*engine::Resources::Load<engine::SceneObject>("ui/DevConsoleButton"), &console.Overlay());
    button.Get<engine::Button>()->Clicked.Add(&console, &DevConsole::Open);
}

static engine::Routine WatchFingers() {
    // The yield is the loop's step, so a continue still waits for the next frame instead of
    // spinning.
    for (;; co_yield engine::NextFrame{}) {
        const engine::Touchscreen* screen = engine::Touchscreen::Current();
        if (!screen || !screen->WasTapped(2)) continue;
        const auto* level = game::Level::Current();
        if (level && level->CurrentStage()) level->CurrentStage()->ForDebugConsole_TryToAutoComplete(0, false);
    }
}

void CompleteStageTrigger::BindToDevConsole(DevConsole& console) {
    // Checked once, at binding: without a touchscreen at that moment no routine starts, and one
    // connected later is not watched.
    if (engine::Touchscreen::Current())
        StartRoutine(&console, WatchFingers());
    else
        engine::Log::Warning("Touchscreen is not supported.");
}

}  // namespace devconsole

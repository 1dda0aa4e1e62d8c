/*
 * Completes the current stage of the running level, on a direct call or on a three-finger tap,
 * which asks for variant 0. Without a level or a current stage, nothing happens.
 */
#include "devconsole/game/CompleteStageTrigger.h"

#include "devconsole/core/triggers/ThreeFingersTapTrigger.h"
#include "game/level/stages/AbstractStage.h"
#include "game/level/stages/Level.h"

namespace devconsole {

void TryToCompleteCurrentStage(int variant) {
    const game::Level* level = game::Level::Current();
    if (level && level->CurrentStage()) level->CurrentStage()->ForDebugConsole_TryToAutoComplete(variant, false);
}

void CompleteStageTrigger::BindToDevConsole(IDevConsoleDesigner&, IDevConsole&) {
    _inputAction = CreateThreeFingersTapAction("CompleteStageTrigger");
    // Without a touch screen there is nothing to enable.
    if (!_inputAction) return;
    _inputAction->Performed.Add(_inputAction.get(), [](engine::InputAction&) { TryToCompleteCurrentStage(0); });
    _inputAction->Enable();
}

}  // namespace devconsole

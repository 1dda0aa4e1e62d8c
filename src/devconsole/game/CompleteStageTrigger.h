#pragma once

#include "devconsole/core/IDevConsole.h"
#include "engine/input/InputActions.h"

#include <memory>

namespace devconsole {

/// Completes the running level's current stage, if there is one. A stage with several solutions takes that variant.
void TryToCompleteCurrentStage(int variant);

/// Completes the current stage when a third finger taps. It does not open the console.
class CompleteStageTrigger final : public IDevConsoleTrigger {
public:
    void BindToDevConsole(IDevConsoleDesigner& designer, IDevConsole& console) override;

private:
    std::unique_ptr<engine::InputAction> _inputAction;
};

}  // namespace devconsole

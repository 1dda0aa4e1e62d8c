/*
 * Creates the debug panel from a resource, under the given parent, and connects its buttons to the
 * completion of stages.
 */
#include "devconsole/game/DebugControls.h"

#include "devconsole/core/InternalResources.h"
#include "devconsole/game/CompleteStageTrigger.h"
#include "engine/data/Types.h"

#include <utility>

namespace devconsole {

DebugControls& DebugControls::Create(engine::Transform& parent) {
    auto& controls = InternalResources::CreateFromResource<DebugControls>("Game/DebugControls");
    controls.GetTransform().SetParent(&parent, false);
    return controls;
}

void DebugControls::Start() {
    // Variants count from zero: `_v2` asks for variant 1, while `_completeStage` and `_v1` both
    // ask for 0.
    for (const auto& [button, variant] : {std::pair{_completeStage, 0}, {_v1, 0}, {_v2, 1}, {_v3, 2}})
        button->Clicked.Add(this, [variant] { TryToCompleteCurrentStage(variant); });
}

REGISTER_TYPE(DebugControls)

}  // namespace devconsole

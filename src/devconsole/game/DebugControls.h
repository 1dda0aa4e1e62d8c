#pragma once

#include "engine/core/Object.h"
#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "engine/scene/Transform.h"
#include "engine/ui/controls/Button.h"

namespace devconsole {

/// A panel of the HUD with buttons that complete the current stage. The HUD creates it when it is first shown.
class DebugControls final : public engine::Component {
public:
    static DebugControls& Create(engine::Transform& parent);

protected:
    void Start() override;

private:
    engine::Ref<engine::Button> _completeStage, _v1, _v2, _v3;

    FIELDS(DebugControls, _completeStage, _v1, _v2, _v3)
};

}  // namespace devconsole

#pragma once

#include "engine/core/Event.h"
#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"

namespace framework {

/// Raises events when its object is enabled, disabled or destroyed.
class StatusEventSender final : public engine::Component {  ///< unused
public:
    engine::Event<engine::SceneObject*, bool> StatusChanged;

protected:
    void OnEnable() override { StatusChanged(&Owner(), true); }
    void OnDisable() override { StatusChanged(&Owner(), false); }

private:
    FIELDS(StatusEventSender)
};

}  // namespace framework

#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"

namespace game {

/// An authoring marker for map objects with skins. The running game doesn't read it.
class MetaObjectsSkinSelector final : public engine::Component {  ///< unused
protected:
    void Awake() override { Destroy(this); }

    FIELDS(MetaObjectsSkinSelector)
};

}  // namespace game

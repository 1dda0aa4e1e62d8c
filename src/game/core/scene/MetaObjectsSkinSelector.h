#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"

namespace game {

/// Marks, for whoever builds a map, the things whose looks the player can choose. The game has no use for the mark.
class MetaObjectsSkinSelector final : public engine::Component {
protected:
    void Awake() override { Destroy(this); }

    FIELDS(MetaObjectsSkinSelector)
};

}  // namespace game

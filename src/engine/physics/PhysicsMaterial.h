#pragma once

#include "engine/assets/Asset.h"
#include "engine/data/FieldMacros.h"

namespace engine {

/// Friction and bounce of a surface. With all three at 0 it also lets sight pass, as for glass doors.
class PhysicsMaterial final : public AssetObject {
public:
    float DynamicFriction = 0.6f;
    float StaticFriction = 0.6f;
    float Bounciness = 0;

    FIELDS(PhysicsMaterial, DynamicFriction, StaticFriction, Bounciness)
};

}  // namespace engine

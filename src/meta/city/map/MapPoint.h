#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/maths/Quaternion.h"
#include "engine/scene/Component.h"
#include "engine/scene/Transform.h"

#include <vector>

namespace city {

/// Marks a position and a facing on the city map.
class MapPoint final : public engine::Component {
public:
    engine::Vector3 Position() const { return GetTransform().Position(); }
    engine::Quaternion Rotation() const { return GetTransform().LocalRotation(); }
    engine::Vector3 Direction() const { return GetTransform().Forward(); }
    bool IsActive() const { return Owner().IsActiveInHierarchy(); }
};

class MapPoints final : public engine::Component {
public:
    /// In pairs: the start of a passer-by's path, then its end.
    const std::vector<engine::Ref<MapPoint>>& Passers() const { return _passers; }

private:
    std::vector<engine::Ref<MapPoint>> _passers;

    FIELDS(MapPoints, _passers)
};

}  // namespace city

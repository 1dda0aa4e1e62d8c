#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Transform.h"

namespace home {

/// A place on the home map where a character can stand, and the direction that the character faces there.
class MapPoint : public engine::Component {
public:
    engine::Vector3 Position() const { return GetTransform().Position(); }
    /// The local rotation: the parents of map points must not be rotated.
    engine::Quaternion Rotation() const { return GetTransform().LocalRotation(); }
    engine::Vector3 Direction() const { return GetTransform().Forward(); }
    bool AllowPlayerIdle() const { return _allowPlayerIdle; }

private:
    bool _allowPlayerIdle = false;  ///< characters may stroll here between story scenes

    FIELDS(MapPoint, _allowPlayerIdle)
};

}  // namespace home

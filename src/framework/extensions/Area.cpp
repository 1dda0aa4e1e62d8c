/*
 * Draws random points in a box around the position read in Awake.
 */
#include "framework/extensions/Area.h"

#include "engine/data/Types.h"
#include "engine/scene/Transform.h"
#include "framework/extensions/Chance.h"

namespace framework {

REGISTER_TYPE(Area)

void Area::Awake() { _origin = GetTransform().Position(); }

// Centre 1 and size 4 give coordinates from -1 to 3.
engine::Vector3 Area::GetLocalPosition() const { return RandomVector3(_center - _size / 2, _center + _size / 2); }

}  // namespace framework

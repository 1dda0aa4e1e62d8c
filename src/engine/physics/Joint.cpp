/*
 * Measures the rest rotation that a joint's limits refer to, and caches it.
 */
#include "engine/physics/Joint.h"

#include "engine/data/Types.h"
#include "engine/scene/Transform.h"
#include "engine/scene/WorkingList.h"

namespace engine {

const Quaternion& Joint::Rest() {
    // The flag forces a first measurement even without `Other`, when the empty `_restOf` would
    // already match.
    if (std::exchange(_isMeasured, true) && _restOf == Other) return _rest;
    _restOf = Other;
    const Quaternion own = GetTransform().Rotation();
    return _rest = Other ? Other->GetTransform().Rotation().Inverse() * own : own;
}

void Joint::OnPresenceChanged() { WorkingList<Joint>::Note(*this); }

REGISTER_TYPE(Joint)

}  // namespace engine

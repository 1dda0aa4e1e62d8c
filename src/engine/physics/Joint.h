#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/data/TypeList.h"
#include "engine/maths/Quaternion.h"
#include "engine/physics/RigidBody.h"

namespace engine {

/// A swing-twist joint between its object's body and another, like a shoulder. The limits are relative to the pose when
/// the joint wakes or gets another body.
class Joint final : public Component {
public:
    using Companions = TypeList<RigidBody>;

    Ref<RigidBody> Other;  ///< none: fixed to the world
    // The pivot, in the local space of each of the two objects.
    Vector3 Anchor;
    Vector3 OtherAnchor;
    Vector3 Axis = Vector3::Up;  ///< along the limb
    float SwingLimit = 40;       ///< degrees away from the axis
    float TwistLimit = 20;       ///< and about it

protected:
    void Awake() override { Rest(); }
    void OnPresenceChanged() override;

private:
    friend class DynamicsWorld;
    /// The rest rotation of this object relative to the other.
    const Quaternion& Rest();

    Quaternion _rest;
    Ref<RigidBody> _restOf;
    bool _isMeasured = false;

    FIELDS(Joint, Other, Anchor, OtherAnchor, Axis, SwingLimit, TwistLimit)
};

}  // namespace engine

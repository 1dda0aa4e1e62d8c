#pragma once

#include "engine/core/Quaternion.h"
#include "engine/data/FieldMacros.h"
#include "engine/data/TypeList.h"
#include "engine/physics/RigidBody.h"

namespace engine {

/// Ties the body beside it to another, as an arm hangs on its shoulder. How far the two may turn is measured from how
/// they stand when the joint wakes, or is given another body.
class Joint final : public Component {
public:
    using Companions = TypeList<RigidBody>;

    Ref<RigidBody> Other;  ///< none: it hangs where it is
    // The common point, seen from each of the two objects.
    Vector3 Anchor;
    Vector3 OtherAnchor;
    Vector3 Axis = Vector3::Up;  ///< along the limb
    float SwingLimit = 40;       ///< degrees away from the axis
    float TwistLimit = 20;       ///< and about it

protected:
    void Awake() override { Rest(); }
    void OnPresenceChanged() override;

private:
    friend class FallingBodies;
    /// How this object stands when nothing pulls at it, seen from the other.
    const Quaternion& Rest();

    Quaternion _rest;
    Ref<RigidBody> _restOf;
    bool _isMeasured = false;

    FIELDS(Joint, Other, Anchor, OtherAnchor, Axis, SwingLimit, TwistLimit)
};

}  // namespace engine

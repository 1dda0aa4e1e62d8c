#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/maths/Quaternion.h"
#include "engine/scene/Component.h"

namespace framework {

/// Keeps its direct children's world transforms fixed while its own object moves, rotates or scales.
class ChildrenTransformFreezer final : public engine::Component {  ///< unused
protected:
    void Awake() override { Remember(); }
    /// Runs late, so that it sees every movement of the frame.
    void LateUpdate() override;

private:
    void Remember();
    void KeepChildren() const;
    void KeepColliders() const;

    bool _affectDisabled = false;         ///< inactive children stay, too
    bool _keepColliders = false;          ///< the object's own colliders and obstacles don't move along
    bool _rotateButKeepGeometry = false;  ///< the children turn with the object, about where it stood

    engine::Vector3 _position, _scale;
    engine::Quaternion _rotation;

    FIELDS(ChildrenTransformFreezer, _affectDisabled, _keepColliders, _rotateButKeepGeometry)
};

}  // namespace framework

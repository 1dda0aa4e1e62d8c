#pragma once

#include "engine/core/Quaternion.h"
#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"

namespace framework {

/// Lets its object move, turn and grow without its direct children: they stay in the world as they are.
class ChildrenTransformFreezer final : public engine::Component {
protected:
    void Awake() override { Remember(); }
    /// After everything that moves the object.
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

/*
 * Compares the object's transform with the remembered one in each LateUpdate and, after a change,
 * rewrites the children's transforms to undo its effect on them. The old values are needed for
 * that, so Remember runs last.
 */
#include "framework/extensions/ChildrenTransformFreezer.h"

#include "engine/data/Types.h"
#include "engine/navigation/NavSurface.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Transform.h"

namespace framework {

using engine::Vector3;

REGISTER_TYPE(ChildrenTransformFreezer)

void ChildrenTransformFreezer::Remember() {
    _position = GetTransform().Position();
    _rotation = GetTransform().Rotation();
    _scale = GetTransform().Scale();
}

static bool IsFlat(const Vector3& scale) { return scale.x == 0 || scale.y == 0 || scale.z == 0; }

void ChildrenTransformFreezer::LateUpdate() {
    const engine::Transform& own = GetTransform();
    if (own.Position() == _position && own.Rotation() == _rotation && own.Scale() == _scale) return;
    // A zero scale can't be compensated; the children are restored once the object has a size again.
    if (IsFlat(own.Scale())) return;
    // Only Awake can have remembered a flat scale. Compensating from it would multiply the
    // children's local scales by 0, and their size would be lost.
    if (!IsFlat(_scale)) {
        KeepChildren();
        if (_keepColliders) KeepColliders();
    }
    Remember();
}

void ChildrenTransformFreezer::KeepChildren() const {
    const engine::Transform& own = GetTransform();
    const engine::Quaternion rotation = _rotateButKeepGeometry ? own.Rotation() : _rotation;
    for (engine::Transform* child : own.Children()) {
        if (!child->Owner().IsActive() && !_affectDisabled) continue;
        // Local positions still refer to the old transform: with the object formerly at x = 5,
        // unrotated and with scale 2, a child at local x = 3 belongs at 5 + 2 * 3 = 11.
        const Vector3 position = _position + rotation * (_scale * child->LocalPosition());
        // If the object grows from scale 2 to 4, a local scale of 1 becomes 1 * 2 / 4 = 0.5.
        child->SetLocalScale(child->LocalScale() * _scale / own.Scale());
        child->SetPositionAndRotation(position, rotation * child->LocalRotation());
    }
}

void ChildrenTransformFreezer::KeepColliders() const {
    // Collider centres are in local space, so the movement is converted before it is subtracted.
    // Rotation and scaling are not compensated here.
    const Vector3 shift = GetTransform().VectorToLocal(GetTransform().Position() - _position);
    for (auto* box : Owner().GetAll<engine::BoxCollider>()) box->SetCenter(box->Center() - shift);
    for (auto* sphere : Owner().GetAll<engine::SphereCollider>()) sphere->SetCenter(sphere->Center() - shift);
    for (auto* capsule : Owner().GetAll<engine::CapsuleCollider>()) capsule->SetCenter(capsule->Center() - shift);
    for (auto* obstacle : Owner().GetAll<engine::NavObstacle>()) obstacle->Center -= shift;
}

}  // namespace framework

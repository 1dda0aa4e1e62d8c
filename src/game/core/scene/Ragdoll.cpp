/*
 * Switches a group of rigid bodies between kinematic and simulated. Awake collects the bodies that
 * SetActive and SetVelocity loop over, whereas the state, the speed and the torque go through the
 * hips alone. The hips therefore have to be one of the collected bodies for IsActive to follow
 * SetActive.
 */
#include "game/core/scene/Ragdoll.h"

#include "engine/data/Types.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/tasks/Routine.h"
#include "framework/extensions/Chance.h"

namespace game {

void Ragdoll::Awake() {
    for (engine::RigidBody* body : Owner().AllBelow<engine::RigidBody>()) _rigidbodies.emplace_back(body);
    for (engine::Collider* collider : Owner().AllBelow<engine::Collider>()) collider->Material = _physicMaterial;
    if (_disableAtCreation) SetActive(false, 0);
}

void Ragdoll::Start() { _baseLayer = Owner().Layer(); }

bool Ragdoll::IsActive() const { return !_hips->IsKinematic; }

void Ragdoll::SetActive(bool isActive, float collisionsDelay) {
    for (const auto& body : _rigidbodies)
        if (body) body->IsKinematic = !isActive;
    if (isActive)
        engine::Delayed(this, collisionsDelay, [this] { Activate(); });
    else
        Deactivate();
}

void Ragdoll::Activate() { Owner().SetLayerBelow(_baseLayer); }

engine::Vector3 Ragdoll::Velocity() const { return _hips->Velocity(); }

void Ragdoll::SetVelocity(const engine::Vector3& velocity) {
    // A speed of 5 gives a bound of 0.5 on each axis. A zero velocity gives a zero bound, so
    // stopping the limbs adds no spread.
    const engine::Vector3 most = engine::Vector3::One * (0.1f * velocity.Length());
    for (const auto& body : _rigidbodies)
        if (body) body->SetVelocity(velocity + framework::RandomVector3(engine::Vector3::Zero, most));
}

void Ragdoll::AddTorque(const engine::Vector3& impulse) { _hips->PushTorque(impulse); }

REGISTER_TYPE(Ragdoll)

}  // namespace game

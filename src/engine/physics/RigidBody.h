#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/maths/Vector.h"
#include "engine/scene/Component.h"

namespace engine {

/// Simulates its object as one body with all colliders on and below it. Code may still move the object; the body
/// continues from there with its current velocity.
class RigidBody final : public Component {
public:
    static constexpr bool OnePerObject = true;

    float Mass = 1;
    float LinearDrag = 0;  ///< the fraction of its velocity lost per second; the next field is the same for rotation
    float AngularDrag = 0.05f;
    bool UseGravity = true;
    /// Moved only by code, while other bodies still collide with it.
    bool IsKinematic = false;

    Vector3 Velocity() const { return _velocity; }
    Vector3 AngularVelocity() const { return _angularVelocity; }  ///< degrees per second, about each axis
    void SetVelocity(const Vector3& velocity);
    void SetAngularVelocity(const Vector3& degreesPerSecond);

    /// An acceleration that lasts for one step of 0.02 seconds.
    void Push(const Vector3& acceleration);
    /// An angular impulse; the resulting spin depends on the body's inertia.
    void PushTorque(const Vector3& impulse);

    /// A body that has come to rest sleeps until it is touched, moved, or loses what it stands on.
    bool IsAsleep() const { return _isAsleep; }
    void WakeUp() { _isAsleep = false; }

    /// Moves all bodies by one frame; a part of the physics step.
    static void StepAll(float seconds);

protected:
    void OnPresenceChanged() override;

private:
    friend class DynamicsWorld;
    Vector3 _velocity, _angularVelocity;
    Vector3 _torque;  ///< applied in the next fixed step
    bool _isAsleep = false;

    FIELDS(RigidBody, Mass, LinearDrag, AngularDrag, UseGravity, IsKinematic)
};

}  // namespace engine

#pragma once

#include "engine/core/Vector.h"
#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"

namespace engine {

/// Lets its object fall, slide and come to rest, as one piece with all colliders on and below it. The object can still
/// be moved by code: the body goes on from there with the speed that it has.
class RigidBody final : public Component {
public:
    static constexpr bool OnePerObject = true;

    float Mass = 1;
    float LinearDrag = 0;  ///< the part of its speed that it loses in a second; so the next one for its turning
    float AngularDrag = 0.05f;
    bool UseGravity = true;
    /// Not moved by anything but code: it stands where its object stands, and others bump into it.
    bool IsKinematic = false;

    Vector3 Velocity() const { return _velocity; }
    Vector3 AngularVelocity() const { return _angularVelocity; }  ///< degrees per second, about each axis
    void SetVelocity(const Vector3& velocity);
    void SetAngularVelocity(const Vector3& degreesPerSecond);

    /// An acceleration that lasts for one step of 0.02 seconds.
    void Push(const Vector3& acceleration);
    /// Sets it spinning: an impulse about each axis, against which its mass and form hold.
    void PushTorque(const Vector3& impulse);

    /// A body that has come to rest sleeps until it is touched, moved, or loses what it stands on.
    bool IsAsleep() const { return _isAsleep; }
    void Sleep();
    void WakeUp() { _isAsleep = false; }

    /// Moves all bodies by one frame; a part of the physics step.
    static void StepAll(float seconds);

protected:
    void OnPresenceChanged() override;

private:
    friend class FallingBodies;
    Vector3 _velocity, _angularVelocity;
    Vector3 _torque;  ///< waits for the next step
    bool _isAsleep = false;

    FIELDS(RigidBody, Mass, LinearDrag, AngularDrag, UseGravity, IsKinematic)
};

}  // namespace engine

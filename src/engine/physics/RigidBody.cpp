/*
 * Passes all bodies that aren't kinematic to one shared `DynamicsWorld`, which is created when
 * first needed. The setters just store motion and wake the body; the world is advanced in
 * `StepAll`.
 */
#include "engine/physics/RigidBody.h"

#include "engine/core/StaticState.h"
#include "engine/data/Types.h"
#include "engine/physics/DynamicsWorld.h"
#include "engine/scene/WorkingList.h"

#include <algorithm>
#include <memory>

namespace engine {

static StaticState<std::shared_ptr<DynamicsWorld>> fallingBodies;

void RigidBody::StepAll(float seconds) {
    std::vector<RigidBody*> bodies = WorkingList<RigidBody>::All();
    std::erase_if(bodies, [](const RigidBody* body) { return body->IsKinematic; });
    // Without a body to move, the world is dropped, and a later body starts a new one.
    if (bodies.empty()) return fallingBodies->reset();
    if (!*fallingBodies) *fallingBodies = std::make_shared<DynamicsWorld>();
    (*fallingBodies)->Advance(bodies, seconds);
}

void RigidBody::OnPresenceChanged() { WorkingList<RigidBody>::Note(*this); }

void RigidBody::SetVelocity(const Vector3& velocity) {
    _velocity = velocity;
    WakeUp();
}
void RigidBody::SetAngularVelocity(const Vector3& degreesPerSecond) {
    _angularVelocity = degreesPerSecond;
    WakeUp();
}
// Counts for one step: an acceleration of 10 adds 10 * 0.02 = 0.2 to the velocity.
void RigidBody::Push(const Vector3& acceleration) { SetVelocity(_velocity + acceleration * DynamicsWorld::StepTime); }
void RigidBody::PushTorque(const Vector3& impulse) {
    _torque += impulse;
    WakeUp();
}

REGISTER_TYPE(RigidBody)

}  // namespace engine

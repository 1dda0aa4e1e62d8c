/*
 * Switches an item between resting and falling through the kinematic flag of its rigid body. Init
 * leaves physics off until EnablePhysics is called. A drag stores the current state and turns
 * physics off, and a failed snap brings that state back. While physics is on, Update asks for a
 * save as the item moves.
 */
#include "game/level/items/stuff/PhysicsStuff.h"

#include "engine/assets/Resources.h"
#include "engine/data/Types.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/Transform.h"
#include "game/level/items/stuff/Stuff.h"

namespace game {

using engine::Vector3;

void PhysicsStuff::Init(Stuff& baseStuff) {
    AbstractStuffExtension::Init(baseStuff);
    // Stuff::Init has turned the item to its default rotation by now, so the pose from the level
    // is restored.
    baseStuff.RestoreStartLevelPosition();
    baseStuff.RestoreStartLevelRotation();
    // Removing first keeps a single subscription if Init runs again.
    baseStuff.DragStarted.Remove(this, &PhysicsStuff::OnDragStarted);
    baseStuff.DragStarted.Add(this, &PhysicsStuff::OnDragStarted);
    baseStuff.FailedToSnap.Remove(this, &PhysicsStuff::OnFailedToSnap);
    baseStuff.FailedToSnap.Add(this, &PhysicsStuff::OnFailedToSnap);

    _body = &Owner().GetOrAdd<engine::RigidBody>();
    _body->LinearDrag = 1;
    _body->AngularDrag = 1;
    _body->Mass = 8;
    if (auto* collider = Get<engine::Collider>())
        collider->Material = engine::Resources::Load<engine::PhysicsMaterial>("PhysicsStuffMaterial");
    EnablePhysics(false);
}

bool PhysicsStuff::PhysicsIsEnabled() const { return _body && !_body->IsKinematic; }

void PhysicsStuff::EnablePhysics(bool enable) {
    if (!_body) return;
    _body->IsKinematic = !enable;
    if (!enable) return;
    _lastSavedPosition = GetTransform().LocalPosition();
    _body->SetVelocity({});
    _body->SetAngularVelocity({});
    // Items loaded from the save are at rest already.
    if (!Stuff::LoadingFromSaveIsInProgress()) _body->Push(Vector3::Down * 150);
}

void PhysicsStuff::OnDragStarted(Stuff&) {
    _wasEnabledBeforeDrag = PhysicsIsEnabled();
    EnablePhysics(false);
}

void PhysicsStuff::Update() {
    constexpr float belowEverything = -1;
    constexpr float worthSaving = 0.25f;
    const engine::Transform& place = GetTransform();
    if (place.Position().y < belowEverything && !BaseStuff().IsDragged()) {
        EnablePhysics(false);
        BaseStuff().InvokeLostEvent();
    }
    // The distance is taken from the last saved place, so small steps add up: 0.2 asks for
    // nothing, 0.3 does.
    if (PhysicsIsEnabled() && Distance(place.LocalPosition(), _lastSavedPosition) > worthSaving) {
        BaseStuff().InvokeShouldSave();
        _lastSavedPosition = place.LocalPosition();
    }
}

REGISTER_TYPE(PhysicsStuff)

}  // namespace game

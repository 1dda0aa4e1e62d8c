/*
 * Walks a character along the navigation mesh in a coroutine that turns it, carries it over links
 * and frees it when it is stuck. MoveTo starts the walk as a routine of its own, while
 * MoveToRoutine runs it inside the caller's; both stop the previous walk first. FinalizeMovement
 * ends a walk and raises _walk, and a coroutine checks the number it captured to learn that it has
 * been stopped. Awake must come before a walk, because it finds the character and the agent.
 */
#include "meta/city/characters/NavMeshCharacterAgent.h"

#include "engine/data/Types.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/Transform.h"
#include "engine/time/Time.h"

#include <algorithm>
#include <utility>

namespace city {

using engine::Quaternion;
using engine::Routine;
using engine::Vector3;

// A character that covers less than this distance in this many seconds is stuck.
constexpr float stuckDistance = 0.1f;
// Together the two limits make a walk slower than about 0.33 units per second count as stuck. At a
// speed of 2.2 a free walker covers 0.66 units between checks.
constexpr float stuckTime = 0.3f;

void NavMeshCharacterAgent::Awake() {
    _character = Get<INavMeshCharacter>();
    if (!_agent) _agent = Get<engine::NavAgent>();
    if (!_agentObstacle) _agentObstacle = Get<engine::NavObstacle>();
    // High enough to reach a speed of 2.2 in about 0.02 seconds, so walks start practically at
    // full speed.
    _agent->Acceleration = 100;
    _agent->StoppingDistance = 0.1f;
    _agent->Speed = _character->AgentSpeed();
    _agent->Radius = _character->AgentRadius();
    _agent->Height = _character->AgentHeight();
    _agent->Warp(GetTransform().Position());
}

void NavMeshCharacterAgent::SetObstacleAvoidanceType(engine::Avoidance type) {
    // Kept as well as applied, because MoveRoutine sets it again at the start of each walk, also
    // after a stuck walk has turned avoidance off.
    _obstacleAvoidanceType = type;
    if (_agent) _agent->Avoidance = type;
}

void NavMeshCharacterAgent::MoveTo(PathGenerator pathGenerator, Vector3 point, float speed) {
    StopMoving();
    _movingRoutine = StartRoutine(this, MoveRoutine(std::move(pathGenerator), point, speed));
}

Routine NavMeshCharacterAgent::MoveToRoutine(PathGenerator pathGenerator, Vector3 point, float speed) {
    if (!_character) co_return;
    StopMoving();
    co_yield MoveRoutine(std::move(pathGenerator), point, speed);
}

void NavMeshCharacterAgent::StopMoving() {
    // This stops a walk begun by MoveTo. One that runs inside a caller's routine isn't held here,
    // and ends when it sees that FinalizeMovement has raised _walk.
    StopRoutine(_movingRoutine);
    if (_character) FinalizeMovement();
}

void NavMeshCharacterAgent::Warp(const Vector3& point) {
    StopMoving();
    if (_agent)
        _agent->Warp(point);
    else
        GetTransform().SetPosition(point);  // not awake yet; Awake puts the agent there
}

void NavMeshCharacterAgent::StepMove(const Vector3& offset) {
    // Drops the path, so that the agent doesn't steer against the manual step. A walk still
    // running finds no path in its loop and finalizes itself.
    _agent->ClearPath();
    // A zero offset has no direction to look in, so the character keeps its facing.
    if (offset != Vector3::Zero) GetTransform().SetRotation(Quaternion::LookRotation(offset));
    _agent->Move(offset);
}

Routine NavMeshCharacterAgent::MoveRoutine(PathGenerator pathGenerator, Vector3 point, float speed) {
    const int walk = _walk;
    if (_agentObstacle) _agentObstacle->SetEnabled(false);
    _agent->SetEnabled(true);
    // Links and rotation are taken from the agent, because CrossNavMeshLink and TurnTowards handle
    // them here.
    _agent->CrossesLinks = false;
    _agent->UpdatesPosition = true;
    _agent->UpdatesRotation = false;
    _agent->Avoidance = _obstacleAvoidanceType;
    _agent->Speed = speed > 0 ? speed : _character->AgentSpeed();

    if (pathGenerator->GeneratePath(*_agent, point)) {
        // The walking animation starts only once a path has been generated. FinalizeMovement below
        // still runs otherwise, and puts the obstacle back.
        RunMovement();
        _agent->SetDestination(point);
    }

    Vector3 previous = GetTransform().Position(), lastChecked = previous;
    float sinceCheck = 0;
    bool wasStuck = false;
    while (_agent->HasPath()) {
        const Vector3 position = GetTransform().Position();
        // Skipped while the character stands still, when there is no direction to turn to.
        if (position != previous) TurnTowards(position - std::exchange(previous, position));

        sinceCheck += engine::Time::Delta();
        if (sinceCheck >= stuckTime) {
            sinceCheck = 0;
            if (Distance(std::exchange(lastChecked, position), position) < stuckDistance) {
                // The first stuck check turns avoidance off, so that other agents can't hold the
                // character up. The flag then stays set for the rest of the walk, and the next
                // stuck check, even a later one, puts the character at the target.
                if (std::exchange(wasStuck, true)) {
                    _agent->Warp(point);
                    break;
                }
                _agent->Avoidance = engine::Avoidance::None;
            }
        }

        if (_agent->IsOnLink()) co_yield CrossNavMeshLink(walk);
        co_yield engine::NextFrame{};
        // Leaves without FinalizeMovement, since whoever stopped this walk has already run it. A
        // second run would cut off a walk that has started since.
        if (!IsCurrent(walk)) co_return;
    }
    FinalizeMovement();
}

Routine NavMeshCharacterAgent::CrossNavMeshLink(int walk) {
    const Vector3 start = GetTransform().Position(), end = _agent->LinkEnd();
    // Crosses at walking speed: a link of 4.4 units at speed 2.2 takes 2 seconds. The min below
    // keeps the last frame from overshooting the end.
    const float duration = Distance(start, end) / _agent->Speed;
    for (float time = 0; time < duration;) {
        time += engine::Time::Delta();
        GetTransform().SetPosition(Lerp(start, end, std::min(time / duration, 1.0f)));
        TurnTowards(end - start);
        co_yield engine::NextFrame{};
        // The link is left uncompleted here, and MoveRoutine then makes the same check and ends
        // too.
        if (!IsCurrent(walk)) co_return;
    }
    _agent->CompleteLink();
}

void NavMeshCharacterAgent::RunMovement() {
    // Remembers the body's former flag for FinalizeMovement. With no body, or with the option off,
    // the value stays empty and the body is left alone.
    if (engine::RigidBody* body = _character->Rigidbody(); body && EnableKinematicWhenMove)
        _isKinematicRigidbody = std::exchange(body->IsKinematic, true);
    _direction = GetTransform().Forward();
    // Must precede Walk, which starts the clip at a playback speed worked out from WalkSpeed.
    _character->WalkSpeed = _agent->Speed;
    _character->Walk();
}

void NavMeshCharacterAgent::FinalizeMovement() {
    // Invalidates the number held by a running coroutine, so that it quits at its next check.
    ++_walk;
    _character->WalkSpeed = 0;
    // Returning to the idle state also lets the next Walk count as a change, so its clip starts
    // with the new speed.
    _character->Stay();
    _agent->ClearPath();
    if (engine::RigidBody* body = _character->Rigidbody(); body && _isKinematicRigidbody)
        body->IsKinematic = *_isKinematicRigidbody;
    _isKinematicRigidbody.reset();
    _movingRoutine = {};
    if (_agentObstacle) _agentObstacle->SetEnabled(true);
}

void NavMeshCharacterAgent::TurnTowards(Vector3 direction) {
    // Flattened, so that slopes and stairs don't tilt the character.
    direction.y = 0;
    // Moves part of the way each frame: a frame of 0.02 seconds with a RotationSpeed of 10 would
    // cover 0.2 of the difference. The cap at 1 stops a long frame from turning past the target.
    _direction = Lerp(_direction, direction.Normalized(), std::min(engine::Time::Delta() * RotationSpeed, 1.0f));
    if (_direction != Vector3::Zero) GetTransform().SetRotation(Quaternion::LookRotation(_direction));
}

REGISTER_TYPE(NavMeshCharacterAgent)

}  // namespace city

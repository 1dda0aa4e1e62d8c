#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/data/TypeList.h"
#include "engine/navigation/NavAgent.h"
#include "engine/navigation/NavSurface.h"
#include "engine/tasks/Routine.h"
#include "meta/city/characters/INavMeshCharacter.h"
#include "meta/city/characters/PathGenerator.h"

#include <memory>
#include <optional>

namespace city {

/// Walks the `INavMeshCharacter` on its object: turns it smoothly, switches its animation and crosses links. Every walk
/// ends with `Stay`: on arrival, without a path, on `StopMoving`, or with a warp to the target when it is stuck twice.
class NavMeshCharacterAgent final : public engine::Component {
public:
    using Companions = engine::TypeList<engine::NavAgent>;
    using PathGenerator = std::shared_ptr<IPathGenerator>;
    /// The part of the remaining turn that is made per second.
    static constexpr float RotationSpeed = 8;

    bool EnableKinematicWhenMove = false;
    engine::Avoidance ObstacleAvoidanceType() const { return _obstacleAvoidanceType; }  ///< unused
    void SetObstacleAvoidanceType(engine::Avoidance type);

    // A speed of 0 or less means the character's own. Each of these ends the running walk.

    void MoveTo(PathGenerator pathGenerator, engine::Vector3 point, float speed);
    /// The walk as a routine, for the caller to run and wait for.
    engine::Routine MoveToRoutine(PathGenerator pathGenerator, engine::Vector3 point, float speed);
    void StopMoving();
    void Warp(const engine::Vector3& point);

    /// Drops the path, faces along `offset` and moves by it.
    void StepMove(const engine::Vector3& offset);  ///< unused
    /// Whether a walk started by `MoveTo` is running.
    bool IsAIMoving() const { return _movingRoutine.IsRunning(); }  ///< unused

protected:
    void Awake() override;

private:
    engine::Routine MoveRoutine(PathGenerator pathGenerator, engine::Vector3 point, float speed);
    engine::Routine CrossNavMeshLink(int walk);
    bool IsCurrent(int walk) const { return walk == _walk && _agent; }
    void RunMovement();
    void FinalizeMovement();
    void TurnTowards(engine::Vector3 direction);

    engine::Ref<engine::NavAgent> _agent;
    engine::Ref<engine::NavObstacle> _agentObstacle;  ///< carves the mesh for others while the character stands
    engine::Ref<INavMeshCharacter> _character;
    engine::Avoidance _obstacleAvoidanceType = engine::Avoidance::None;
    engine::RoutineHandle _movingRoutine;
    int _walk = 0;  ///< counts ended walks, so that a routine run by a caller notices when its walk was stopped
    engine::Vector3 _direction;
    std::optional<bool> _isKinematicRigidbody;  ///< the body's own flag while a walk overrides it

    FIELDS(NavMeshCharacterAgent, _agent, _agentObstacle)
};

}  // namespace city

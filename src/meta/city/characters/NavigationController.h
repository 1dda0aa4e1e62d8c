#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "engine/tasks/Routine.h"
#include "meta/city/characters/NavMeshCharacterAgent.h"

#include <memory>

namespace city {

/// Starts and stops all walks in its scene. A character gets its `NavMeshCharacterAgent` on first use and keeps it.
class NavigationController final : public engine::Component {
public:
    NavMeshCharacterAgent* GetAgent(engine::SceneObject& object, bool createIfNotExists);
    NavMeshCharacterAgent* GetAgent(INavMeshCharacter& character, bool createIfNotExists);
    /// Hands this scene's settings to the agent.
    void SetupAgent(NavMeshCharacterAgent& agent) const;

    // A speed of 0 or less means the character's own.

    void MoveCharacterTo(INavMeshCharacter& character, const engine::Vector3& point, float speed = 0);
    /// The walk as a routine, for the caller to run and wait for.
    engine::Routine MoveCharacterToRoutine(INavMeshCharacter& character, const engine::Vector3& point, float speed = 0);
    /// Does nothing to a character that never walked.
    void StopCharacterMovement(INavMeshCharacter& character);

    /// Tells a path generator that remembers obstacles to forget them.
    void ResetObstacles();  ///< unused

private:
    NavMeshCharacterAgent& PrepareAgent(INavMeshCharacter& character);

    bool _enableKinematicWhenMove = false;
    engine::Avoidance _obstacleAvoidanceType = engine::Avoidance::High;
    std::shared_ptr<IPathGenerator> _pathGenerator = std::make_shared<SimplePathGenerator>();

    FIELDS(NavigationController, _enableKinematicWhenMove, _obstacleAvoidanceType)
};

}  // namespace city

/*
 * Passes walk requests on to the agent component of a character. Both ways of moving fetch or add
 * the agent, copy this scene's settings onto it and hand over the shared path generator, whereas
 * stopping only looks for an agent and adds none. The agent is remembered in the character, so
 * later calls skip the component search.
 */
#include "meta/city/characters/NavigationController.h"

#include "engine/data/Types.h"

namespace city {

NavMeshCharacterAgent* NavigationController::GetAgent(engine::SceneObject& object, bool createIfNotExists) {
    auto* agent = object.Get<NavMeshCharacterAgent>();
    if (agent || !createIfNotExists) return agent;
    // The character's own obstacle would push the new agent off its spot.
    if (auto* obstacle = object.Get<engine::NavObstacle>()) obstacle->SetEnabled(false);
    return &object.Add<NavMeshCharacterAgent>();
}

NavMeshCharacterAgent* NavigationController::GetAgent(INavMeshCharacter& character, bool createIfNotExists) {
    // A null result is stored too, so the search is repeated on the next call until an agent
    // exists.
    if (!character.CharacterAgent) character.CharacterAgent = GetAgent(character.CharacterObject(), createIfNotExists);
    return character.CharacterAgent.Get();
}

void NavigationController::SetupAgent(NavMeshCharacterAgent& agent) const {
    agent.EnableKinematicWhenMove = _enableKinematicWhenMove;
    agent.SetObstacleAvoidanceType(_obstacleAvoidanceType);
}

NavMeshCharacterAgent& NavigationController::PrepareAgent(INavMeshCharacter& character) {
    NavMeshCharacterAgent& agent = *GetAgent(character, true);
    // Repeated before every walk, so an agent last used by another controller takes on the
    // settings of this one.
    SetupAgent(agent);
    return agent;
}

void NavigationController::MoveCharacterTo(INavMeshCharacter& character, const engine::Vector3& point, float speed) {
    PrepareAgent(character).MoveTo(_pathGenerator, point, speed);
}

engine::Routine NavigationController::MoveCharacterToRoutine(INavMeshCharacter& character, const engine::Vector3& point,
                                                             float speed) {
    // The agent is prepared during this call, before the caller runs the returned routine.
    return PrepareAgent(character).MoveToRoutine(_pathGenerator, point, speed);
}

void NavigationController::StopCharacterMovement(INavMeshCharacter& character) {
    if (NavMeshCharacterAgent* agent = GetAgent(character, false)) agent->StopMoving();
}

void NavigationController::ResetObstacles() {
    // `SimplePathGenerator` remembers no obstacles, so with it the cast gives null and nothing
    // happens.
    if (auto* cache = dynamic_cast<IPathObstaclesCache*>(_pathGenerator.get())) cache->ResetObstacles();
}

REGISTER_TYPE(NavigationController)

}  // namespace city

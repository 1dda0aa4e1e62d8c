/*
 * Gives each box collider in the list a navigation obstacle of the same centre and size when the
 * object starts.
 */
#include "meta/city/characters/NavMeshObstacleCreator.h"

#include "engine/data/Types.h"

namespace city {

void NavMeshObstacleCreator::Start() {
    if (_colliders.empty())
        for (auto* collider : Owner().GetAll<engine::BoxCollider>()) _colliders.emplace_back(collider);
    for (const auto& collider : _colliders) {
        if (!collider) continue;
        // Several colliders may share one object, so each obstacle then gets a child object of its
        // own. Null entries count as well: a list of one collider and one null still makes a
        // child.
        engine::SceneObject& object =
            _colliders.size() == 1 ? collider->Owner() : engine::SceneObject::New("Obstacle", collider->Owner());
        SetupObstacle(object.Add<engine::NavObstacle>(), *collider);
    }
}

void NavMeshObstacleCreator::SetupObstacle(engine::NavObstacle& obstacle, const engine::BoxCollider& collider) {
    obstacle.Carves = true;
    obstacle.Center = collider.Center();
    obstacle.Size = collider.Size();
}

REGISTER_TYPE(NavMeshObstacleCreator)
REGISTER_TYPE(NavMeshArea)

}  // namespace city

/*
 * Finds the object under a screen point with a ray of unlimited length from the camera,
 * considering only layers that are both chosen here and drawn by that camera.
 */
#include "engine/input/WorldRaycaster.h"

#include "engine/data/Types.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"

namespace engine {

SceneObject* WorldRaycaster::HitAt(Vector2 screenPoint) const {
    const Camera& camera = ViewedBy();
    const Physics::Hit hit =
        Physics::Raycast(camera.ScreenRay(screenPoint), Physics::Unlimited, Layers & camera.CullingMask);
    return hit ? &hit.Collider->Owner() : nullptr;
}

REGISTER_TYPE(WorldRaycaster)

}  // namespace engine

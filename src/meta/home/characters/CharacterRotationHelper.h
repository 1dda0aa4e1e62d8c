#pragma once

#include "engine/core/Object.h"
#include "engine/maths/Quaternion.h"
#include "engine/maths/Vector.h"
#include "engine/tasks/Routine.h"

namespace engine {
class Component;
class Transform;
}  // namespace engine

namespace home {

class MapPoint;

/// Turns characters, at once or smoothly. All rotations are local; a direction is looked along with world up.
namespace CharacterRotationHelper {

void SetCharacterRotation(const engine::Component& character, const engine::Vector3& direction);
void SetCharacterRotation(const engine::Component& character, const engine::Quaternion& rotation);

/// `speed` is in degrees per second. Ends early when the transform is destroyed.
engine::Routine RotateObjectRoutine(engine::Ref<engine::Transform> transform, engine::Quaternion rotation, float speed);
engine::Routine RotateObjectRoutine(engine::Transform& transform, const engine::Vector3& direction, float speed);

// At 300 degrees per second.
engine::Routine RotateCharacterRoutine(const engine::Component& character, const engine::Quaternion& rotation);
engine::Routine RotateCharacterRoutine(const engine::Component& character, const engine::Vector3& direction);
engine::Routine RotateCharacterRoutine(const engine::Component& character, const MapPoint& point);

}  // namespace CharacterRotationHelper
}  // namespace home

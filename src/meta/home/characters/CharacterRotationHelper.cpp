/*
 * Turns a character or any other transform towards a rotation, a direction or a map point. The
 * overloads convert their target to a quaternion, and the smooth ones all end in the one coroutine
 * that interpolates frame by frame.
 */
#include "meta/home/characters/CharacterRotationHelper.h"

#include "engine/scene/Transform.h"
#include "engine/time/Time.h"
#include "meta/home/map/points/MapPoint.h"

namespace home::CharacterRotationHelper {

using engine::Component;
using engine::Quaternion;
using engine::Routine;
using engine::Vector3;

constexpr float CharacterTurnSpeed = 300;

void SetCharacterRotation(const Component& character, const Vector3& direction) {
    SetCharacterRotation(character, Quaternion::LookRotation(direction));
}

void SetCharacterRotation(const Component& character, const Quaternion& rotation) {
    character.GetTransform().SetLocalRotation(rotation);
}

// The parameters are held by value because the coroutine outlives the call. A turn of 120 degrees
// at 300 per second takes 0.4 seconds: with frames of 0.15 it interpolates at 0.15 and 0.30, then
// leaves the loop and sets the exact target.
Routine RotateObjectRoutine(engine::Ref<engine::Transform> transform, Quaternion rotation, float speed) {
    if (!transform) co_return;
    const Quaternion start = transform->LocalRotation();
    const float duration = start == rotation ? 0 : engine::Angle(start, rotation) / speed;
    for (float elapsed = engine::Time::Delta(); elapsed < duration; elapsed += engine::Time::Delta()) {
        transform->SetLocalRotation(engine::Lerp(start, rotation, elapsed / duration));
        co_yield engine::NextFrame{};
        // The object may have been destroyed while the routine waited for the frame.
        if (!transform) co_return;
    }
    transform->SetLocalRotation(rotation);
}

// Not a coroutine itself: the direction is read before the call returns, so a temporary may be
// passed.
Routine RotateObjectRoutine(engine::Transform& transform, const Vector3& direction, float speed) {
    return RotateObjectRoutine(&transform, Quaternion::LookRotation(direction), speed);
}

Routine RotateCharacterRoutine(const Component& character, const Quaternion& rotation) {
    return RotateObjectRoutine(&character.GetTransform(), rotation, CharacterTurnSpeed);
}

Routine RotateCharacterRoutine(const Component& character, const Vector3& direction) {
    return RotateObjectRoutine(character.GetTransform(), direction, CharacterTurnSpeed);
}

Routine RotateCharacterRoutine(const Component& character, const MapPoint& point) {
    return RotateCharacterRoutine(character, point.Direction());
}

}  // namespace home::CharacterRotationHelper

/*
 * Counts the characters in a trigger volume and fades its objects on the first entry and the last
 * exit.
 */
#include "meta/home/map/objects/VisibilityController.h"

#include "engine/data/Types.h"
#include "engine/physics/Collider.h"
#include "meta/home/map/objects/SeeThroughMapObject.h"

namespace home {

void VisibilityController::OnTriggerEnter(engine::Collider& other) {
    // The tag is tested first so that other colliders never change the count. A second character
    // raises it to 2 and starts no new fade.
    if (other.Owner().Tag() != CharacterTag || ++_collisions > 1) return;
    for (const auto& object : _seeThrough) object->Hide(true);
}

void VisibilityController::OnTriggerLeave(engine::Collider& other) {
    if (other.Owner().Tag() != CharacterTag || --_collisions > 0) return;
    for (const auto& object : _seeThrough)
        if (object) object->Show(true);
}

REGISTER_TYPE(VisibilityController)

}  // namespace home

/*
 * Remembers the room around a place and the direction towards the camera, both as they are at the
 * time of the call.
 */
#include "game/level/items/AbstractTargetPlace.h"

#include "engine/render/Camera.h"
#include "engine/scene/Transform.h"
#include "game/level/stages/Room.h"

namespace game {

void AbstractTargetPlace::SaveCurrentRoom() { _room = Owner().InParents<game::Room>(); }

void AbstractTargetPlace::SaveCamera() {
    _camera = engine::Camera::Main();
    // The camera looks along its forward axis, so the opposite leads from the place to the camera.
    if (_camera) _toCameraDirection = -_camera->GetTransform().Forward();
}

}  // namespace game

/*
 * Finds what a place needs to know about its surroundings when it starts: the room that contains
 * it and the direction towards the camera.
 */
#include "game/level/items/shelves/AbstractTargetPlace.h"

#include "engine/render/Camera.h"
#include "engine/scene/Transform.h"
#include "game/level/stages/room/Room.h"
#include "meta/home/map/HomeMap.h"

namespace game {

engine::Vector3 FindDirectionToCamera(const engine::SceneObject& object) {
    const engine::Camera* camera = engine::Camera::Main();
    // The home's camera is looked up only if there is no main one. Without either, the result is
    // zero.
    if (const auto* home = camera ? nullptr : object.InParents<home::HomeMap>()) camera = home->Camera();
    return camera ? -camera->GetTransform().Forward() : engine::Vector3::Zero;
}

void AbstractTargetPlace::SaveCurrentRoom() { _room = Owner().InParents<game::Room>(); }

}  // namespace game

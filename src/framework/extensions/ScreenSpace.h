#pragma once

#include "engine/core/Vector.h"

namespace engine {
class Camera;
class Canvas;
}  // namespace engine

namespace framework {

/// World units that one pixel of the screen covers, for an orthographic camera; none: the main one.
float ScreenToWorldScale(const engine::Camera* camera = nullptr);
/// Where on the canvas the player sees a point of the world.
engine::Vector3 WorldSpaceToCanvasSpace(const engine::Camera& camera, const engine::Canvas& canvas,
                                        const engine::Vector3& point);

}  // namespace framework

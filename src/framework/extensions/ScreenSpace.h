#pragma once

#include "engine/core/Geometry.h"

namespace engine {
class Camera;
class Canvas;
}  // namespace engine

namespace framework {

/// In pixels.
engine::Vector2 ScreenCenter();
/// World units that one pixel of the screen covers, for an orthographic camera; none: the main one.
float ScreenToWorldScale(const engine::Camera* camera = nullptr);
/// Where on the canvas the player sees a point of the world.
engine::Vector3 WorldSpaceToCanvasSpace(const engine::Camera& camera, const engine::Canvas& canvas,
                                        const engine::Vector3& point);
/// Where the player sees the box's front, in pixels from the upper left corner of the screen. The front lies in the
/// plane z = 0, wherever the box does.
engine::Rect BoundsToScreenRect(const engine::Camera& camera, const engine::Bounds& bounds);

/// The edge-scroll strength on each axis for a drag near the screen's edge: 0 in the middle, 1 where the edge zone
/// begins, and growing towards the border. `edge` is a fraction of the screen.
engine::Vector2 PullAtEdge(engine::Vector2 screenPoint, float edge);

}  // namespace framework

#pragma once

#include "engine/maths/Geometry.h"

namespace engine {
class Camera;
class Canvas;
}  // namespace engine

namespace framework {

/// In pixels.
engine::Vector2 ScreenCenter();
/// World units per screen pixel of an orthographic camera; null means the main camera.
float ScreenToWorldScale(const engine::Camera* camera = nullptr);
/// Projects a world point onto the canvas.
engine::Vector3 WorldSpaceToCanvasSpace(const engine::Camera& camera, const engine::Canvas& canvas,
                                        const engine::Vector3& point);
/// The screen rectangle of the box's front face, in pixels from the upper left corner. The face is taken to lie at z =
/// 0.
engine::Rect BoundsToScreenRect(const engine::Camera& camera, const engine::Bounds& bounds);  ///< unused

/// The edge-scroll strength on each axis for a drag near the screen's edge: 0 in the middle, 1 where the edge zone
/// begins, and growing towards the border. `edge` is a fraction of the screen.
engine::Vector2 PullAtEdge(engine::Vector2 screenPoint, float edge);

}  // namespace framework

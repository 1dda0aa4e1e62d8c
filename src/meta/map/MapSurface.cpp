/*
 * Projects through the map's camera to the screen, then through the canvas's camera into the
 * rectangle; a missing reference gives none.
 */
#include "meta/map/MapSurface.h"

#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/ScreenPoint.h"

namespace meta {

std::optional<engine::Vector2> MapSurface::Project(const engine::Vector3& point) const {
    if (!Camera || !Canvas || !Rect) return std::nullopt;
    return engine::ScreenToLocal(*Rect, Camera->WorldToScreen(point).XY(), Canvas->WorldCamera());
}

}  // namespace meta

/*
 * Converts a world point to screen coordinates and then to the pin rectangle's local space, or
 * gives none while a reference is empty.
 */
#include "meta/home/map/MapSurface.h"

#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/ScreenPoint.h"

namespace home {

std::optional<engine::Vector2> MapSurface::Project(const engine::Vector3& point) const {
    if (!MapCamera || !Canvas || !Rect) return std::nullopt;
    return engine::ScreenToLocal(*Rect, MapCamera->WorldToScreen(point).XY(), Canvas->WorldCamera());
}

}  // namespace home

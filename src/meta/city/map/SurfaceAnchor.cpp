/*
 * Projects the anchor through the map's camera onto the screen, and from there into the surface's
 * rectangle, if one is set.
 */
#include "meta/city/map/SurfaceAnchor.h"

#include "engine/ui/ScreenPoint.h"

namespace city {

std::optional<engine::Vector2> SurfaceAnchor::CalculatePosition() const {
    if (!_surface.Rect) return {};
    const engine::Vector2 screenPoint = _surface.Camera->WorldToScreen(GetTransform().Position()).XY();
    return engine::ScreenToLocal(*_surface.Rect, screenPoint, _surface.Canvas->WorldCamera());
}

}  // namespace city

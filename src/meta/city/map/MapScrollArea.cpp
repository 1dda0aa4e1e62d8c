/*
 * Takes the extra width seen by a wide window off the base scroll area.
 */
#include "meta/city/map/MapScrollArea.h"

#include "engine/data/Types.h"
#include "engine/render/Camera.h"
#include "game/core/scene/GameCamera.h"

#include <algorithm>

namespace city {

engine::Vector2 MapScrollArea::AreaSize() const {
    const engine::Vector2 size = meta::MapScrollArea::AreaSize();
    // An aspect 0.5 above the tablet's at orthographic size 10 takes off 10 units.
    const float wider = std::max(Camera().Aspect() - game::GameCamera::TabletAspect, 0.0f);
    return {std::max(size.x - 2 * wider * Camera().OrthographicSize, 0.0f), size.y};
}

REGISTER_TYPE(MapScrollArea)

}  // namespace city

#pragma once

#include "meta/map/MapScrollArea.h"

namespace city {

/// The scroll area of the city's camera.
class MapScrollArea final : public meta::MapScrollArea {
public:
    /// Moves the focus to a point of the ground, as far as the limits allow.
    void SnapTo(const engine::Vector3& point, bool animate, float delay) { SnapFocusTo(point, animate, delay); }

protected:
    /// Narrower in a wide window, which would otherwise show what lies beside the town.
    engine::Vector2 AreaSize() const override;

    FIELDS(MapScrollArea)
};

}  // namespace city

#pragma once

#include "meta/map/MapScrollArea.h"

namespace home {

/// The scroll area of the home's camera.
class MapScrollArea final : public meta::MapScrollArea {
public:
    /// Brings a world point to the middle of the view, as far as the limits allow.
    void SnapTo(const engine::Vector3& point, bool animate, float delay = 0) {
        SnapFocusTo(WorldPointToScroll(point), animate, delay);
    }

    FIELDS(MapScrollArea)
};

}  // namespace home

#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "game/level/items/grid/Orientation.h"
#include "game/level/items/grid/SnapResult.h"

#include <optional>

namespace game {

/// A fixed object, such as a radiator or a window, that occupies the grid cells under or behind its collider while it
/// is enabled.
class StaticFurniture final : public engine::Component {
public:
    ShelfOrientation Orientation = ShelfOrientation::Floor;  ///< `Wall`: whichever wall is behind it

    void OccupyShelfArea();
    void FreeShelfArea();

protected:
    void Start() override;
    void OnEnable() override;
    void OnDisable() override { FreeShelfArea(); }

private:
    bool _wasStarted = false;
    std::optional<SnapResult> _snap;

    FIELDS(StaticFurniture, Orientation)
};

}  // namespace game

#pragma once

#include "engine/core/Object.h"
#include "engine/maths/Vector.h"
#include "game/level/items/grid/PossibleRotation.h"
#include "game/level/items/grid/data/CellsArea.h"

#include <limits>
#include <memory>

namespace game {

class IShelf;

/// An item's placement: its current one, or the one it would get if it were released now.
struct SnapResult {
    engine::Ref<IShelf> shelf;
    engine::Vector3 snapPosition;                                    ///< the centre of the item's visible bounds
    engine::Vector3 snapRotation;                                    ///< Euler angles in the world
    float distanceFromPosition = std::numeric_limits<float>::max();  ///< the lower, the better
    std::shared_ptr<const PossibleRotation> rotation;
    CellsArea cellsArea;              ///< places without cells store a slot or point index in all four coordinates
    engine::Vector3 positionForHint;  ///< on the surface
};

}  // namespace game

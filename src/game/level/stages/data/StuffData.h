#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/maths/Vector.h"
#include "game/level/items/grid/data/CellsArea.h"

#include <string>

namespace game {

/// Where an item of a level has been put.
struct StuffData {
    std::string parentID;  ///< the place that it stands on
    engine::Vector3 pos;   ///< in the place's space, as are rotation and scale
    engine::Vector3 centerOffset;
    engine::Vector3 locRot;
    engine::Vector3 scale;
    CellsArea area;
    int rotationIndex = -1;  ///< which of the item's possible rotations; below 0: not known

    FIELDS(StuffData, parentID, pos, centerOffset, locRot, scale, area, rotationIndex)
};

}  // namespace game

#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/maths/Vector.h"
#include "engine/scene/Component.h"
#include "game/level/items/grid/data/CellsArea.h"

namespace game {

class Stuff;
struct SnapResult;

/// Records in a scene where the designer has placed an item.
class PredefinedStuffSnap final : public engine::Component {  ///< unused
public:
    void Fill(const Stuff& stuff, const SnapResult& snap);
    bool IsValid() const { return shelf && rotationIndex >= 0; }

    engine::Ref<engine::Transform> shelf;
    int rotationIndex = -1;
    engine::Vector3 snapRotation;
    engine::Vector3 snapPosition;  ///< of the item's origin
    CellsArea snapArea;
    engine::Vector3 centerOffset;

private:
    FIELDS(PredefinedStuffSnap, shelf, rotationIndex, snapRotation, snapPosition, snapArea, centerOffset)
};

}  // namespace game

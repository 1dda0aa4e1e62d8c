#pragma once

#include "engine/data/FieldMacros.h"
#include "game/level/items/shelves/AbstractShelf.h"

#include <string>

namespace game {

/// A single hook, or a single spot to stand on. Items carry them, too: a hook on a coat stand.
class PointShelf final : public AbstractShelf {
public:
    std::string HangleName;  ///< empty: accepts any item
    ShelfOrientation ForOrientation = ShelfOrientation::None;
    ShelfOrientation ForSideOrientation = ShelfOrientation::None;
    bool PlaceOnTop = false;
    int MaximumStuffSize = 100;  ///< in cells, on either side; 100: any

    std::optional<SnapResult> FindHintSnapping(Stuff& stuff, bool checkVisibility, bool checkFreeSpace) override;
    std::optional<SnapResult> LookForSnap(const engine::Vector3& position, Stuff& stuff,
                                          SnapSettings& settings) override;
    void OccupyCells(const SnapResult&, Stuff&) override { _occupied = true; }
    void FreeCells(const SnapResult&, Stuff&) override { _occupied = false; }
    bool CanReceiveStuff(Stuff& stuff) override;
    bool IsValidShelfForStuff(Stuff& stuff, const SnapResult& snap) override;
    bool ContainsArea(const CellsArea&) const override { return true; }

protected:
    void Awake() override;

private:
    std::shared_ptr<const PossibleRotation> GetCorrectRotation(const Stuff& stuff) const;
    bool IsTooLarge(const engine::Vector3& size) const;
    void OnBaseDragStarted(Stuff& base);

    engine::Ref<Stuff> _baseStuff;  ///< the item that carries it
    bool _occupied = false;

    FIELDS(PointShelf, HangleName, ForOrientation, ForSideOrientation, PlaceOnTop, MaximumStuffSize)
};

}  // namespace game

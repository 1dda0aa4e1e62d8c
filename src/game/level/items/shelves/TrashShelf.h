#pragma once

#include "engine/data/FieldMacros.h"
#include "game/level/items/shelves/AbstractShelf.h"

#include <string>

namespace game {

/// A bin that hides what it takes. A waste basket takes only the items whose rules name it; the sorting stage's own bin
/// takes all.
class TrashShelf final : public engine::Component, public IShelf, public ILevelObjectID {
public:
    const std::string& ID() const override { return _id; }
    void InitID() override { _id = Owner().Path(); }
    engine::Transform& LevelObjectTransform() const override { return GetTransform(); }

    engine::Transform& ShelfTransform() const override { return GetTransform(); }
    bool UseBounceAnimation() const override { return false; }
    std::optional<SnapResult> LookForSnap(const engine::Vector3& position, Stuff& stuff,
                                          SnapSettings& settings) override;
    void OccupyCells(const SnapResult& snap, Stuff& stuff) override;
    void FreeCells(const SnapResult&, Stuff&) override {}
    bool CanReceiveStuff(Stuff& stuff) override;
    bool IsValidShelfForStuff(Stuff&, const SnapResult&) override { return true; }
    bool LockedByDoors() const override { return false; }
    bool RespectesVisibility() const override { return false; }
    bool ContainsArea(const CellsArea&) const override { return true; }

private:
    std::string _id;

    FIELDS(TrashShelf)
};

}  // namespace game

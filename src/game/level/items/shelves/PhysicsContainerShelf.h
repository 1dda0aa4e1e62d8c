#pragma once

#include "engine/data/FieldMacros.h"
#include "game/level/items/shelves/AbstractShelf.h"

namespace game {

/// An open box: items are released above it, and fall in.
class PhysicsContainerShelf final : public AbstractShelf {
public:
    bool Quality_SameMesh = false;

    std::optional<SnapResult> FindHintSnapping(Stuff&, bool, bool) override { return {}; }
    bool UseBounceAnimation() const override { return false; }
    std::optional<SnapResult> LookForSnap(const engine::Vector3& position, Stuff& stuff,
                                          SnapSettings& settings) override;
    void OccupyCells(const SnapResult& snap, Stuff& stuff) override;
    void FreeCells(const SnapResult&, Stuff&) override { ShelfContentChanged(); }
    bool CanReceiveStuff(Stuff& stuff) override;
    bool IsValidShelfForStuff(Stuff& stuff, const SnapResult& snap) override;
    bool ContainsArea(const CellsArea&) const override { return true; }
    /// Lets the items loaded from the save fall again.
    void InitAfterLoadFromSave();

protected:
    void Awake() override;

private:
    FIELDS(PhysicsContainerShelf, Quality_SameMesh)
};

}  // namespace game

#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/maths/Geometry.h"
#include "framework/extensions/HashedString.h"
#include "game/level/items/shelves/AbstractTargetPlace.h"
#include "game/level/items/shelves/IShelf.h"

#include <vector>

namespace game {

/// An item with slots for others: a tray with its cups. What is in a slot moves with it.
class ContainerStuff final : public AbstractTargetPlace, public IShelf, public IStuffAsShelf {
public:
    static constexpr bool OnePerObject = true;

    struct Content {
        framework::HashedString meshNameHash;      ///< the mesh of the items that fit
        engine::Ref<engine::Transform> transfrom;  ///< the slot's pose
        engine::Ref<Stuff> occupiedStuff;

        FIELDS(Content, meshNameHash, transfrom)
    };

    bool SingleContentMode = false;       ///< one item at a time, whichever the slot
    bool ExpandBoundsWithContent = true;  ///< a full tray needs more room

    Stuff& BaseStuff() const;
    /// The number of a slot that takes the item, or -1.
    int GetFreeContentForStuff(const Stuff& stuff) const;
    engine::Bounds GetBoundsWithCurrentContent() const;
    bool HasSlots() const override { return true; }

    game::Room* GetTargetRoom() const override;
    std::optional<SnapResult> FindHintSnapping(Stuff& stuff, bool checkVisibility, bool checkFreeSpace) override;

    engine::Transform& ShelfTransform() const override { return GetTransform(); }
    std::optional<SnapResult> LookForSnap(const engine::Vector3& position, Stuff& stuff,
                                          SnapSettings& settings) override;
    void OccupyCells(const SnapResult& snap, Stuff& stuff) override;
    void FreeCells(const SnapResult& snap, Stuff& stuff) override;
    bool CanReceiveStuff(Stuff& stuff) override { return GetFreeContentForStuff(stuff) >= 0; }
    bool IsValidShelfForStuff(Stuff& stuff, const SnapResult& snap) override;
    bool LockedByDoors() const override { return false; }
    bool RespectesVisibility() const override { return false; }
    bool ContainsArea(const CellsArea& area) const override;

protected:
    void Awake() override;

private:
    void BakeContentData();
    void UpdatePossibleRotations(Stuff&);
    void OnSnapped(Stuff&, bool) { SaveCurrentRoom(); }

    std::vector<Content> contents;
    mutable engine::Ref<Stuff> _baseStuff;

    FIELDS(ContainerStuff, SingleContentMode, ExpandBoundsWithContent, contents)
};

}  // namespace game

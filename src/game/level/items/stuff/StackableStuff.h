#pragma once

#include "engine/data/EnumNames.h"
#include "engine/data/FieldMacros.h"
#include "game/level/items/grid/SnappingGrid.h"
#include "game/level/items/shelves/IShelf.h"
#include "game/level/items/stuff/AbstractStuffExtension.h"

#include <memory>

namespace game {

/// Items of one family can be stacked, whatever they look like.
enum class StackType {
    None = 0,
    Books,
    BoardGames,
    Clothes,
    Plates,
    Bowls,
    Cups,
    Money,
    Gold,
    ChildCubics,
    Sushi,
    СannedFood,  // its first letter is Cyrillic, as in the levels' files
    PackedFood,
    BabySocks,
    BabyClothes,
    BabyPants,
    Pillows,
    FoodBoxes,
    CutingBoard,
    KitchenStuff1,
    KitchenStuff2,
    Soap,
    Skate,
    BadmintonRacket,
    PaddleRacket,
    PingPongRacket,
    Boxes,
    Cheese
};
ENUM_NAMES(StackType, None, Books, BoardGames, Clothes, Plates, Bowls, Cups, Money, Gold, ChildCubics, Sushi,
           СannedFood, PackedFood, BabySocks, BabyClothes, BabyPants, Pillows, FoodBoxes, CutingBoard, KitchenStuff1,
           KitchenStuff2, Soap, Skate, BadmintonRacket, PaddleRacket, PingPongRacket, Boxes, Cheese)

/// Lets other items of the same type stack on this one. The upper item becomes a child of the lower one.
class StackableStuff final : public AbstractStuffExtension, public IShelf, public IStuffAsShelf {
public:
    static constexpr int DefaultMaxStackSize = 8;

    game::StackType StackableType = StackType::None;
    bool StackToCenter = false;
    bool ForceToStack = false;  ///< with StackToCenter: ignores obstacles
    float YOffset = 0;          ///< of the item's own height; bowls sink into each other
    bool Quality_SameMeshStack = false;
    bool Quality_SameMaterialStack = false;

    void Init(Stuff& baseStuff) override;
    /// Permanent: an item that has been in a slot accepts nothing on top.
    void DisallowStack() { _maxStackSize = 1; }
    /// The number of items in this one's stack, as of its last change.
    int StackSize() const { return _stackSize; }
    bool IsNotEmpty() const { return _grid && _grid->HasOccupiedCells(); }
    /// The number of cells on its top.
    int Area() const { return _grid ? _grid->GridSize().wi * _grid->GridSize().hi : 0; }  ///< unused
    // Stack heights, from this item upwards or downwards. All but the last return -1 for an item on its side.
    float GetSelfPlusUpperStackHeight() const;
    float GetUpperStackHeightWithoutSelf() const;  ///< unused
    float GetBottomStackHeight() const;            ///< including this item
    float GetSelfPlusLowerStackHeight() const;
    bool HasSlots() const override { return false; }

    engine::Transform& ShelfTransform() const override { return GetTransform(); }
    std::optional<SnapResult> LookForSnap(const engine::Vector3& position, Stuff& stuff,
                                          SnapSettings& settings) override;
    void OccupyCells(const SnapResult& snap, Stuff& stuff) override;
    void FreeCells(const SnapResult& snap, Stuff& stuff) override;
    bool CanReceiveStuff(Stuff& stuff) override;
    bool IsValidShelfForStuff(Stuff& stuff, const SnapResult& snap) override;
    bool LockedByDoors() const override { return false; }
    bool RespectesVisibility() const override { return false; }
    bool ContainsArea(const CellsArea& area) const override { return _grid && _grid->ContainsArea(area); }

private:
    void OnDragStarted(Stuff&);
    void OnSnapped(Stuff&, bool);
    StackableStuff* Below() const;
    StackableStuff* Above() const;
    void CalculateStackSize();
    bool StandsUpright() const;
    static float HeightOfChain(const StackableStuff* first, StackableStuff* (StackableStuff::*next)() const);

    std::unique_ptr<SnappingGrid> _grid;
    int _maxStackSize = DefaultMaxStackSize;
    int _stackSize = 1;
    engine::Vector3 _toCameraDirection;

    FIELDS(StackableStuff, StackableType, StackToCenter, ForceToStack, YOffset, Quality_SameMeshStack,
           Quality_SameMaterialStack)
};

}  // namespace game

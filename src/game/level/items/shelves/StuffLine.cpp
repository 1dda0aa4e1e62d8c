/*
 * Keeps the items of a conveyor packed towards the highest row of its grid and brings lost items
 * back onto it. Shift changes the occupied cells at once, and SaveAndGlide then animates each
 * object towards its resting position, so the grid is ahead of the picture during a glide.
 * MoveStuffToScreenIfPossible moves items forward into empty rows; InsertLostStuff moves them all
 * back to make room in front. Both work only on items that are already snapped.
 */
#include "game/level/items/shelves/StuffLine.h"

#include "engine/data/Types.h"
#include "engine/maths/Numbers.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Transform.h"
#include "engine/tween/TransformTweens.h"
#include "game/core/data/GameSettings.h"
#include "game/level/items/grid/SnapSettings.h"
#include "game/level/items/shelves/GridShelf.h"
#include "game/level/items/stuff/Stuff.h"

#include <algorithm>

namespace game {

using engine::Vector3;

// Searched for on first use and then kept. The result is null if there is no grid shelf below, so
// callers test it.
GridShelf* StuffLine::Shelf() const {
    if (!_grid) _grid = Owner().Below<GridShelf>(true);
    return _grid.Get();
}

std::vector<Stuff*> StuffLine::GetLineStuff() const {
    std::vector<Stuff*> items;
    for (const engine::Transform* parent : {&GetTransform(), Shelf() ? &Shelf()->GetTransform() : nullptr}) {
        if (!parent) continue;
        for (engine::Transform* child : parent->Children())
            if (Stuff* stuff = child->Owner().IsActive() ? child->Get<Stuff>() : nullptr) items.push_back(stuff);
    }
    return items;
}

std::vector<Stuff*> StuffLine::PlacedStuff() const {
    auto items = GetLineStuff();
    std::erase_if(items, [](const Stuff* stuff) { return !stuff->IsSnapped(); });
    return items;
}

int StuffLine::StuffOnLineCount() const {
    if (!Shelf()) return 0;
    // Counts every active child of the shelf, snapped or not.
    return static_cast<int>(std::ranges::count_if(Shelf()->GetTransform().Children(),
                                                  [](const auto* child) { return child->Owner().IsActive(); }));
}

void StuffLine::InitAfterLoadFromSave() {
    if (!Shelf()) return;
    for (Stuff* stuff : GetLineStuff()) {
        // Items with a parent ID are left as they are.
        if (!stuff->ParentID().empty()) continue;
        stuff->RestoreStartLevelPosition();
        stuff->RestoreStartLevelRotation();
        stuff->SetVisibleView(true);
        stuff->EnableSelfColliders(true);
        // A predefined place takes precedence; a free one is searched for only without it.
        auto snap = Shelf()->GetPredefinedSnap(*stuff);
        if (!snap) snap = Shelf()->FindHintSnapping(*stuff, false, true);
        stuff->SnapToResult(std::move(snap));
    }
    MoveStuffToScreenIfPossible();
}

// The caller must have checked the shelf and its grid, and every item needs a current snap.
// Positive rows lead to the front.
void StuffLine::Shift(const std::vector<Stuff*>& items, int rows) const {
    SnappingGrid& grid = *Shelf()->Grid();
    for (Stuff* stuff : items) {
        grid.FreeCells(stuff->CurrentSnap()->cellsArea);
        stuff->ShiftSnap(rows, AbstractShelf::CellSize() * static_cast<float>(rows));
    }
    // Cells are occupied only after all have been freed. Otherwise, with items in rows 3 and 4
    // moving forward by one, the first would occupy row 4 and the second would then free it again.
    for (const Stuff* stuff : items) grid.OccupyCells(stuff->CurrentSnap()->cellsArea, false);
}

void StuffLine::SaveAndGlide(Stuff& stuff, float delay, bool withEase) const {
    const GameSettings& settings = GameSettings::Instance();
    engine::Transform& place = stuff.GetTransform();
    stuff.StopMoving();
    // A glide still running from an earlier change would pull the object towards its old target.
    engine::Tweens::Kill(place);
    // The save gets the item's target position, not its current one.
    const Vector3 start = place.Position(), target = stuff.GetRestingPosition();
    place.SetPosition(target);
    stuff.InvokeShouldSave();
    place.SetPosition(start);
    auto glide = engine::Tweens::Position(place, target, settings.StuffLineDuration).SetDelay(delay).SetId(stuff);
    if (withEase) glide.SetEase(settings.StuffLineEase);
}

void StuffLine::MoveStuffToScreenIfPossible() {
    // The gaps are about to change, so items that found no room before may try again.
    _withoutRoom.clear();
    if (!Shelf() || !Shelf()->Grid()) return;
    SnappingGrid& grid = *Shelf()->Grid();
    std::vector<Stuff*> items = PlacedStuff();
    // The row is not lowered after a shift, because it may still be empty. With five rows and one
    // single-row item in row 2, row 4 is found empty twice, the item moves to 3 and then 4, and
    // the loop ends at row 3 with nothing behind it.
    for (int row = grid.GridSize().hi - 1; row >= 0;) {
        if (!grid.IsHeightLineEmpty(row)) {
            --row;
            continue;
        }
        std::vector<Stuff*> behind;
        std::copy_if(items.begin(), items.end(), std::back_inserter(behind),
                     [row](const Stuff* stuff) { return stuff->CurrentSnap()->cellsArea.tr.hi < row; });
        if (behind.empty()) break;
        Shift(behind, 1);
    }

    constexpr float isThere = 0.01f;
    constexpr float longestDelay = 2;
    // Puts the largest z first, so the items in front start to glide before those behind.
    std::stable_sort(items.begin(), items.end(), [](const Stuff* a, const Stuff* b) {
        return engine::RoundToInt((b->GetTransform().Position().z - a->GetTransform().Position().z) * 1000) < 0;
    });
    int moving = 0;
    for (Stuff* stuff : items) {
        if (Distance(stuff->GetTransform().Position(), stuff->GetRestingPosition()) < isThere) continue;
        // Only items that really move use up a delay step. With a StuffLineDelay of 0.1 the first
        // starts at 0 and the second at 0.1, and from the 21st on the delay stays at 2.
        const float delay = GameSettings::Instance().StuffLineDelay * static_cast<float>(moving++);
        SaveAndGlide(*stuff, std::min(longestDelay, delay), true);
    }
}

bool StuffLine::MayComeBack(const Stuff& stuff) const {
    return stuff.IsDragged() && stuff.IsSnapped() && stuff.CurrentSnap()->shelf.Get() == Shelf();
}

bool StuffLine::InsertLostStuff(Stuff& stuff) {
    if (!Shelf() || !Shelf()->Grid()) return false;
    // The line's cells stay reserved for an item that is being dragged off it.
    if (std::ranges::any_of(engine::FindAll<Stuff>(), [this](const Stuff* other) { return MayComeBack(*other); }))
        return false;
    // An item that failed once is refused until MoveStuffToScreenIfPossible clears the list, which
    // spares shifting the whole line back and forth for nothing.
    if (std::find(_withoutRoom.begin(), _withoutRoom.end(), &stuff) != _withoutRoom.end()) return false;
    const int rows = engine::RoundToInt(stuff.GetSnappingBounds().Size.z / AbstractShelf::CellSize());
    const std::vector<Stuff*> items = PlacedStuff();
    // Moves the line back by the new item's depth: an item three cells deep frees three rows in
    // front.
    Shift(items, -rows);

    const engine::Collider* collider = Shelf()->Get<engine::Collider>();
    const engine::Bounds bounds = collider ? collider->Bounds() : Shelf()->Bounds();
    Vector3 front = bounds.Max(), back = bounds.Min();
    for (const Stuff* other : items) {
        const Vector3 position = other->GetTransform().Position();
        if (position.z < back.z) back = position;
        if (position.z > front.z) front = position;
    }
    SnapSettings settings = SnapSettings::LookForHint();
    // The front is tried first; the far end serves only when nothing fits there.
    auto snap = Shelf()->LookForSnap(front, stuff, settings);
    if (!snap) snap = Shelf()->LookForSnap(back, stuff, settings);
    if (!snap) {
        // The opposite shift restores the cells. No object has been sent gliding yet, so nothing
        // else needs undoing.
        Shift(items, rows);
        _withoutRoom.push_back(&stuff);
        return false;
    }
    for (Stuff* other : items) SaveAndGlide(*other, 0, false);
    stuff.GetTransform().SetParent(nullptr);
    stuff.ApplyDefaultScale();
    return stuff.SnapToResult(std::move(snap));
}

REGISTER_TYPE(StuffLine)

}  // namespace game

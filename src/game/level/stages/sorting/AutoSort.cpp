/*
 * Gathers the given items by mesh and tries to settle every group of two or more in one place. The
 * first item of a group speaks for all of it: a stackable one sends the group to a stack, others
 * go to container slots, and what no container accepts goes to a grid shelf, unless it has a
 * `PhysicsStuff` extension. Nothing is reported back, so a caller has to check where the items
 * ended up.
 */
#include "game/level/stages/sorting/AutoSort.h"

#include "engine/scene/Transform.h"
#include "game/level/items/shelves/ContainerShelf.h"
#include "game/level/items/shelves/GridShelf.h"
#include "game/level/items/stuff/PhysicsStuff.h"
#include "game/level/items/stuff/StackableStuff.h"
#include "game/level/items/stuff/Stuff.h"
#include "game/level/items/stuff/StuffTargetPlaces.h"

#include <algorithm>

namespace game::AutoSort {

using Group = std::vector<Stuff*>;

// The stack grows on the first item, wherever that stands. `top` moves up only after a successful
// snap, so a refused item is skipped and the next one is tried on the same top.
static void Stack(const Group& group) {
    auto* top = group.front()->GetExtension<StackableStuff>();
    for (Stuff* stuff : group) {
        auto* stackable = stuff->GetExtension<StackableStuff>();
        if (!stackable || stackable == top || stuff->PartOfOtherStuff() || !top->CanReceiveStuff(*stuff)) continue;
        SnapSettings settings;
        if (stuff->SnapToResult(top->LookForSnap(top->GetTransform().Position(), *stuff, settings))) top = stackable;
    }
}

/// False when no container takes such items at all.
static bool FillSlots(const Group& group, const std::vector<ContainerShelf*>& containers) {
    for (ContainerShelf* container : containers) {
        if (!container->FindHintSnapping(*group.front(), false, true)) continue;
        const auto size = static_cast<int>(group.size());
        // A container that takes the mesh but has no free group of this size still ends the search
        // with true. The group then stays put, and no grid shelf is tried for it.
        if (const auto* slots = container->FindFreeQualityGroup(size, ContainerShelf::QualityType::SameMesh))
            for (Stuff* stuff : group) stuff->SnapToResult(container->GetSnappingResult(*stuff, *slots));
        return true;
    }
    return false;
}

static void FillShelf(const Group& group, const std::vector<AbstractShelf*>& shelves) {
    for (AbstractShelf* shelf : shelves) {
        auto* grid = shelf->Get<GridShelf>();
        Stuff& first = *group.front();
        if (!grid || !first.TargetPlaces().IsValidPlace(*grid, first) || !grid->FindHintSnapping(first, false, true))
            continue;
        // The place is looked up anew for each item, because every item snapped before it changes
        // what is free.
        for (Stuff* stuff : group) stuff->SnapToResult(grid->FindHintSnapping(*stuff, false, true));
        return;
    }
}

void PlaceGroups(const std::vector<Stuff*>& items, const std::vector<ContainerShelf*>& containers,
                 const std::vector<AbstractShelf*>& shelves) {
    std::vector<Group> groups;
    for (Stuff* stuff : items) {
        const auto same = std::ranges::find(groups, stuff->MeshNameHash().HashCode(), [](const Group& group) {
            return group.front()->MeshNameHash().HashCode();
        });
        (same == groups.end() ? groups.emplace_back() : *same).push_back(stuff);
    }
    for (const Group& group : groups) {
        if (group.size() < 2) continue;
        if (group.front()->GetExtension<StackableStuff>())
            Stack(group);
        else if (!FillSlots(group, containers) && !group.front()->GetExtension<PhysicsStuff>())
            FillShelf(group, shelves);
    }
}

}  // namespace game::AutoSort

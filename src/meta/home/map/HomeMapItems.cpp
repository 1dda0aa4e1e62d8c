/*
 * Restores the boxes and loose items below the map from the home's record, then saves their
 * changes and keeps them clear of the furniture. Load expects initialized zones and connects the
 * save events only after the restore. Afterwards each snap of a loose item refreshes that item's
 * navigation obstacle. TidyAround sends items back to their boxes when an object's skin leaves no
 * room for them or hides them.
 */
#include "meta/home/map/HomeMapItems.h"

#include "engine/data/Types.h"
#include "engine/navigation/NavSurface.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Transform.h"
#include "game/economy/gifts/HomeScreenBox.h"
#include "game/level/items/grid/PhysicsHelper.h"
#include "game/level/items/stuff/Stuff.h"
#include "game/level/stages/StageServices.h"
#include "game/level/stages/packing/PackBox.h"
#include "game/level/stages/room/Furniture.h"
#include "meta/home/actions/story/H02_PartnerArrival.h"
#include "meta/home/data/HomeData.h"
#include "meta/home/map/HomeMap.h"
#include "meta/home/map/MapZoneRemoveOldStuffStep.h"
#include "meta/home/map/objects/SkinnedMapObject.h"

#include <algorithm>
#include <iterator>
#include <ranges>
#include <utility>

namespace home {

using game::ISaveable;
using game::Stuff;

/// Makes people walk around an item that stands on the floor. The obstacle doesn't carve the navigation mesh, so that
/// an item in a doorway can't cut a scene's path.
static void UpdateObstacle(Stuff& stuff) {
    constexpr float floorTolerance = 0.5f;
    const engine::Bounds bounds = stuff.GetVisibleBounds();
    const engine::Transform& place = stuff.GetTransform();
    auto& obstacle = stuff.Owner().GetOrAdd<engine::NavObstacle>();
    // The obstacle is measured in the item's local space, so the world bounds are converted, with
    // the scale taken to be the same on all axes. An item 2 by 1 units wide at scale 0.5 gets a
    // cube of 4 local units, which is 2 in the world.
    obstacle.Center = place.PointToLocal(bounds.Center);
    obstacle.Size = engine::Vector3::One * (std::max(bounds.Size.x, bounds.Size.z) / place.Scale().x);
    // Heights are world heights: an item whose lowest point is at 0.1 blocks the way, one on a
    // table at 0.8 doesn't. The component stays on the item, so a later snap only updates it.
    obstacle.SetEnabled(bounds.Min().y < floorTolerance);
}

void HomeMapItems::Load(HomeMap& map) {
    for (game::Box* box : Owner().AllBelow<game::Box>(true)) {
        _boxes.emplace_back(box);
        box->InitBox();
    }
    LoadSaveables(map);
    // The items have been restored by now, so zones can settle their cleaning steps.
    for (const auto& zone : map.MapZones()) zone->OnLoadStuffAndBoxesFromSave();

    const MapZoneRemoveOldStuffStep* cleaning =
        map.MapZones().empty() ? nullptr : map.MapZones().front()->RemoveOldStuffStep();
    // Boxes stay hidden until the arrival script is complete, and also while the first zone's
    // cleaning is active. Only boxes that are active now are remembered, so ShowBoxes won't reveal
    // one that was switched off for another reason.
    if (!map.Data()->IsActionScriptComplete(H02_PartnerArrival::DataKeyConst) || (cleaning && cleaning->IsActive()))
        std::ranges::copy_if(_boxes, std::back_inserter(_hiddenBoxes),
                             [](const auto& box) { return box->Owner().IsActive(); });
    for (const auto& box : _hiddenBoxes) box->Owner().SetActive(false);

    for (Stuff* stuff : Owner().AllBelow<Stuff>(true)) {
        // Items with a PackBox get neither an obstacle nor the snap handler.
        if (stuff->PackBox) continue;
        stuff->Snapped.Add(this, &HomeMapItems::OnStuffSnapped);
        // The restore ran before the handler was connected, so items already in place get their
        // obstacle here.
        if (stuff->IsSnapped()) UpdateObstacle(*stuff);
    }
    for (game::Furniture* furniture : Owner().AllBelow<game::Furniture>()) furniture->OccupyShelfs();
}

void HomeMapItems::ShowBoxes() {
    // The exchange empties the list, so a second call does nothing.
    for (const auto& box : std::exchange(_hiddenBoxes, {})) box->Owner().SetActive(true);
}

game::Box* HomeMapItems::GetBoxToFocusOn() const {
    for (const auto& box : _boxes)
        if (engine::As<game::HomeScreenBox>(box) && !box->IsEmpty()) return box.Get();
    return nullptr;
}

void HomeMapItems::LoadSaveables(HomeMap& map) {
    const std::shared_ptr<HomeData>& data = map.Data();
    // Not read below; it is there for its lifetime, which spans the whole restore.
    const Stuff::LoadingFromSave loading;
    const game::LevelObjects objects = game::CreateLevelObjectsSearchIndex(Owner());
    std::vector<ISaveable*> saveables = Owner().AllBelow<ISaveable>(true);
    // The record decides the order, and items of equal order keep the one in which they were
    // found.
    std::ranges::stable_sort(saveables, {}, [&](const ISaveable* one) { return one->LoadOrder(data->LevelContent); });
    // An item whose entry doesn't fit this map stays in its box.
    for (ISaveable* saveable : saveables)
        if (saveable->SaveDataIsValid(data->LevelContent, objects))
            saveable->LoadFromSaveData(data->LevelContent, objects);
    // Connected after the restore, so that loading can't write back into the record it reads. Each
    // handler holds its own shared pointer, which keeps the record alive as long as the handler.
    for (ISaveable* saveable : saveables) {
        saveable->ShouldSave.Add(this, [data](ISaveable& one) { one.SaveToSaveData(data->LevelContent); });
        saveable->ShouldRemoveFromSave.Add(this,
                                           [data](ISaveable& one) { one.RemoveFromSaveData(data->LevelContent); });
    }
}

void HomeMapItems::OnStuffSnapped(Stuff& stuff, bool playFeedback) {
    // The obstacle and the ad counter are updated for silent snaps too; only the feedback is
    // optional.
    UpdateObstacle(stuff);
    if (playFeedback) game::StageServices::PlaySnapFeedback();
    game::StageServices::CountSnapForAds(_snapsCounter, "ad_interstitial_stuff_snap_meta");
}

static void PutAway(Stuff& stuff) {
    // For a lamp on a table the list is table, lamp, and the reversed loop below puts the lamp
    // away before the table.
    const std::vector<Stuff*> stack = stuff.Owner().AllBelow<Stuff>(true);
    // What stands on the item goes first, so that each one comes out of the box alone.
    for (Stuff* one : stack | std::views::reverse) {
        // An item may already have gone together with the one it stood on.
        if (!one->IsSnapped()) continue;
        one->RemoveFromLevel();
        // An item without a box is still removed from the level.
        if (one->Box) one->Box->ReturnToBox(*one);
    }
}

static bool IsSeen(const Stuff& stuff, const engine::Vector3& directionToCamera) {
    const engine::Bounds bounds = stuff.GetVisibleBounds();
    return game::PhysicsHelper::IsVisibleToUser(bounds.Center, bounds.Size.x, bounds.Size.z, directionToCamera, 0.25f,
                                                1);
}

/// Switches colliders instead of the object itself, which would end the object's routines and animations.
static bool IsHiddenBy(const SkinnedMapObject& object, const Stuff& stuff, const engine::Vector3& directionToCamera) {
    // An item that can be seen as things stand isn't hidden by anything.
    if (IsSeen(stuff, directionToCamera)) return false;
    std::vector<engine::Collider*> colliders = object.Owner().AllBelow<engine::Collider>();
    // Colliders that are already off are left out, so that switching the rest back on restores the
    // exact state from before.
    std::erase_if(colliders,
                  [](const engine::Collider* collider) { return !collider->IsEnabled() || collider->IsTrigger(); });
    for (engine::Collider* collider : colliders) collider->SetEnabled(false);
    // The object is to blame only if the item appears without it. An item that is also behind a
    // wall stays unseen, and the answer is false.
    const bool isSeenWithout = IsSeen(stuff, directionToCamera);
    for (engine::Collider* collider : colliders) collider->SetEnabled(true);
    return isSeenWithout;
}

// Works in two passes: first the loose items around the shown skin, then whatever stands on
// furniture of skins that are not shown.
void HomeMapItems::TidyAround(SkinnedMapObject& object, const engine::Vector3& directionToCamera) {
    const engine::Bounds taken = object.GetCollidersBounds();
    for (Stuff* stuff : Owner().AllBelow<Stuff>()) {
        // What the player has put on the shown skin is meant to touch it.
        if (!stuff->IsSnapped() || stuff->GetTransform().IsBelow(object.GetTransform())) continue;
        // Zero-sized bounds mean that the object has no colliders to touch; without this test, an
        // empty box could still count as lying inside an item.
        const bool touches = taken.Size != engine::Vector3::Zero && stuff->GetVisibleBounds().Intersects(taken);
        if (touches || IsHiddenBy(object, *stuff, directionToCamera)) PutAway(*stuff);
    }
    for (game::Furniture* furniture : object.Owner().AllBelow<game::Furniture>(true)) {
        if (furniture->Owner().IsActiveInHierarchy()) continue;
        // The shelves are released before the items on them leave.
        furniture->FreeShelfs();
        for (Stuff* stuff : furniture->Owner().AllBelow<Stuff>(true)) PutAway(*stuff);
    }
    // Occupying comes after all the freeing, so the furniture on show has the last word.
    for (game::Furniture* furniture : object.Owner().AllBelow<game::Furniture>()) furniture->OccupyShelfs();
}

REGISTER_TYPE(HomeMapItems)

}  // namespace home

#include "meta/home/map/HomeMapItems.h"

#include "engine/core/Log.h"
#include "engine/data/Types.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Transform.h"
#include "framework/device/AdsService.h"
#include "game/core/data/GameSettings.h"
#include "game/core/feedbacks/FeedbacksLibrary.h"
#include "game/level/items/grid/PhysicsHelper.h"
#include "game/level/items/stuff/Stuff.h"
#include "game/level/stages/room/Furniture.h"
#include "meta/home/data/HomeData.h"
#include "meta/home/map/HomeMap.h"
#include "meta/home/map/objects/SkinnedMapObject.h"

#include <algorithm>

namespace home {

using game::ISaveable;
using game::Stuff;

void HomeMapItems::Load(HomeMap& map) {
    LoadSaveables(map);
    for (Stuff* stuff : Owner().AllBelow<Stuff>(true))
        if (!stuff->PackBox.Get()) stuff->Snapped.Add(this, &HomeMapItems::OnStuffSnapped);
    for (game::Furniture* furniture : Owner().AllBelow<game::Furniture>()) furniture->OccupyShelfs();
}

void HomeMapItems::LoadSaveables(HomeMap& map) {
    const std::shared_ptr<HomeData> data = map.Data();
    std::vector<ISaveable*> saveables = Owner().AllBelow<ISaveable>(true);
    {
        const Stuff::LoadingFromSave loading;
        game::LevelObjects objects;
        for (game::ILevelObjectID* object : Owner().AllBelow<game::ILevelObjectID>(true)) {
            object->InitID();
            objects[object->ID()] = object;
        }
        std::ranges::stable_sort(saveables, {},
                                 [&](const ISaveable* one) { return one->LoadOrder(data->LevelContent); });
        for (ISaveable* saveable : saveables)
            if (saveable->SaveDataIsValid(data->LevelContent, objects))
                saveable->LoadFromSaveData(data->LevelContent, objects);
    }
    for (ISaveable* saveable : saveables) {
        saveable->ShouldSave.Add(this, [data](ISaveable& one) { one.SaveToSaveData(data->LevelContent); });
        saveable->ShouldRemoveFromSave.Add(this,
                                           [data](ISaveable& one) { one.RemoveFromSaveData(data->LevelContent); });
    }
}

void HomeMapItems::OnStuffSnapped(Stuff&, bool playFeedback) {
    if (const game::Feedback* snap = game::FeedbacksLibrary::Instance().StuffSnaps(); snap && playFeedback)
        snap->Play();
    if (++_snapsCounter < game::GameSettings::Instance().MinimumSnapsBeforeAds) return;
    _snapsCounter = 0;
    if (auto* ads = framework::AdsService::Instance()) ads->ShowInterstitial("ad_interstitial_stuff_snap_meta");
}

static void PutAway(Stuff& stuff) { stuff.RemoveFromLevel(); }

static bool IsSeen(const Stuff& stuff, const engine::Vector3& directionToCamera) {
    const engine::Bounds bounds = stuff.GetVisibleBounds();
    return game::PhysicsHelper::IsVisibleToUser(bounds.Center, bounds.Size.x, bounds.Size.z, directionToCamera, 0.25f,
                                                1);
}

/// Switches colliders instead of the object itself, which would end the object's routines and animations.
static bool IsHiddenBy(const SkinnedMapObject& object, const Stuff& stuff, const engine::Vector3& directionToCamera) {
    if (IsSeen(stuff, directionToCamera)) return false;
    std::vector<engine::Collider*> colliders = object.Owner().AllBelow<engine::Collider>();
    std::erase_if(colliders,
                  [](const engine::Collider* collider) { return !collider->IsEnabled() || collider->IsTrigger(); });
    for (engine::Collider* collider : colliders) collider->SetEnabled(false);
    const bool isSeenWithout = IsSeen(stuff, directionToCamera);
    for (engine::Collider* collider : colliders) collider->SetEnabled(true);
    return isSeenWithout;
}

void HomeMapItems::TidyAround(SkinnedMapObject& object, const engine::Vector3& directionToCamera) {
    const engine::Bounds taken = object.GetCollidersBounds();
    for (Stuff* stuff : Owner().AllBelow<Stuff>()) {
        // What the player has put on the shown skin is meant to touch it.
        if (!stuff->IsSnapped() || stuff->GetTransform().IsBelow(object.GetTransform())) continue;
        const bool touches = taken.Size != engine::Vector3::Zero && stuff->GetVisibleBounds().Intersects(taken);
        if (touches || IsHiddenBy(object, *stuff, directionToCamera)) PutAway(*stuff);
    }
    for (game::Furniture* furniture : object.Owner().AllBelow<game::Furniture>(true)) {
        if (furniture->Owner().IsActiveInHierarchy()) continue;
        furniture->FreeShelfs();
        for (Stuff* stuff : furniture->Owner().AllBelow<Stuff>(true)) PutAway(*stuff);
    }
    for (game::Furniture* furniture : object.Owner().AllBelow<game::Furniture>()) furniture->OccupyShelfs();
}

REGISTER_TYPE(HomeMapItems)

}  // namespace home

/*
 * Places the cat of an unlocked object with a bought skin and keeps it walking between random cat
 * points. Initialize warps the cat to a first point and starts the Wander routine, which
 * alternates walks and rests.
 */
#include "meta/home/map/objects/CatSkinnedMapObject.h"

#include "engine/data/Types.h"
#include "engine/maths/Random.h"
#include "meta/city/characters/NavMeshCharacterAgent.h"
#include "meta/city/characters/NavigationController.h"
#include "meta/home/characters/CatController.h"
#include "meta/home/map/HomeMap.h"
#include "meta/home/map/MapZone.h"
#include "meta/home/map/points/MapPoints.h"

namespace home {

void CatSkinnedMapObject::Initialize(home::MapZone& zone) {
    SkinnedMapObject::Initialize(zone);
    if (!IsUnlocked() || !HasPurchasedSkins() || !ActiveCat()) return;
    // Through the agent, which keeps to the walkable ground: a cat point can lie under a table.
    if (const auto point = zone.Map().Points().GetCatRandomPoint())
        zone.Map().NavigationController().GetAgent(*ActiveCat(), true)->Warp(*point);
    StartCatIdle(5);
}

CatController* CatSkinnedMapObject::ActiveCat() const { return Owner().Below<CatController>(); }

void CatSkinnedMapObject::StartCatIdle(float delay) {
    // The handle keeps a second routine from steering the same cat.
    if (!_idleRoutine) _idleRoutine = engine::StartRoutine(this, Wander(delay));
}

engine::Routine CatSkinnedMapObject::Wander(float delay) {
    co_yield engine::Seconds{delay};
    // The routine ends when no cat point is given. A missing cat only costs one walk: the routine
    // rests and tries again.
    while (const auto point = MapZone()->Map().Points().GetCatRandomPoint()) {
        // Looked up anew for each walk, so after a change of skin the next walk moves the cat then
        // shown.
        if (CatController* cat = ActiveCat())
            co_yield MapZone()->Map().NavigationController().MoveCharacterToRoutine(*cat, *point);
        co_yield engine::Seconds{engine::Random::Float(_walkingDelayMin, _walkingDelayMax)};
    }
}

REGISTER_TYPE(CatSkinnedMapObject)

}  // namespace home

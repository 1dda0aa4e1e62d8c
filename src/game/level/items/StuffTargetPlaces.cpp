/*
 * Decides which places an item may go to and picks one of them for hints. An empty `shelves` means
 * no restriction: candidates then come from the current level, filtered by IsValidPlace. Both hint
 * searches start from ShuffledCandidates and take the first place that accepts the item, so
 * repeated hints can differ. `shelves` is read by validity, hints and target room alike, so a
 * change to it affects all three.
 */
#include "game/level/items/StuffTargetPlaces.h"

#include "engine/data/Types.h"
#include "framework/extensions/Chance.h"
#include "game/level/items/AbstractTargetPlace.h"
#include "game/level/items/PhysicsHelper.h"
#include "game/level/items/Stuff.h"
#include "game/level/stages/Level.h"
#include "game/level/stages/Room.h"

#include <algorithm>

namespace game {

namespace {

// An entry matches by identity or through its own Contains, so one entry can cover several places.
// Null entries match nothing.
bool Names(const StuffTargetPlaces::Places& list, const AbstractTargetPlace& place) {
    return std::any_of(list.begin(), list.end(),
                       [&](const auto& entry) { return entry && (entry == &place || entry->Contains(place)); });
}

/// Whether the place stands on the object of one of the components.
bool IsAmong(const engine::Ref<AbstractTargetPlace>& place,
             const std::vector<engine::Ref<engine::Component>>& components) {
    return place && std::any_of(components.begin(), components.end(), [&](const auto& component) {
               return component && &component->Owner() == &place->Owner();
           });
}

}  // namespace

// False for an empty list, which is why IsValidPlace asks for emptiness first.
bool StuffTargetPlaces::IsAllowedPlace(const AbstractTargetPlace& place) const { return Names(shelves, place); }
bool StuffTargetPlaces::IsForbiddenPlace(const AbstractTargetPlace& place) const {
    return Names(forbiddenShelves, place);
}

bool StuffTargetPlaces::IsValidPlace(const AbstractTargetPlace& place, const Stuff& stuff) const {
    if (!shelves.empty() && !IsAllowedPlace(place)) return false;
    if (IsForbiddenPlace(place)) return false;

    if (stuff.ForWall && !place.IsWallShelf() && !place.IsContainerShelf()) return false;
    // With Quality_OnlyFloor, Quality_AllowFloor no longer matters: anything but a floor shelf is
    // refused. Without it, floor shelves need Quality_AllowFloor and other shelves pass.
    if (stuff.Quality_OnlyFloor ? !place.IsFloorShelf() : !stuff.Quality_AllowFloor && place.IsFloorShelf())
        return false;

    const auto isNear = [&](const engine::Ref<Stuff>& other) {
        return other && PhysicsHelper::StuffIsNearBounds(stuff.GetVisibleBounds(), other->GetTransform());
    };
    // Pair and group are separate conditions, and both must hold if both are set. The pair must be
    // near, but one near member is enough for the group. Null members are never near, so a group
    // of nothing but nulls fails.
    if (_pair && !isNear(_pair)) return false;
    return _group.empty() || std::any_of(_group.begin(), _group.end(), isNear);
}

// ---- Hints
// -----------------------------------------------------------------------------------------------------------------

StuffTargetPlaces::Places StuffTargetPlaces::ShuffledCandidates(const Stuff& stuff) {
    if (!shelves.empty()) {
        // Shuffles the member itself, so later calls see the new order. The caller receives a
        // copy.
        framework::Shuffle(shelves);
        return shelves;
    }
    Places candidates;
    if (const Level* level = Level::Current())
        for (AbstractTargetPlace* place : level->Owner().AllBelow<AbstractTargetPlace>())
            if (IsValidPlace(*place, stuff)) candidates.push_back(place);
    framework::Shuffle(candidates);
    return candidates;
}

std::optional<SnapResult> StuffTargetPlaces::FindValidSnap(Stuff& stuff, bool checkVisibility, bool allowNotFreeSpace) {
    const Places candidates = ShuffledCandidates(stuff);
    // The first pass asks all candidates for free space. Occupied space is considered in a second
    // pass, so a free spot on the last candidate still beats an occupied one on the first.
    for (const bool checkFreeSpace : {true, false}) {
        if (!checkFreeSpace && !allowNotFreeSpace) break;
        for (const auto& place : candidates) {
            if (!place || !place->Owner().IsActiveInHierarchy()) continue;
            if (auto snap = place->FindHintSnapping(stuff, checkVisibility, checkFreeSpace)) return snap;
        }
    }
    return {};
}

AbstractTargetPlace* StuffTargetPlaces::GetRandomValidSuitableShelf(Stuff& stuff) {
    const Places candidates = ShuffledCandidates(stuff);
    for (const auto& place : candidates)
        if (place && place->Owner().IsActiveInHierarchy() && place->SuitableForStuff(stuff)) return place.Get();
    // The fallback repeats neither test, so the result may be unsuitable, inactive or null.
    return framework::RandomOrDefault(candidates).Get();
}

// ---- Rooms and neighbours
// --------------------------------------------------------------------------------------------------

Room* StuffTargetPlaces::DetermineTargetRoom() const {
    auto first =
        std::find_if(shelves.begin(), shelves.end(), [](const auto& place) { return static_cast<bool>(place); });
    return first == shelves.end() ? nullptr : (*first)->GetTargetRoom();
}

// An empty list gives false here, although IsValidPlace reads it as no restriction.
bool StuffTargetPlaces::IsValidRoomForStuff(const Room& room) const {
    return std::any_of(shelves.begin(), shelves.end(),
                       [&](const auto& place) { return place && place->Room() == &room; });
}

bool StuffTargetPlaces::AllGroupIsValid() const {
    // The pair counts only while the group is empty, and with neither the answer is false. In a
    // group, null members count as valid.
    if (_group.empty()) return _pair && _pair->IsOnValidPlace();
    return std::all_of(_group.begin(), _group.end(),
                       [](const auto& other) { return !other || other->IsOnValidPlace(); });
}

// ---- Changes
// ---------------------------------------------------------------------------------------------------------------

void StuffTargetPlaces::AddTargetShelf(AbstractTargetPlace* place) {
    if (place && std::find(shelves.begin(), shelves.end(), place) == shelves.end()) shelves.push_back(place);
}
void StuffTargetPlaces::AddTargetShelves(const std::vector<engine::Ref<engine::Component>>& places) {
    for (const auto& place : places) AddTargetShelf(As<AbstractTargetPlace>(place).Get());
}
bool StuffTargetPlaces::ContainsAnyFromList(const std::vector<engine::Ref<engine::Component>>& places) const {
    return std::any_of(shelves.begin(), shelves.end(), [&](const auto& place) { return IsAmong(place, places); });
}
// Matches by owning object, so a component of another type on the same object keeps its place.
// Null entries stay. If the list ends up empty, IsValidPlace no longer restricts the item to
// listed places.
void StuffTargetPlaces::RemoveAllExcept(const std::vector<engine::Ref<engine::Component>>& places) {
    std::erase_if(shelves, [&](const auto& place) { return place && !IsAmong(place, places); });
}

REGISTER_TYPE(StuffTargetPlaces)

}  // namespace game

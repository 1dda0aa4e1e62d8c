/*
 * Applies the designer's place lists, the item's flags and its partners to decide where the item
 * may go, and searches for a spot that a hint can show. The search tries the shelves of the
 * partners first, then the candidate places in random order, each time from the strictest
 * conditions to the loosest ones allowed. The authoring aids at the end fill the pair or group
 * from the other items in the level. Entries of the lists can be missing, so they are tested
 * before use.
 */
#include "game/level/items/stuff/StuffTargetPlaces.h"

#include "engine/core/ScopeExit.h"
#include "engine/data/Types.h"
#include "engine/scene/Transform.h"
#include "framework/extensions/Chance.h"
#include "game/level/items/grid/PhysicsHelper.h"
#include "game/level/items/grid/SnapSettings.h"
#include "game/level/items/shelves/AbstractTargetPlace.h"
#include "game/level/items/shelves/IShelf.h"
#include "game/level/items/stuff/Stuff.h"
#include "game/level/stages/Level.h"
#include "game/level/stages/room/Room.h"

#include <algorithm>
#include <cctype>

namespace game {

using engine::Vector3;

namespace {

// An entry covers the place itself and whatever it contains, so one entry can stand for several
// places. A missing entry matches nothing.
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

bool StuffTargetPlaces::IsAllowedPlace(const AbstractTargetPlace& place) const { return Names(shelves, place); }
bool StuffTargetPlaces::IsForbiddenPlace(const AbstractTargetPlace& place) const {
    return Names(forbiddenShelves, place);
}

bool StuffTargetPlaces::IsValidPlace(const AbstractTargetPlace& place, const Stuff& stuff) const {
    // Only an empty list means any place. A list whose entries are all missing allows none.
    if (!shelves.empty() && !IsAllowedPlace(place)) return false;
    // Being forbidden wins over being allowed, so a place named by both lists is refused.
    if (IsForbiddenPlace(place)) return false;

    if (stuff.ForWall && !place.IsWallShelf() && !place.IsContainerShelf()) return false;
    // Quality_OnlyFloor decides alone when set, and Quality_AllowFloor isn't looked at. Without
    // it, a floor is refused unless Quality_AllowFloor is set; other shelves pass.
    if (stuff.Quality_OnlyFloor ? !place.IsFloorShelf() : !stuff.Quality_AllowFloor && place.IsFloorShelf())
        return false;

    // Nearness is judged from where the item is now. To judge another spot, the item has to be
    // moved there first, as WouldBeValid does.
    const auto isNear = [&](const engine::Ref<Stuff>& other) {
        return other && PhysicsHelper::StuffIsNearBounds(stuff.GetVisibleBounds(), other->GetTransform());
    };
    if (_pair && !isNear(_pair)) return false;
    return _group.empty() || std::any_of(_group.begin(), _group.end(), isNear);
}

// Hints.

StuffTargetPlaces::Places StuffTargetPlaces::ShuffledCandidates(const Stuff& stuff) {
    // Shuffles the member itself, so the stored order changes, and returns a copy. Listed places
    // aren't tested by IsValidPlace here; without a list, the level's places are filtered by it.
    if (!shelves.empty()) {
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

/// Whether the item would be right on that snap. It is put there for the test, and back again.
static bool WouldBeValid(const SnapResult& snap, Stuff& stuff) {
    engine::Transform& item = stuff.GetTransform();
    // The lambda copies the old position and rotation before the move, and the guard puts them
    // back however the function is left.
    const engine::ScopeExit restore([&item, position = item.Position(), rotation = item.Rotation()] {
        item.SetPositionAndRotation(position, rotation);
    });
    const auto rotation = engine::Quaternion::Euler(snap.snapRotation);
    // The offset is asked for at the snap's rotation, because the item still has its old one while
    // this argument is computed.
    item.SetPositionAndRotation(snap.snapPosition + stuff.OffsetToCenterAt(rotation, snap.rotation->IsVertical()),
                                rotation);
    // The result is computed before the guard runs, so the rules see the item on the snap.
    return snap.shelf->IsValidShelfForStuff(stuff, snap);
}

std::optional<SnapResult> StuffTargetPlaces::FindSnapBesidePartner(Stuff& stuff, bool checkVisibility,
                                                                   bool checkFreeSpace) const {
    // A copy, so that the pair can be added behind the group. A missing pair is added too, and
    // skipped by the loop.
    std::vector<engine::Ref<Stuff>> partners = _group;
    partners.push_back(_pair);
    const Vector3 size = stuff.GetVisibleBounds().Size;
    for (const auto& partner : partners) {
        if (!partner || !partner->Owner().IsActiveInHierarchy() || !partner->IsSnapped()) continue;
        const engine::Ref<IShelf>& shelf = partner->CurrentSnap()->shelf;
        // The partner's shelf counts only if its object is a target place as well.
        if (!shelf || !shelf->ShelfTransform().Get<AbstractTargetPlace>() || !shelf->CanReceiveStuff(stuff)) continue;
        for (const Vector3& side : {Vector3::Left, Vector3::Right, Vector3::Forward, Vector3::Back}) {
            SnapSettings settings = SnapSettings::LookForHint();
            settings.RespectVisibility = checkVisibility;
            settings.ShouldBeVisiblePointsCount = SnapSettings::MostPoints;
            settings.RespectFreeSpace = checkFreeSpace;
            // The step is the item's own size along that axis: an item 0.4 wide and 0.6 deep is
            // tried 0.4 to the left and right of the partner's centre, and 0.6 in front and
            // behind. The shelf may answer with another spot, so the snap is then tested against
            // the rules.
            auto snap = shelf->LookForSnap(partner->GetVisibleBounds().Center + side * size, stuff, settings);
            if (snap && WouldBeValid(*snap, stuff)) return snap;
        }
    }
    return {};
}

std::optional<SnapResult> StuffTargetPlaces::FindValidSnap(Stuff& stuff, bool checkVisibility, bool allowNotFreeSpace) {
    // A drag accepts only what is in sight, so the other spots come last.
    const auto search = [&](const auto& find) -> std::optional<SnapResult> {
        // With both conditions loosened, the order is: visible and free, visible and occupied,
        // hidden and free, hidden and occupied. A visible occupied spot thus comes before a hidden
        // free one. A condition that isn't loosened stays the same in both rounds.
        for (const bool isVisible : {true, checkVisibility})
            for (const bool isFree : {true, !allowNotFreeSpace})
                if (auto snap = find(isVisible, isFree)) return snap;
        return {};
    };
    // This goes through all its passes before any candidate is tried, so even an occupied spot
    // beside a partner, if allowed, wins over a free one elsewhere.
    if (auto snap =
            search([&](bool isVisible, bool isFree) { return FindSnapBesidePartner(stuff, isVisible, isFree); }))
        return snap;
    // Shuffled once for all passes, so they share one order.
    const Places candidates = ShuffledCandidates(stuff);
    return search([&](bool isVisible, bool isFree) -> std::optional<SnapResult> {
        for (const auto& place : candidates)
            if (place && place->Owner().IsActiveInHierarchy())
                if (auto snap = place->FindHintSnapping(stuff, isVisible, isFree)) return snap;
        return {};
    });
}

AbstractTargetPlace* StuffTargetPlaces::GetRandomValidSuitableShelf(Stuff& stuff) {
    const Places candidates = ShuffledCandidates(stuff);
    for (const auto& place : candidates)
        if (place && place->Owner().IsActiveInHierarchy() && place->SuitableForStuff(stuff)) return place.Get();
    // Nothing active was suitable, so any candidate is returned, even an inactive one.
    return framework::RandomOrDefault(candidates).Get();
}

// Rooms and neighbours.

Room* StuffTargetPlaces::DetermineTargetRoom() const {
    auto first =
        std::find_if(shelves.begin(), shelves.end(), [](const auto& place) { return static_cast<bool>(place); });
    return first == shelves.end() ? nullptr : (*first)->GetTargetRoom();
}

bool StuffTargetPlaces::IsValidRoomForStuff(const Room& room) const {
    // Looks only at the list: when it is empty, no room is valid here, although IsValidPlace then
    // allows any place.
    return std::any_of(shelves.begin(), shelves.end(),
                       [&](const auto& place) { return place && place->Room() == &room; });
}

bool StuffTargetPlaces::AllGroupIsValid() const {
    // With a group, the pair isn't asked, and missing members don't count against it. With
    // neither, the answer is false.
    if (_group.empty()) return _pair && _pair->IsOnValidPlace();
    return std::all_of(_group.begin(), _group.end(),
                       [](const auto& other) { return !other || other->IsOnValidPlace(); });
}

// Changes.

void StuffTargetPlaces::AddTargetShelf(AbstractTargetPlace* place) {
    // Adding to an empty list narrows it from any place to just this one.
    if (place && std::find(shelves.begin(), shelves.end(), place) == shelves.end()) shelves.push_back(place);
}
void StuffTargetPlaces::AddTargetShelves(const std::vector<engine::Ref<engine::Component>>& places) {
    for (const auto& place : places) AddTargetShelf(As<AbstractTargetPlace>(place).Get());
}
bool StuffTargetPlaces::ContainsAnyFromList(const std::vector<engine::Ref<engine::Component>>& places) const {
    return std::any_of(shelves.begin(), shelves.end(), [&](const auto& place) { return IsAmong(place, places); });
}
void StuffTargetPlaces::RemoveAllExcept(const std::vector<engine::Ref<engine::Component>>& places) {
    // Missing entries are kept. If nothing remains, the empty list allows any place again.
    std::erase_if(shelves, [&](const auto& place) { return place && !IsAmong(place, places); });
}

// Building levels.

std::vector<Stuff*> StuffTargetPlaces::OthersInLevel() const {
    const auto* level = Owner().InParents<Level>();
    std::vector<Stuff*> others = level ? level->Owner().AllBelow<Stuff>() : std::vector<Stuff*>{};
    std::erase(others, Get<Stuff>());
    return others;
}

/// "slipper" of "Slipper_R" and "slipper_left".
static std::string NameStem(std::string name) {
    // The unsigned type matters: std::tolower is undefined for negative values other than EOF,
    // which a plain char can hold.
    std::ranges::transform(name, name.begin(), [](unsigned char letter) { return std::tolower(letter); });
    const auto position = [&](const char* side) { return static_cast<int>(name.find(side)); };  // -1: it has none
    // The later mark counts: "big_rug_l" has "_r" at 3 and "_l" at 7, which leaves "big_rug". A
    // name without a mark, or starting with its only one, stays whole.
    const int end = std::max(position("_r"), position("_l"));
    return end > 0 ? name.substr(0, end) : name;
}

void StuffTargetPlaces::TryFindPair() {
    if (_pair) return;
    Stuff& own = *Get<Stuff>();
    const std::vector<Stuff*> others = OthersInLevel();
    // The same shape is preferred; names are compared only if no other item has it.
    auto found = std::ranges::find(others, own.MeshNameHash(), &Stuff::MeshNameHash);
    if (found == others.end())
        found = std::ranges::find(others, NameStem(Name()), [](const Stuff* other) { return NameStem(other->Name()); });
    if (found == others.end()) return;
    // The link is stored on both items, and replaces the one that the other had.
    _pair = *found;
    (*found)->TargetPlaces()._pair = &own;
}

void StuffTargetPlaces::TryFindGroupByMesh() {
    // Built anew each time, and only for this item; the members' own groups stay as they are.
    _group.clear();
    for (Stuff* other : OthersInLevel())
        if (other->MeshNameHash() == Get<Stuff>()->MeshNameHash()) _group.emplace_back(other);
}
void StuffTargetPlaces::TryFindGroupByMaterial() {
    _group.clear();
    const std::int64_t materials = Get<Stuff>()->MaterialsHash();
    // A hash of 0 matches nobody, so such an item gets an empty group.
    for (Stuff* other : OthersInLevel())
        if (materials != 0 && other->MaterialsHash() == materials) _group.emplace_back(other);
}

bool StuffTargetPlaces::Editor_IsValid() const {
    const auto isThere = [](const auto& place) { return static_cast<bool>(place); };
    // Empty lists pass. The pair and the group aren't looked at.
    return std::ranges::all_of(shelves, isThere) && std::ranges::all_of(forbiddenShelves, isThere);
}
void StuffTargetPlaces::Editor_SortTargetShelvesByName() {
    // Missing entries count as an empty name and come first; equal names keep their order.
    std::ranges::stable_sort(shelves, {}, [](const auto& place) { return place ? place->Name() : ""; });
}

REGISTER_TYPE(StuffTargetPlaces)

}  // namespace game

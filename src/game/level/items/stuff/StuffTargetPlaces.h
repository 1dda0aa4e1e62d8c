#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "game/level/items/grid/SnapResult.h"

#include <optional>
#include <vector>

namespace game {

class AbstractTargetPlace;
class Room;
class Stuff;

/// The designer's rules for where an item belongs.
class StuffTargetPlaces final : public engine::Component {
public:
    static constexpr bool OnePerObject = true;
    using Places = std::vector<engine::Ref<AbstractTargetPlace>>;

    /// Whether the place is valid for the item: by the place lists, its wall and floor flags, and its pair or group.
    bool IsValidPlace(const AbstractTargetPlace& place, const Stuff& stuff) const;
    bool IsAllowedPlace(const AbstractTargetPlace& place) const;
    bool IsForbiddenPlace(const AbstractTargetPlace& place) const;
    bool HasTargets() const { return !shelves.empty() || !forbiddenShelves.empty(); }

    /// A free valid spot in sight, to point a hint at; if allowed, a hidden or an occupied one when there is none.
    /// Spots beside the item's partners come first.
    std::optional<SnapResult> FindValidSnap(Stuff& stuff, bool checkVisibility, bool allowNotFreeSpace);
    /// The fallback when there is no valid spot: any suitable place. Null when the level has none.
    AbstractTargetPlace* GetRandomValidSuitableShelf(Stuff& stuff);

    Room* DetermineTargetRoom() const;
    bool IsValidRoomForStuff(const Room& room) const;  ///< unused
    bool HasGroupOrPair() const { return !_group.empty() || _pair; }
    /// The item's own place doesn't count for a pair.
    bool AllGroupIsValid() const;

    // Lets a furniture choice add its shelves to the list.
    void AddTargetShelf(AbstractTargetPlace* place);
    void AddTargetShelves(const std::vector<engine::Ref<engine::Component>>& places);           ///< unused
    bool ContainsAnyFromList(const std::vector<engine::Ref<engine::Component>>& places) const;  ///< unused
    void RemoveAllExcept(const std::vector<engine::Ref<engine::Component>>& places);            ///< unused

    // Authoring aids: they search the level for the item's pair or group, and store it.
    /// The first other item of the same shape, or called like it but for a "_l" or "_r": a pair on both sides.
    void TryFindPair();             ///< unused
    void TryFindGroupByMesh();      ///< unused
    void TryFindGroupByMaterial();  ///< unused
    /// Whether the lists have no missing entries.
    bool Editor_IsValid() const;
    void Editor_SortTargetShelvesByName();  ///< unused

    const Places& Shelves() const { return shelves; }                    ///< unused
    const Places& ForbiddenShelves() const { return forbiddenShelves; }  ///< unused
    bool Quality_SameMeshStack() const { return _qualitySameMeshStack; }
    bool Quality_SameMaterialStack() const { return _qualitySameMaterialStack; }
    Stuff* Pair() const { return _pair.Get(); }  ///< unused
    const std::vector<engine::Ref<Stuff>>& Group() const { return _group; }

private:
    std::optional<SnapResult> FindSnapBesidePartner(Stuff& stuff, bool checkVisibility, bool checkFreeSpace) const;
    Places ShuffledCandidates(const Stuff& stuff);
    std::vector<Stuff*> OthersInLevel() const;

    Places shelves;  ///< empty: any place
    Places forbiddenShelves;
    engine::Ref<Stuff> _pair;                ///< must stand next to this item
    std::vector<engine::Ref<Stuff>> _group;  ///< at least one of them must stand next to it
    bool _qualitySameMeshStack = false;
    bool _qualitySameMaterialStack = false;

    FIELDS(StuffTargetPlaces, shelves, forbiddenShelves, _qualitySameMeshStack, _qualitySameMaterialStack, _pair,
           _group)
};

}  // namespace game

#pragma once

#include "engine/data/EnumNames.h"
#include "engine/data/FieldMacros.h"
#include "game/level/stages/data/LevelData.h"
#include "meta/home/data/DataRef.h"

#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

namespace home {

struct MapZoneData {
    bool IsActive = false;  ///< the zone was opened
    int StoryProgressionValue = 0;

    FIELDS(MapZoneData, IsActive, StoryProgressionValue)
};

struct MapObjectData {
    std::string SelectedSkinId;  ///< empty: none
    bool IsUnlocked = false;
    std::optional<bool> IsRepaired;  ///< set for repairable objects only

    /// Repaired if the object is repairable; otherwise a skin is selected.
    bool CheckCompleted() const { return IsRepaired.value_or(!SelectedSkinId.empty()); }

    static void FieldRules(engine::FieldTable& fields);
    FIELDS(MapObjectData, SelectedSkinId, IsUnlocked, IsRepaired)
};

struct MapObjectSkinData {
    bool IsPurchased = false;
    std::optional<bool> IsAvailable;  ///< set for special-event skins only: the skin was won

    static void FieldRules(engine::FieldTable& fields);
    FIELDS(MapObjectSkinData, IsPurchased, IsAvailable)
};

/// What a scripted action remembers. Each script uses what it needs.
struct MapActionScriptData {
    std::optional<int> Stage;
    std::optional<int> Level;
    std::optional<bool> IsComplete;

    static void FieldRules(engine::FieldTable& fields);
    FIELDS(MapActionScriptData, Stage, Level, IsComplete)
};

enum class CharacterPinType { None, Partner, Cat };
ENUM_NAMES(CharacterPinType, None, Partner, Cat)

/// Pins that characters hold up, in the order in which they appeared.
struct CharacterPinsData {
    std::vector<CharacterPinType> AvailablePins;

    SETTINGS(CharacterPinsData, AvailablePins)
};

/// The save record of one home. Ids are "zone", "zone/object" and "zone/object/skin"; entries with ids that this build
/// doesn't know are kept.
class HomeData {
public:
    HomeData() = default;
    explicit HomeData(std::string id) : _id(std::move(id)) {}

    const std::string& Id() const { return _id; }

    // Null when there is no such record and none is to be created.
    MapZoneData* GetZoneData(const std::string& id, bool createIfNotExists = false);
    MapObjectData* GetObjectData(const std::string& id, bool createIfNotExists = false);
    MapObjectSkinData* GetObjectSkinData(const std::string& id, bool createIfNotExists = false);
    MapActionScriptData* GetActionScriptData(const std::string& dataKey, bool createIfNotExists = false);  ///< unused
    const MapZoneData* GetZoneData(const std::string& id) const;
    const MapObjectData* GetObjectData(const std::string& id) const;
    const MapActionScriptData* GetActionScriptData(const std::string& dataKey) const;

    // Valid as long as this record exists.
    DataRef<MapZoneData> GetZoneDataRef(std::string id) { return {_zonesData, std::move(id)}; }        ///< unused
    DataRef<MapObjectData> GetObjectDataRef(std::string id) { return {_objectsData, std::move(id)}; }  ///< unused
    DataRef<MapObjectSkinData> GetObjectSkinDataRef(std::string id) {                                  ///< unused
        return {_objectSkinsData, std::move(id)};
    }
    DataRef<MapActionScriptData> GetActionScriptDataRef(std::string key) {
        return {_actionScriptsData, std::move(key)};
    }

    bool IsActionScriptComplete(const std::string& dataKey) const;
    /// The number of objects that have a selected skin.
    int GetPurchasedObjectsTotalCount() const;
    bool HasPurchasedSkins() const;
    /// Ids of skins that were won in a special event and not yet seen in the skin shop.
    std::set<std::string>& HighlightedSpecialEventSkins() { return _highlightedSpecialEventSkins; }
    /// Forgets the progression. The id, the first visit, the items on the map and the character pins stay.
    void Clear();

    // A cache of what the records say: both are recomputed once after each load, see HomeUtils.
    int ProgressionStepIndex = 0;
    int ExperiencePoints = 0;
    bool IsProgressionCalculated = false;  ///< not saved

    std::optional<int> OpenedOnLevel;  ///< the player's level at the first visit
    game::LevelData LevelContent;      ///< boxes and items that stand in the home
    home::CharacterPinsData CharacterPinsData;

private:
    std::string _id;
    std::map<std::string, MapZoneData> _zonesData;
    std::map<std::string, MapObjectData> _objectsData;
    std::map<std::string, MapObjectSkinData> _objectSkinsData;
    std::map<std::string, MapActionScriptData> _actionScriptsData;
    std::set<std::string> _highlightedSpecialEventSkins;

    FIELDS(HomeData, _id, _zonesData, _objectsData, _objectSkinsData, _actionScriptsData, _highlightedSpecialEventSkins,
           ProgressionStepIndex, ExperiencePoints, OpenedOnLevel, LevelContent, CharacterPinsData)
};

}  // namespace home

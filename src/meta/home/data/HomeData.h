#pragma once

#include "engine/data/EnumNames.h"
#include "engine/data/FieldMacros.h"
#include "game/level/stages/data/LevelData.h"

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
    std::optional<bool> IsRepaired;  ///< only of what can be repaired

    static void FieldRules(engine::FieldTable& fields);
    FIELDS(MapObjectData, SelectedSkinId, IsUnlocked, IsRepaired)
};

struct MapObjectSkinData {
    bool IsPurchased = false;
    std::optional<bool> IsAvailable;  ///< only of what a special event gives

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

/// How far the player has furnished one home.
class HomeData {
public:
    HomeData() = default;
    explicit HomeData(std::string id) : _id(std::move(id)) {}

    const std::string& Id() const { return _id; }
    // None while nothing is written of them.
    const MapZoneData* GetZoneData(const std::string& id) const;
    const MapObjectData* GetObjectData(const std::string& id) const;

    int ProgressionStepIndex = 0;
    int ExperiencePoints = 0;
    std::optional<int> OpenedOnLevel;  ///< the player's level at the first visit
    game::LevelData LevelContent;      ///< boxes and items that stand in the home
    home::CharacterPinsData CharacterPinsData;

private:
    std::string _id;
    std::map<std::string, MapZoneData> _zonesData;
    std::map<std::string, MapObjectData> _objectsData;
    std::map<std::string, MapObjectSkinData> _objectSkinsData;
    std::map<std::string, MapActionScriptData> _actionScriptsData;
    std::set<std::string> _highlightedSpecialEventSkins;  ///< won, and not yet seen in the shop

    FIELDS(HomeData, _id, _zonesData, _objectsData, _objectSkinsData, _actionScriptsData, _highlightedSpecialEventSkins,
           ProgressionStepIndex, ExperiencePoints, OpenedOnLevel, LevelContent, CharacterPinsData)
};

}  // namespace home

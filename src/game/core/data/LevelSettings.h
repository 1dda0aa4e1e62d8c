#pragma once

#include "engine/data/EnumNames.h"
#include "engine/data/FieldMacros.h"

#include <string>

namespace game {

enum class LevelType { Default, Vip, Dating, Building, SpecialEvent, Sorting };
ENUM_NAMES(LevelType, Default, Vip, Dating, Building, SpecialEvent, Sorting)

/// Levels of the main queue follow each other; the others are offered beside it.
constexpr bool IsMainQueueLevel(LevelType type) { return type == LevelType::Default || type == LevelType::Sorting; }

enum class LevelCategory { Interior, RichInterior, Shop, Administrative, School, Garage, Construction, SpecialEvent };
ENUM_NAMES(LevelCategory, Interior, RichInterior, Shop, Administrative, School, Garage, Construction, SpecialEvent)

/// The settings of one level. The record is shared, so it outlives a change of the settings' lists.
struct LevelSettings {
    std::string Id;    ///< also its scene's name and content key
    std::string Name;  ///< the localization key of its title
    int Size = 0;      ///< from 1; decides the reward
    LevelCategory Category = LevelCategory::Interior;
    LevelType Type = LevelType::Default;

    const std::string& Scene() const { return Id; }

    SETTINGS(LevelSettings, Id, Name, Size, Category, Type)
};

}  // namespace game

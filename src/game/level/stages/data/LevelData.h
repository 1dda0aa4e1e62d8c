#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/maths/Vector.h"
#include "game/level/stages/data/StuffData.h"

#include <map>
#include <set>
#include <string>
#include <vector>

namespace game {

struct DoorData {
    int state = 0;

    FIELDS(DoorData, state)
};

struct BoxData {
    engine::Vector3 worldPos;
    bool opened = false;  ///< a premium box was paid for

    FIELDS(BoxData, worldPos, opened)
};

/// The look that the player chose for a floor, a wall or a piece of furniture.
struct CustomizableObjectData {
    int variantIndex = -1;  ///< below 0: nothing is chosen

    FIELDS(CustomizableObjectData, variantIndex)
};

/// The facts about a level that a saved record must match.
struct LevelOutline {
    std::string SceneName;
    std::vector<std::string> Stages;      ///< in run order, skipped ones included
    std::vector<std::string> SkipStages;  ///< those that the settings skip
    bool IsEvent = false;
};

/// The save record of a level in progress. Entries are keyed by their objects' IDs.
struct LevelData {
    std::string LevelSceneName;  ///< empty: the record holds nothing
    std::string ActiveRoomID;
    int ActiveStageIndex = 0;  ///< the number of stages once the last one is done
    std::vector<std::string> LevelStages;
    std::vector<std::string> SkipStages;
    std::map<std::string, StuffData> Stuff;
    std::map<std::string, DoorData> Doors;
    std::map<std::string, BoxData> Boxes;
    std::map<std::string, CustomizableObjectData> Customizables;
    std::set<std::string> SkippedPackings;       ///< the paths of the stages whose packing was skipped
    float PlayTime = 0;                          ///< seconds
    int FirstChoosenFurnitureVariantNumber = 0;  ///< from 1; 0: none was chosen

    /// Whether nothing has been placed or chosen yet. The positions of boxes don't count.
    bool IsClear() const { return Stuff.empty() && Doors.empty() && Customizables.empty(); }
    void Clear() { *this = {}; }

    /// Whether it was made for this level with these stages, and points at one of them. The entries are not checked.
    bool BelongsTo(const LevelOutline& level) const;
    /// Resets the record for a first start of that level.
    void StartOver(const LevelOutline& level);

    /// How many items of the record are stacked up to this one, itself included; -1 if they rest on each other in a
    /// circle.
    int StackDepth(const std::string& stuffID) const;
    /// Drops the entries of items in circular stacks, which puts them back into play.
    void RemoveCircularStacks();

    FIELDS(LevelData, LevelSceneName, ActiveRoomID, ActiveStageIndex, LevelStages, SkipStages, Stuff, Doors, Boxes,
           Customizables, SkippedPackings, PlayTime, FirstChoosenFurnitureVariantNumber)
};

}  // namespace game

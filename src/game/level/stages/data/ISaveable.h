#pragma once

#include "engine/core/Event.h"

#include <string>
#include <unordered_map>

namespace engine {
class SceneObject;
}

namespace game {

class ILevelObjectID;
struct LevelData;

/// The objects of a level by their ID.
using LevelObjects = std::unordered_map<std::string, engine::Ref<ILevelObjectID>>;
/// Gives every level object on and below the root its ID. Of two with the same ID the later wins, with an error logged.
LevelObjects CreateLevelObjectsSearchIndex(const engine::SceneObject& root);

/// A level object that keeps an entry in the level's save record.
class ISaveable {
public:
    virtual ~ISaveable() = default;

    // The object asks the level to write its entry, or to remove it, now.
    engine::Event<ISaveable&> ShouldSave;
    engine::Event<ISaveable&> ShouldRemoveFromSave;

    virtual void SaveToSaveData(LevelData& record) = 0;
    virtual void RemoveFromSaveData(LevelData& record) = 0;
    /// False when there is an entry that doesn't fit this level.
    virtual bool SaveDataIsValid(const LevelData& record, const LevelObjects& objects) const = 0;
    /// Objects with a lower order load first, so that an item loads after the one it stands on.
    virtual int LoadOrder(const LevelData&) const { return 0; }
    /// Without an entry the object stays as the scene made it.
    virtual void LoadFromSaveData(LevelData& record, const LevelObjects& objects) = 0;
};

}  // namespace game

/*
 * Builds the index through which save entries find their level objects.
 */
#include "game/level/stages/data/ISaveable.h"

#include "engine/core/Log.h"
#include "engine/scene/Transform.h"
#include "game/level/stages/data/ILevelObjectID.h"

namespace game {

LevelObjects CreateLevelObjectsSearchIndex(const engine::SceneObject& root) {
    LevelObjects objects;
    for (ILevelObjectID* object : root.AllBelow<ILevelObjectID>(true)) {
        // Must come before `ID()` is read as the key.
        object->InitID();
        engine::Ref<ILevelObjectID>& entry = objects[object->ID()];
        // Two components on one transform may share an ID without an error; the later one still
        // takes the entry.
        if (entry && &entry->LevelObjectTransform() != &object->LevelObjectTransform())
            engine::Log::Error("Duplicate unique id '" + object->ID() + "'", &object->LevelObjectTransform());
        entry = object;
    }
    return objects;
}

}  // namespace game

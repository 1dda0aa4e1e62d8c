/*
 * Looks up map object templates in a shared settings asset.
 */
#include "meta/home/map/objects/MapObjectsLibrary.h"

#include "engine/assets/Resources.h"
#include "engine/data/Types.h"

namespace home {

MapObjectsLibrary& MapObjectsLibrary::Instance() { return engine::Settings<MapObjectsLibrary>(); }

// Searches in list order, skipping empty entries; of several with one id, the first wins.
MapObject* MapObjectsLibrary::GetMapObject(std::string_view id) const {
    for (const auto& object : _mapObjects)
        if (object && object->Id() == id) return object.Get();
    return nullptr;
}

REGISTER_TYPE(MapObjectsLibrary)

}  // namespace home

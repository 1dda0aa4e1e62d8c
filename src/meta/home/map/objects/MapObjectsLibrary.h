#pragma once

#include "engine/assets/Asset.h"
#include "meta/home/map/objects/MapObject.h"

#include <string_view>
#include <vector>

namespace home {

/// Templates of map objects, for showing one outside of the home's scene.
class MapObjectsLibrary final : public engine::AssetObject {  ///< unused
public:
    static MapObjectsLibrary& Instance();
    /// Null for an unknown id.
    MapObject* GetMapObject(std::string_view id) const;

private:
    std::vector<engine::Asset<MapObject>> _mapObjects;

    FIELDS(MapObjectsLibrary, _mapObjects)
};

}  // namespace home

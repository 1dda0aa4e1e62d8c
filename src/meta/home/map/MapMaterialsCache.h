#pragma once

#include "engine/materials/Material.h"

#include <string>
#include <unordered_map>
#include <vector>

namespace home {

enum class MapZoneTheme { Light, Dark };

/// Pairs the light textures of a home with their dark counterparts, and makes dark copies of materials on demand. The
/// copies end with the cache.
class MapMaterialsCache {
public:
    MapMaterialsCache() = default;
    MapMaterialsCache(const MapMaterialsCache&) = delete;
    MapMaterialsCache& operator=(const MapMaterialsCache&) = delete;
    ~MapMaterialsCache();

    /// Throws DuplicateKey for a light texture that was added before.
    void AddTextures(engine::Texture& light, engine::Texture& dark);

    /// The material itself for the light theme, and when its main texture has no dark counterpart.
    engine::Material& GetMaterial(engine::Material& material, MapZoneTheme theme);
    std::vector<engine::Asset<engine::Material>> GetMaterials(std::vector<engine::Asset<engine::Material>> materials,
                                                              MapZoneTheme theme);  ///< unused

    void AppendLog(const std::string& line) { _log += line + '\n'; }  ///< unused
    /// Writes all appended lines as one log entry.
    void DumpLog() const;  ///< unused

private:
    engine::Material* FindDarkMaterial(engine::Material& material);

    std::unordered_map<engine::Asset<engine::Texture>, engine::Asset<engine::Texture>> _darkTextures;
    std::unordered_map<engine::Asset<engine::Material>, engine::Asset<engine::Material>> _darkMaterials;
    std::string _log;
};

}  // namespace home

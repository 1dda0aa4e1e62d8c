/*
 * Supplies dark variants of a home's materials. AddTextures declares the texture pairs first;
 * GetMaterial then finds or makes a copy with the dark texture. One copy is kept per source
 * material, so objects that share a material share its dark copy too.
 */
#include "meta/home/map/MapMaterialsCache.h"

#include "engine/core/Errors.h"
#include "engine/core/Log.h"

namespace home {

using engine::Material;

MapMaterialsCache::~MapMaterialsCache() {
    // Only the copies are destroyed; the source materials aren't the cache's own.
    for (const auto& [light, dark] : _darkMaterials) engine::Destroy(dark.Get());
}

void MapMaterialsCache::AddTextures(engine::Texture& light, engine::Texture& dark) {
    if (!_darkTextures.emplace(&light, &dark).second)
        throw engine::DuplicateKey("Texture " + light.Name() + " is declared twice in MapMaterialsCache.");
}

Material* MapMaterialsCache::FindDarkMaterial(Material& material) {
    if (const auto known = _darkMaterials.find(&material); known != _darkMaterials.end()) return known->second.Get();
    engine::Texture* texture = material.MainTexture();
    if (!texture) return nullptr;
    const auto darkTexture = _darkTextures.find(texture);
    // A miss isn't remembered, so the warning comes again with each request.
    if (darkTexture == _darkTextures.end()) {
        engine::Log::Warning("Texture " + texture->Name() + " is not declared in MapMaterialsCache.");
        return nullptr;
    }
    Material& dark = material.Copy();
    dark.SetMainTexture(darkTexture->second.Get());
    _darkMaterials.emplace(&material, &dark);
    return &dark;
}

Material& MapMaterialsCache::GetMaterial(Material& material, MapZoneTheme theme) {
    // The copy is made before the theme is looked at, so even a request for the light theme
    // creates it.
    Material* dark = FindDarkMaterial(material);
    return dark && theme == MapZoneTheme::Dark ? *dark : material;
}

std::vector<engine::Asset<Material>> MapMaterialsCache::GetMaterials(std::vector<engine::Asset<Material>> materials,
                                                                     MapZoneTheme theme) {
    // Empty entries stay empty, so the positions still match the renderer's slots.
    for (auto& material : materials)
        if (material) material = &GetMaterial(*material, theme);
    return materials;
}

void MapMaterialsCache::DumpLog() const {
    if (!_log.empty()) engine::Log::Info(_log);
}

}  // namespace home

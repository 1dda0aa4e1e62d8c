/*
 * Makes a transparent copy of a material on first request and hands out the same one afterwards.
 */
#include "game/level/items/stuff/StuffMaterials.h"

#include "engine/data/Types.h"

namespace game {

engine::Material* StuffMaterials::GetTransparentMaterial(engine::Material* material) {
    if (!material || material->IsTransparent() || !_fallbackMat) return material;
    auto& transparent = _materialsCache[material];
    if (!transparent) {
        // Only name and main texture come from the original; everything else is the fallback's.
        transparent = &_fallbackMat->Copy();
        transparent->SetName(material->Name() + "(transparent)");
        transparent->SetMainTexture(material->MainTexture());
    }
    return transparent.Get();
}

REGISTER_TYPE(StuffMaterials)

}  // namespace game

#pragma once

#include "engine/assets/Asset.h"
#include "engine/data/FieldMacros.h"
#include "engine/materials/Material.h"

#include <unordered_map>

namespace game {

/// Maps an item's materials to the transparent ones shown while it is dragged without a place.
class StuffMaterials final : public engine::AssetObject {
public:
    /// A shared transparent copy; null for null.
    engine::Material* GetTransparentMaterial(engine::Material* material);

private:
    engine::Asset<engine::Material> _fallbackMat;
    std::unordered_map<engine::Ref<engine::Material>, engine::Asset<engine::Material>> _materialsCache;

    FIELDS(StuffMaterials, _fallbackMat)
};

}  // namespace game

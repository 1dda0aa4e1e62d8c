#pragma once

#include "engine/assets/Asset.h"
#include "engine/data/FieldMacros.h"
#include "engine/render/Material.h"

#include <unordered_map>

namespace game {

/// Knows for each material of an item how it looks while the item hangs under the finger.
class StuffMaterials final : public engine::AssetObject {
public:
    /// The same transparent copy for all who ask; none for none.
    engine::Material* GetTransparentMaterial(engine::Material* material);

private:
    engine::Asset<engine::Material> _fallbackMat;
    std::unordered_map<engine::Ref<engine::Material>, engine::Asset<engine::Material>> _materialsCache;

    FIELDS(StuffMaterials, _fallbackMat)
};

}  // namespace game

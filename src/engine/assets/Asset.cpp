/*
 * Registers each asset from construction to destruction, so that all can be ended together.
 */
#include "engine/assets/Asset.h"

#include <unordered_set>
#include <vector>

namespace engine {

namespace {

std::unordered_set<AssetObject*>& Living() {
    static std::unordered_set<AssetObject*> assets;
    return assets;
}

}  // namespace

AssetObject::AssetObject() { Living().insert(this); }
AssetObject::~AssetObject() { Living().erase(this); }

void AssetObject::DestroyAll() {
    // Goes through a copy, because an asset's destructor erases it from the set.
    for (AssetObject* asset : std::vector<AssetObject*>(Living().begin(), Living().end())) Destroy(asset);
}

void Destroy(AssetObject* asset) {
    if (asset) asset->MarkDestroyed();
}

}  // namespace engine

#include "game/core/scene/RuntimeStaticBatcher.h"

#include "engine/core/Log.h"
#include "engine/data/Types.h"
#include "engine/scene/Transform.h"

#include <algorithm>

namespace game {

void RuntimeStaticBatcher::Batch() {
    const std::vector<engine::MeshFilter*> sources = CollectSources();
    const std::vector<Item> items = SortByMaterial(sources);
    Combine(items);
    for (engine::MeshFilter* source : sources) source->Get<engine::MeshRenderer>()->SetEnabled(false);

    Get<engine::MeshFilter>()->SharedMesh = _mesh;
    auto& materials = Get<engine::MeshRenderer>()->Materials;
    materials.clear();
    for (const Item& item : items) materials.push_back(item.material);
}

std::vector<engine::MeshFilter*> RuntimeStaticBatcher::CollectSources() const {
    std::vector<engine::MeshFilter*> sources;
    for (engine::MeshFilter* source : _sourcesRoot->AllBelow<engine::MeshFilter>()) {
        const engine::Mesh* mesh = source->SharedMesh.Get();
        if (!mesh || &source->Owner() == &Owner()) continue;
        if (!mesh->IsReadable())
            engine::Log::Error("Not readable mesh: '" + mesh->Name() + "'");
        else if (source->Get<engine::MeshRenderer>())
            sources.push_back(source);
    }
    return sources;
}

std::vector<RuntimeStaticBatcher::Item> RuntimeStaticBatcher::SortByMaterial(
    const std::vector<engine::MeshFilter*>& sources) const {
    std::vector<Item> items;
    for (const engine::MeshFilter* source : sources) {
        const engine::Matrix4x4 place = GetTransform().WorldToLocal() * source->GetTransform().LocalToWorld();
        const auto& materials = source->Get<engine::MeshRenderer>()->Materials;
        for (int submesh = 0; submesh < source->SharedMesh->SubmeshCount() && !materials.empty(); ++submesh) {
            const auto& material = materials[std::min(static_cast<std::size_t>(submesh), materials.size() - 1)];
            auto item =
                std::find_if(items.begin(), items.end(), [&](const Item& each) { return each.material == material; });
            if (item == items.end()) item = items.insert(item, {material, {}});
            item->pieces.push_back({source->SharedMesh.Get(), submesh, place});
        }
    }
    return items;
}

void RuntimeStaticBatcher::Combine(const std::vector<Item>& items) {
    std::vector<engine::Mesh*> parts;
    std::vector<engine::Mesh::Piece> pieces;
    for (const Item& item : items) {
        parts.push_back(&engine::Mesh::New());
        parts.back()->Combine(item.pieces);
        pieces.push_back({parts.back(), 0, {}});
    }
    if (!_mesh) _mesh = &engine::Mesh::New("RuntimeStaticBatch");
    _mesh->Combine(pieces, false);
    for (engine::Mesh* part : parts) Destroy(part);
}

void RuntimeStaticBatcher::OnDestroy() { Destroy(_mesh.Get()); }

REGISTER_TYPE(RuntimeStaticBatcher)

}  // namespace game

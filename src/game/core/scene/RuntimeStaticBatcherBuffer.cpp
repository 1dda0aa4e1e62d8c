/*
 * Collects pieces of geometry under their materials, then merges them in two steps: the pieces of
 * each group into a temporary mesh, and those meshes into the output as separate submeshes. The
 * pieces keep pointers to the source meshes, so these must live until the merge.
 */
#include "game/core/scene/RuntimeStaticBatcherBuffer.h"

#include <algorithm>

namespace game {

void RuntimeStaticBatcherBuffer::AddSubMesh(const engine::Asset<engine::Material>& material, const engine::Mesh& mesh,
                                            int subMeshIndex, const engine::Matrix4x4& place) {
    auto item = std::ranges::find(_items, material, &Item::Material);
    // Inserting at the end keeps the order of first use, and yields the new item for the line
    // below.
    if (item == _items.end()) item = _items.insert(item, {material, {}});
    item->Combines.push_back({&mesh, subMeshIndex, place});
}

std::vector<engine::Asset<engine::Material>> RuntimeStaticBatcherBuffer::GetMaterials() const {
    std::vector<engine::Asset<engine::Material>> materials;
    for (const Item& item : _items) materials.push_back(item.Material);
    return materials;
}

void RuntimeStaticBatcherBuffer::CombineSimple(engine::Mesh& output) const {
    std::vector<Pieces> submeshes;
    for (const Item& item : _items) submeshes.push_back(item.Combines);
    Combine(submeshes, output);
}

void RuntimeStaticBatcherBuffer::CombineComplex(engine::Mesh& output) const {
    constexpr int mostVertices = 65534;
    std::vector<Pieces> submeshes;
    for (const Item& item : _items) {
        // Starting full makes a material's first vertices open a new submesh. Pieces of 40,000,
        // 20,000 and 10,000 vertices then give one submesh of 60,000 and one of 10,000.
        int count = mostVertices;
        for (const engine::Mesh::Piece& piece : item.Combines) {
            count += piece.Mesh->VertexCount();
            if (count > mostVertices) {
                submeshes.emplace_back();
                count = piece.Mesh->VertexCount();
            }
            submeshes.back().push_back(piece);
        }
    }
    Combine(submeshes, output);
}

void RuntimeStaticBatcherBuffer::Combine(const std::vector<Pieces>& submeshes, engine::Mesh& output) {
    std::vector<engine::Mesh*> parts;
    Pieces whole;
    for (const Pieces& pieces : submeshes) {
        parts.push_back(&engine::Mesh::New());
        parts.back()->Combine(pieces);
        whole.push_back({parts.back(), 0, {}});
    }
    // The pieces were already placed in the first step, so the parts go in without a transform of
    // their own.
    output.Combine(whole, false);
    for (engine::Mesh* part : parts) Destroy(part);
}

}  // namespace game

#pragma once

#include "engine/materials/Material.h"
#include "engine/models/Mesh.h"

#include <vector>

namespace game {

/// Groups submeshes by material, in the order in which the materials were first added.
class RuntimeStaticBatcherBuffer {
public:
    void AddSubMesh(const engine::Asset<engine::Material>& material, const engine::Mesh& mesh, int subMeshIndex,
                    const engine::Matrix4x4& place);
    std::vector<engine::Asset<engine::Material>> GetMaterials() const;

    /// One submesh for each material.
    void CombineSimple(engine::Mesh& output) const;
    /// Splits each material into submeshes of at most 65,534 vertices; a larger single piece stays whole.
    void CombineComplex(engine::Mesh& output) const;  ///< unused

private:
    using Pieces = std::vector<engine::Mesh::Piece>;
    /// The geometry of one material.
    struct Item {
        engine::Asset<engine::Material> Material;
        Pieces Combines;
    };
    static void Combine(const std::vector<Pieces>& submeshes, engine::Mesh& output);

    std::vector<Item> _items;
};

}  // namespace game

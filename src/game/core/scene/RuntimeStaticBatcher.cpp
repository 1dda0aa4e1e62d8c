/*
 * Gathers the readable meshes below the sources' root, sorts their submeshes by material in a
 * buffer, and gives the combined mesh to this object's own filter and renderer. The mesh is
 * created by the first Batch and refilled by later ones until DestroyMesh drops it.
 */
#include "game/core/scene/RuntimeStaticBatcher.h"

#include "engine/core/Log.h"
#include "engine/data/Types.h"
#include "engine/scene/Transform.h"
#include "game/core/scene/RuntimeStaticBatcherBuffer.h"

#include <algorithm>

namespace game {

void RuntimeStaticBatcher::Batch() {
    RuntimeStaticBatcherBuffer buffer;
    for (const engine::MeshFilter* source : CollectSources()) {
        // Goes from the source's space through the world into this object's space, because the
        // result is drawn with this object's transform.
        const engine::Matrix4x4 place = GetTransform().WorldToLocal() * source->GetTransform().LocalToWorld();
        const engine::Mesh& mesh = *source->SharedMesh;
        auto& renderer = *source->Get<engine::MeshRenderer>();
        const auto& materials = renderer.Materials;
        // Surplus submeshes share the last material: with two materials, submesh 3 uses material
        // 1.
        for (int submesh = 0; submesh < mesh.SubmeshCount() && !materials.empty(); ++submesh)
            buffer.AddSubMesh(materials[std::min(static_cast<std::size_t>(submesh), materials.size() - 1)], mesh,
                              submesh, place);
        renderer.SetEnabled(false);
    }
    engine::Mesh& mesh = CreateMesh();
    buffer.CombineSimple(mesh);
    if (_optimizeMesh) mesh.Optimize();
    Get<engine::MeshFilter>()->SharedMesh = &mesh;
    // The materials come in the same order as the combined submeshes, which pairs each submesh
    // with its own.
    Get<engine::MeshRenderer>()->Materials = buffer.GetMaterials();
}

std::vector<engine::MeshFilter*> RuntimeStaticBatcher::CollectSources() const {
    std::vector<engine::MeshFilter*> sources;
    for (engine::MeshFilter* source : _sourcesRoot->AllBelow<engine::MeshFilter>()) {
        const engine::Mesh* mesh = source->SharedMesh.Get();
        // This object's own filter holds the result of an earlier Batch, which must not be merged
        // again.
        if (!mesh || &source->Owner() == &Owner()) continue;
        if (!mesh->IsReadable())
            engine::Log::Error("Not readable mesh: '" + mesh->Name() + "'");
        else if (source->Get<engine::MeshRenderer>())
            sources.push_back(source);
    }
    return sources;
}

engine::Mesh& RuntimeStaticBatcher::CreateMesh() {
    if (!_mesh) _mesh = &engine::Mesh::New("RuntimeStaticBatch");
    return *_mesh;
}

void RuntimeStaticBatcher::DestroyMesh() {
    Destroy(_mesh.Get());
    _mesh = nullptr;
}

REGISTER_TYPE(RuntimeStaticBatcher)

}  // namespace game

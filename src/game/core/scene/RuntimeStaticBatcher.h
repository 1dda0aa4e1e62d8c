#pragma once

#include "engine/data/TypeList.h"
#include "engine/render/MeshRenderer.h"

namespace game {

/// Static batching: merges the meshes below an object into one, with one draw call for each material. The original
/// renderers are disabled for good.
class RuntimeStaticBatcher final : public engine::Component {  ///< unused
public:
    using Companions = engine::TypeList<engine::MeshFilter, engine::MeshRenderer>;

    /// Merges the meshes at their current transforms. May be called again.
    void Batch();  ///< unused
    /// Nothing is drawn until the next `Batch`.
    void DestroyMesh();

protected:
    void OnDestroy() override { DestroyMesh(); }

private:
    std::vector<engine::MeshFilter*> CollectSources() const;
    engine::Mesh& CreateMesh();

    engine::Ref<engine::SceneObject> _sourcesRoot;
    bool _optimizeMesh = true;
    engine::Ref<engine::Mesh> _mesh;

    FIELDS(RuntimeStaticBatcher, _sourcesRoot, _optimizeMesh)
};

}  // namespace game

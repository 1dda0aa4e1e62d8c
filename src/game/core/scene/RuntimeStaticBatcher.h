#pragma once

#include "engine/data/TypeList.h"
#include "engine/render/MeshRenderer.h"

namespace game {

/// Draws what stands still below some object as one mesh, with one draw call for each material. The originals are
/// switched off, and stay so.
class RuntimeStaticBatcher final : public engine::Component {
public:
    using Companions = engine::TypeList<engine::MeshFilter, engine::MeshRenderer>;

    /// Takes everything as it stands now; may be repeated.
    void Batch();
    /// Nothing is drawn any more, until the next batch.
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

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

protected:
    void OnDestroy() override;

private:
    /// What is drawn with one material.
    struct Item {
        engine::Asset<engine::Material> material;
        std::vector<engine::Mesh::Piece> pieces;
    };
    std::vector<engine::MeshFilter*> CollectSources() const;
    std::vector<Item> SortByMaterial(const std::vector<engine::MeshFilter*>& sources) const;
    void Combine(const std::vector<Item>& items);

    engine::Ref<engine::SceneObject> _sourcesRoot;
    engine::Ref<engine::Mesh> _mesh;

    FIELDS(RuntimeStaticBatcher, _sourcesRoot)
};

}  // namespace game

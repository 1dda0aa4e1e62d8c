#pragma once

#include "engine/models/Mesh.h"
#include "engine/render/Renderer.h"

namespace engine {

/// Names the mesh that the object shows.
class MeshFilter final : public Component {
public:
    static constexpr bool OnePerObject = true;

    Asset<Mesh> SharedMesh;

    FIELDS(MeshFilter, SharedMesh)
};

/// Draws the mesh of the object's MeshFilter.
class MeshRenderer final : public Renderer {
public:
    RendererKind Kind() const override { return RendererKind::Mesh; }

protected:
    engine::Bounds LocalBounds() const override;
    void Draw(DrawList& list) const override;

private:
    const Mesh* FindMesh() const;
    mutable Ref<MeshFilter> _filter;

    FIELDS(MeshRenderer)
};

/// Draws a skinned mesh. Its bones are ordinary objects, so that items can be parented to a character's hands.
class SkinnedRenderer final : public Renderer {
public:
    Asset<Mesh> SharedMesh;
    /// The object below which the bones are, so that several meshes can share them. None: its own.
    Ref<Transform> Skeleton;

    RendererKind Kind() const override { return RendererKind::Skinned; }

protected:
    engine::Bounds LocalBounds() const override;
    void Draw(DrawList& list) const override;

private:
    mutable Ref<Mesh> _bonesOf;
    mutable std::vector<Ref<Transform>> _bones;  ///< found for the mesh that was last drawn

    FIELDS(SkinnedRenderer, SharedMesh, Skeleton)
};

/// Gives an object all that it needs to show a mesh: the renderer, and objects for the bones if it has some. Without a
/// material it takes the plain one.
void ShowMesh(SceneObject& object, Mesh& mesh, Material* material = nullptr);

}  // namespace engine

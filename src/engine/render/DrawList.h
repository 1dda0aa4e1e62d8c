#pragma once

#include "engine/models/Mesh.h"
#include "engine/render/CanvasPainter.h"
#include "engine/render/Renderer.h"

#include <deque>
#include <span>
#include <vector>

namespace engine {

/// A draw call's input: a mesh with a transform, or canvas triangles in world space.
struct DrawItem {
    const engine::Material* Material = nullptr;
    const ShaderValues* Properties = nullptr;  ///< none: only the material's values

    const engine::Mesh* Mesh = nullptr;
    int Submesh = 0;
    bool IsMirrored = false;
    Matrix4x4 Place;
    std::span<const Matrix4x4> Bones;  ///< for a skinned mesh; replaces the transform

    const CanvasGeometry* Geometry = nullptr;
    std::size_t FirstBatch = 0, BatchCount = 0;

    engine::Bounds Bounds;
    // Its order among transparent items.
    int SortingOrder = 0;
    float Distance = 0;
    const Renderer* Source = nullptr;

    /// Looks a value up in the renderer's overrides, the material and the globals. None: the shader's default applies.
    const ShaderInput::Value* Find(ShaderProperty property) const;
    /// The current world bounds; for a skinned mesh, those of its pose.
    engine::Bounds Box() const;
};

/// The visible items of a view, in drawing order. Independent of the graphics API.
class DrawList {
public:
    /// A view; `ToView` maps it to clip space, from -1 to 1.
    struct View {
        Matrix4x4 ToView;
        Vector3 Eye;
        Quaternion Rotation;
        bool IsOrthographic = true;
        std::uint32_t Layers = ~0u;
        bool IsForShadows = false;  ///< only shadow casters are collected
        bool MarksVisible = false;  ///< collected renderers count as visible to the player

        /// The direction from the eye to a point.
        Vector3 Towards(const Vector3& point) const {
            return IsOrthographic ? Rotation * Vector3::Forward : (point - Eye).Normalized();
        }
    };
    /// All working renderers whose box meets the view, and some canvases.
    DrawList(const View& view, std::span<const CanvasGeometry* const> canvases);
    DrawList(const DrawList&) = delete;
    DrawList& operator=(const DrawList&) = delete;

    const View& From() const { return _view; }
    const std::vector<DrawItem>& Opaque() const { return _opaque; }
    const std::vector<DrawItem>& Transparent() const { return _transparent; }
    /// How many items from the first one can share an instanced draw call.
    static std::size_t CountInstances(std::span<const DrawItem> items);

    // Called by renderers to submit their current geometry.
    void Add(const Mesh& mesh, int submesh, const Material* material, const Matrix4x4& place);
    void Add(const Mesh& mesh, int submesh, const Material* material, std::vector<Matrix4x4> bones);
    /// Submits loose triangles.
    void Add(CanvasGeometry geometry);

private:
    void Add(DrawItem item);
    void SortOpaque();

    View _view;
    const Renderer* _source = nullptr;  ///< the renderer that is submitting
    engine::Bounds _bounds;
    std::vector<DrawItem> _opaque, _transparent;
    std::deque<CanvasGeometry> _geometries;
    std::deque<std::vector<Matrix4x4>> _bones;
};

}  // namespace engine

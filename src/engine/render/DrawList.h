#pragma once

#include "engine/render/CanvasPainter.h"
#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"

#include <deque>
#include <span>
#include <vector>

namespace engine {

/// One thing to draw: a mesh at a place, or flat triangles that are in the world's space already.
struct DrawItem {
    const engine::Material* Material = nullptr;
    const ShaderValues* Properties = nullptr;  ///< none: only the material's values

    const engine::Mesh* Mesh = nullptr;
    int Submesh = 0;
    bool IsMirrored = false;
    Matrix4x4 Place;
    std::span<const Matrix4x4> Bones;  ///< instead of the place

    const CanvasPicture* Picture = nullptr;
    std::size_t FirstBatch = 0, BatchCount = 0;

    engine::Bounds Bounds;
    // Its turn among transparent things.
    int SortingOrder = 0;
    float Distance = 0;
    const Renderer* Source = nullptr;

    /// What its renderer says of a value, its material, or everybody. None: what the shader itself says holds.
    const ShaderInput::Value* Find(ShaderProperty property) const;
    /// The box around it as it stands now; the bounds of a moving figure are those of its rest.
    engine::Bounds Box() const;
};

/// What can be seen from somewhere, in the order in which it has to be drawn. It knows nothing of the graphics card.
class DrawList {
public:
    /// A place to look from; `ToView` turns what is seen into a cube from -1 to 1.
    struct View {
        Matrix4x4 ToView;
        Vector3 Eye;
        Quaternion Rotation;
        bool IsOrthographic = true;
        std::uint32_t Layers = ~0u;
        bool IsForShadows = false;  ///< only what throws some counts
        bool MarksVisible = false;  ///< what it sees is visible to the player

        /// The direction from the eye to a point.
        Vector3 Towards(const Vector3& point) const {
            return IsOrthographic ? Rotation * Vector3::Forward : (point - Eye).Normalized();
        }
    };
    /// All working renderers whose box meets the view, and some canvases.
    DrawList(const View& view, std::span<const CanvasPicture* const> canvases);
    DrawList(const DrawList&) = delete;
    DrawList& operator=(const DrawList&) = delete;

    const View& From() const { return _view; }
    const std::vector<DrawItem>& Opaque() const { return _opaque; }
    const std::vector<DrawItem>& Transparent() const { return _transparent; }
    /// How many items from the first on one draw call can show.
    static std::size_t CountAlike(std::span<const DrawItem> items);

    // For renderers, which hand over what they look like now.
    void Add(const Mesh& mesh, int submesh, const Material* material, const Matrix4x4& place);
    void Add(const Mesh& mesh, int submesh, const Material* material, std::vector<Matrix4x4> bones);
    /// Flat triangles, as a picture of their own.
    void Add(CanvasPicture picture);

private:
    void Add(DrawItem item);
    void SortOpaque();

    View _view;
    const Renderer* _source = nullptr;  ///< whose looks are being added
    engine::Bounds _bounds;
    std::vector<DrawItem> _opaque, _transparent;
    std::deque<CanvasPicture> _pictures;
    std::deque<std::vector<Matrix4x4>> _bones;
};

}  // namespace engine

#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/materials/Material.h"
#include "engine/maths/Geometry.h"
#include "engine/scene/Component.h"

#include <vector>

namespace engine {

class DrawList;

enum class RendererKind { Mesh, Skinned, Sprite, Line, Particles };

/// Base of all that cameras draw.
class Renderer : public Component {
public:
    bool CastShadows = true;
    int SortingOrder = 0;  ///< among transparent renderers; takes precedence over distance
    /// Material i draws submesh i. A submesh beyond the list takes the last material; without materials nothing is
    /// drawn.
    std::vector<Asset<Material>> Materials;
    /// Values for this renderer only; the shared materials never change.
    ShaderValues Properties;

    virtual RendererKind Kind() const = 0;
    /// The world-space bounding box, whether or not it is being drawn.
    virtual engine::Bounds Bounds() const;
    /// Whether it lay in the view of an enabled camera when the last frame was drawn.
    bool IsVisible() const;
    /// Inactive ones and those of templates included, in no particular order.
    static const std::vector<Renderer*>& All();
    /// Resets the visibility flags for a new frame.
    static void BeginFrame();

protected:
    Renderer();
    ~Renderer() override;

    virtual engine::Bounds LocalBounds() const = 0;
    /// Submits its current geometry.
    virtual void Draw(DrawList& list) const = 0;
    Material* MaterialOf(int submesh) const;

private:
    friend class DrawList;

    void MarkVisible() const;

    mutable std::int64_t _seenInFrame = -1;
    std::size_t _index;  ///< in the list of all

    FIELDS(Renderer, CastShadows, SortingOrder, Materials)
};

}  // namespace engine

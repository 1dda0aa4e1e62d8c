#pragma once

#include "engine/core/Object.h"
#include "engine/maths/Color.h"
#include "engine/maths/Vector.h"

#include <cstdint>
#include <memory>
#include <vector>

namespace engine {

class Camera;
class GpuTriangles;
class Material;
class Texture;

/// A canvas vertex: in world space, or in pixels for an overlay.
struct CanvasVertex {
    Vector3 Position;
    Color32 Color;
    Vector2 Uv;
};

/// Triangles that one draw call can paint.
struct CanvasBatch {
    Ref<engine::Material> Material;  ///< none: the plain one, texture times colour
    Ref<engine::Texture> Texture;    ///< none: white
    std::uint32_t FirstIndex = 0;
    std::uint32_t IndexCount = 0;
};

/// The batches of one canvas, in painting order, with masks and group alphas applied.
struct CanvasGeometry {
    std::vector<CanvasVertex> Vertices;
    std::vector<std::uint32_t> Indices;
    std::vector<CanvasBatch> Batches;
    std::uint64_t Version = 0;  ///< increases whenever the geometry changes

    mutable std::shared_ptr<GpuTriangles> GpuCopy;  ///< uploaded by the renderer

    int SortingOrder = 0;
    int Layer = 0;
    float Distance = 0;  ///< of its plane from the camera
};

/// The geometry of a camera's canvases in painting order, or of the overlays for no camera. This call updates it, and
/// it stays valid until the end of the frame. Implemented by the UI code.
std::vector<const CanvasGeometry*> CanvasGeometries(const Camera* camera);

}  // namespace engine

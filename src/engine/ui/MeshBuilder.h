#pragma once

#include "engine/maths/Geometry.h"
#include "engine/render/CanvasPainter.h"

#include <cstdint>
#include <vector>

namespace engine {

/// Takes the triangles of one graphic, in the space of its rectangle.
class MeshBuilder {
public:
    /// Returns the index of the vertex.
    int AddVertex(Vector2 position, Color32 color, Vector2 uv = {});
    void AddTriangle(int a, int b, int c);
    /// Lower left, upper left, upper right; lower left, upper right, lower right.
    void AddQuad(const Rect& area, const Rect& uv, Color32 color);
    void Clear();

    int VertexCount() const { return static_cast<int>(Vertices.size()); }

    std::vector<CanvasVertex> Vertices;
    std::vector<std::uint32_t> Indices;
};

/// Changes the mesh of the graphic on the same object, in the order of the components.
class IMeshEffect {
public:
    virtual void ModifyMesh(MeshBuilder& mesh) = 0;

protected:
    ~IMeshEffect() = default;
};

}  // namespace engine

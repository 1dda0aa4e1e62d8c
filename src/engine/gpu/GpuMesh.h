#pragma once

#include "engine/gpu/Gpu.h"
#include "engine/models/Mesh.h"
#include "engine/render/CanvasPainter.h"

namespace engine {

/// The GPU copy of a mesh.
class GpuMesh {
public:
    /// Uploads the mesh if it has changed.
    static const GpuMesh& Of(const Mesh& mesh);

    /// Draws the submesh once for each instance that the bound instance buffer holds.
    void Draw(int submesh, int instances) const;
    /// Binds the mesh's vertex array, so that instance attributes can be set on it.
    void Bind() const;

private:
    struct Range {
        std::size_t first, count;  ///< of indices
    };
    void Upload(const Mesh& mesh);

    GpuObject _state, _vertices, _indices;
    std::vector<Range> _submeshes;
    bool _hasWideIndices = false;
    std::uint32_t _version = 0;
};

/// The GPU copy of loose triangles: canvases, sprites, lines and particles.
class GpuTriangles {
public:
    void Upload(const CanvasGeometry& geometry);
    void Draw(const CanvasBatch& batch) const;

private:
    GpuObject _state, _vertices, _indices;
    std::uint64_t _version = 0;
};

}  // namespace engine

#pragma once

#include "engine/render/CanvasPainter.h"
#include "engine/render/Gpu.h"
#include "engine/render/Mesh.h"

namespace engine {

/// The copy of a mesh on the graphics card.
class GpuMesh {
public:
    /// Brought up to date; that is the only moment at which a mesh costs more than being drawn.
    static const GpuMesh& Of(const Mesh& mesh);

    /// Draws the submesh once for each instance that the bound instance buffer holds.
    void Draw(int submesh, int instances) const;
    /// For the instances' attributes, which belong to this mesh's own state.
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

/// The copy of a canvas' triangles, or of sprites, lines and particles, on the graphics card.
class GpuTriangles {
public:
    void Upload(const CanvasPicture& picture);
    void Draw(const CanvasBatch& batch) const;

private:
    GpuObject _state, _vertices, _indices;
    std::uint64_t _version = 0;
};

}  // namespace engine

#pragma once

#include "engine/assets/Asset.h"
#include "engine/maths/Color.h"
#include "engine/maths/Geometry.h"

#include <array>
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <vector>

namespace engine {

class GpuMesh;

/// Triangles, shared by all who draw them. The front of a triangle is the side from which its corners run clockwise.
class Mesh final : public AssetObject {
public:
    /// Per-vertex surface properties beyond the colour, each from 0 to 255.
    struct Finish {
        std::uint8_t Occlusion = 255;  ///< baked ambient occlusion: 255 gets all of the ambient light
        std::uint8_t Gloss = 0;        ///< 0 is matte cloth, 255 glazed clay
        std::uint8_t Glow = 0;         ///< emission
        std::uint8_t Dye = 255;        ///< how strongly the material's colour and texture tint the vertex
    };
    /// The skinning weights of a vertex.
    struct BoneWeights {
        std::array<std::uint8_t, 4> Bones{};
        std::array<std::uint8_t, 4> Weights{};  ///< 255 in sum
    };
    struct Bone {
        std::string Path;         ///< the scene object that moves it, below the renderer's own
        Matrix4x4 MeshToBone;     ///< at rest
        engine::Bounds Around{};  ///< the bounds of its vertices at rest; computed by the mesh
    };

    static Mesh& New(std::string name = {});
    ~Mesh() override;

    /// Around all triangles, unless set by hand.
    const engine::Bounds& Bounds() const;
    void SetBounds(const engine::Bounds& bounds);
    int SubmeshCount() const { return static_cast<int>(_submeshes.size()); }
    bool IsReadable() const { return _isReadable; }
    void SetReadable(bool readable) { _isReadable = readable; }

    // Plain copies, which a worker job may own.
    std::vector<Vector3> Vertices() const { return _vertices; }
    std::vector<Vector3> Normals() const { return _normals; }
    std::vector<std::uint32_t> Triangles(int submesh = 0) const;
    /// Incremented by every change.
    std::uint32_t Version() const { return _version; }
    int VertexCount() const { return static_cast<int>(_vertices.size()); }

    // Attribute lists shorter than the vertex list are padded when drawn: white, facing the viewer, UV 0.
    void Clear();
    void SetVertices(std::vector<Vector3> vertices);
    void SetNormals(std::vector<Vector3> normals);
    void SetColors(std::vector<Color32> colors);
    void SetUVs(std::vector<Vector2> uvs);
    /// The directions in which an outline grows, where they differ from the normals: texture channel 3.
    void SetOutlineNormals(std::vector<Vector3> directions);
    void SetFinish(std::vector<Finish> finish);
    /// Bakes ambient occlusion into the finish when the mesh is first drawn or combined; hidden meshes never pay for
    /// it.
    void RequestOcclusion() { _needsOcclusion = true; }
    /// Does the requested bake, for a mesh that is about to be drawn. While streaming is on, the mesh is drawn without
    /// occlusion until the bake has ended.
    void StreamOcclusion() const;
    /// Call after setting the vertices.
    void SetBones(std::vector<Bone> bones, std::vector<BoneWeights> weights);
    /// Three indices for each. A triangle with a vertex that doesn't exist is left out and logged.
    void SetTriangles(std::vector<std::uint32_t> indices, int submesh = 0);

    const std::vector<Bone>& Bones() const { return _bones; }

    /// A submesh of some other mesh, where it is to stand in a combined one.
    struct Piece {
        const engine::Mesh* Mesh = nullptr;
        int Submesh = 0;
        Matrix4x4 Place;
    };
    /// Replaces this mesh by the merged pieces, in one submesh or in one for each.
    void Combine(std::span<const Piece> pieces, bool intoOneSubmesh = true);
    /// Welds identical vertices.
    void Optimize();

private:
    friend class GpuMesh;
    explicit Mesh(std::string name);
    void Changed();
    void Measure() const;
    /// Owns copies of the geometry, and returns each vertex's share of the ambient light.
    std::function<std::vector<float>()> OcclusionJob() const;
    void SetOcclusion(const std::vector<float>& light) const;
    bool DropBrokenTriangles(std::vector<std::uint32_t>& indices) const;

    std::vector<Vector3> _vertices, _normals, _outlineNormals;
    std::vector<Color32> _colors;
    std::vector<Vector2> _uvs;
    mutable std::vector<Finish> _finish;
    mutable bool _needsOcclusion = false, _isOcclusionStreaming = false;
    std::vector<Bone> _bones;
    std::vector<BoneWeights> _boneWeights;
    std::vector<std::vector<std::uint32_t>> _submeshes;  ///< three indices for each triangle
    mutable engine::Bounds _bounds;
    mutable bool _isMeasured = false;
    bool _hasOwnBounds = false;
    bool _isReadable = true;
    mutable std::uint32_t _version = 1;
    mutable std::unique_ptr<GpuMesh> _gpu;
};

/// Whether the transform mirrors, which reverses the winding of triangles.
bool Mirrors(const Matrix4x4& place);

}  // namespace engine

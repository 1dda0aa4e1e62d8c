/*
 * Copies meshes and loose triangle lists into OpenGL buffers and draws ranges of them. GpuMesh::Of
 * creates or refreshes the copy that a mesh holds, by comparing version numbers; Bind must then
 * come before Draw, which relies on the bound vertex array. GpuTriangles has to be uploaded before
 * it is drawn, and its Draw binds the vertex array itself. Both fill their buffers through Fill,
 * lay out attributes through Describe and count draw calls in Drawing::Cost.
 */
#include "engine/gpu/GpuMesh.h"

#include "engine/render/Drawing.h"

#include <GLES3/gl3.h>

#include <cstddef>

namespace engine {

namespace {

// The attribute locations match content/shaders/engine/Surface.glsl.
enum Attribute : GLuint { Position, Normal, Tint, UV, OutlineNormal, Finish, Bones, Weights };

/// A direction in 32 bits.
std::uint32_t Pack(const Vector3& direction) {
    // Each part becomes a signed 10-bit number in two's complement: 1 gives 511, 0 gives 0, and -1
    // gives -511, which the mask turns into 513. Without the clamp, a part above 1 would spill
    // into the sign bit and point the other way.
    auto part = [](float value) { return static_cast<std::uint32_t>(RoundToInt(Clamp(value, -1, 1) * 511)) & 1023u; };
    return part(direction.x) | part(direction.y) << 10 | part(direction.z) << 20;
}

struct Vertex {
    Vector3 position;
    std::uint32_t normal, outlineNormal;
    Color32 color;
    Vector2 uv;
    Mesh::Finish finish;
    Mesh::BoneWeights bones;
};

// The vertex array that is bound now records the buffer that is now bound to GL_ARRAY_BUFFER, so
// both must be bound before this call.
void Describe(Attribute attribute, int parts, GLenum type, bool isNormalized, std::size_t size, std::size_t offset) {
    glEnableVertexAttribArray(attribute);
    glVertexAttribPointer(attribute, parts, type, isNormalized, static_cast<GLsizei>(size),
                          reinterpret_cast<const void*>(offset));
}

template <class T>
void Fill(GLenum target, const GpuObject& buffer, const std::vector<T>& data, GLenum usage) {
    glBindBuffer(target, buffer.Name());
    glBufferData(target, static_cast<GLsizeiptr>(data.size() * sizeof(T)), data.data(), usage);
}

const void* Offset(std::size_t bytes) { return reinterpret_cast<const void*>(bytes); }

}  // namespace

// The mesh owns the copy, so the reference must not outlive the mesh.
const GpuMesh& GpuMesh::Of(const Mesh& mesh) {
    if (!mesh._gpu) mesh._gpu = std::make_unique<GpuMesh>();
    if (!mesh._gpu->_state || mesh._gpu->_version != mesh.Version()) mesh._gpu->Upload(mesh);
    return *mesh._gpu;
}

void GpuMesh::Upload(const Mesh& mesh) {
    ++Drawing::Cost().MeshUploads;
    if (!_state) {
        _state = GpuObject(GpuObject::Type::VertexArray);
        _vertices = GpuObject(GpuObject::Type::Buffer);
        _indices = GpuObject(GpuObject::Type::Buffer);
    }
    // The version is read before StreamOcclusion, so a change of version during that call or later
    // makes the next Of upload again.
    _version = mesh.Version();
    mesh.StreamOcclusion();

    // Attribute lists may be shorter than the list of positions, or empty: vertices past their end
    // get the fallback. A missing outline normal falls back to the vertex's own normal.
    auto at = [](const auto& list, std::size_t i, auto otherwise) { return i < list.size() ? list[i] : otherwise; };
    std::vector<Vertex> vertices(mesh._vertices.size());
    for (std::size_t i = 0; i < vertices.size(); ++i) {
        Vector3 normal = at(mesh._normals, i, Vector3::Back);
        vertices[i] = {mesh._vertices[i],
                       Pack(normal),
                       Pack(at(mesh._outlineNormals, i, normal)),
                       at(mesh._colors, i, Color32()),
                       at(mesh._uvs, i, Vector2()),
                       at(mesh._finish, i, Mesh::Finish()),
                       at(mesh._boneWeights, i, Mesh::BoneWeights())};
    }
    // This must precede the Fill calls, because the element buffer binding is stored in the bound
    // vertex array.
    glBindVertexArray(_state.Name());
    Fill(GL_ARRAY_BUFFER, _vertices, vertices, GL_STATIC_DRAW);
    constexpr std::size_t size = sizeof(Vertex);
    Describe(Position, 3, GL_FLOAT, false, size, offsetof(Vertex, position));
    // The packed type requires four parts, although Pack leaves the top two bits zero.
    Describe(Normal, 4, GL_INT_2_10_10_10_REV, true, size, offsetof(Vertex, normal));
    Describe(OutlineNormal, 4, GL_INT_2_10_10_10_REV, true, size, offsetof(Vertex, outlineNormal));
    Describe(Tint, 4, GL_UNSIGNED_BYTE, true, size, offsetof(Vertex, color));
    Describe(UV, 2, GL_FLOAT, false, size, offsetof(Vertex, uv));
    Describe(Finish, 4, GL_UNSIGNED_BYTE, true, size, offsetof(Vertex, finish));
    // Bone numbers aren't normalized, so 7 reaches the shader as 7.0, whereas a weight of 255
    // arrives as 1.0.
    Describe(Bones, 4, GL_UNSIGNED_BYTE, false, size, offsetof(Vertex, bones.Bones));
    Describe(Weights, 4, GL_UNSIGNED_BYTE, true, size, offsetof(Vertex, bones.Weights));

    _submeshes.clear();
    std::vector<std::uint32_t> indices;
    for (const auto& submesh : mesh._submeshes) {
        // Submeshes of 6 and 3 indices give the ranges {0, 6} and {6, 3}.
        _submeshes.push_back({indices.size(), submesh.size()});
        indices.insert(indices.end(), submesh.begin(), submesh.end());
    }
    // With 65535 vertices the highest index is 65534, which fits 16 bits; one vertex more switches
    // the whole mesh to 32 bits.
    _hasWideIndices = vertices.size() > 65535;
    if (_hasWideIndices)
        Fill(GL_ELEMENT_ARRAY_BUFFER, _indices, indices, GL_STATIC_DRAW);
    else
        Fill(GL_ELEMENT_ARRAY_BUFFER, _indices, std::vector<std::uint16_t>(indices.begin(), indices.end()),
             GL_STATIC_DRAW);
}

void GpuMesh::Bind() const { glBindVertexArray(_state.Name()); }

// The submesh must be one of those last uploaded. The offset is in bytes: a range that starts at
// index 6 begins at byte 12 with narrow indices and at byte 24 with wide ones.
void GpuMesh::Draw(int submesh, int instances) const {
    const Range& range = _submeshes[static_cast<std::size_t>(submesh)];
    ++Drawing::Cost().DrawCalls;
    glDrawElementsInstanced(GL_TRIANGLES, static_cast<GLsizei>(range.count),
                            _hasWideIndices ? GL_UNSIGNED_INT : GL_UNSIGNED_SHORT,
                            Offset(range.first * (_hasWideIndices ? 4 : 2)), instances);
}

void GpuTriangles::Upload(const CanvasGeometry& geometry) {
    // The state is tested as well, since a first geometry of version 0 would match the initial
    // _version.
    if (_state && _version == geometry.Version) return;
    if (!_state) {
        _state = GpuObject(GpuObject::Type::VertexArray);
        _vertices = GpuObject(GpuObject::Type::Buffer);
        _indices = GpuObject(GpuObject::Type::Buffer);
    }
    _version = geometry.Version;
    glBindVertexArray(_state.Name());
    Fill(GL_ARRAY_BUFFER, _vertices, geometry.Vertices, GL_DYNAMIC_DRAW);
    Fill(GL_ELEMENT_ARRAY_BUFFER, _indices, geometry.Indices, GL_DYNAMIC_DRAW);
    constexpr std::size_t size = sizeof(CanvasVertex);
    Describe(Position, 3, GL_FLOAT, false, size, offsetof(CanvasVertex, Position));
    Describe(Tint, 4, GL_UNSIGNED_BYTE, true, size, offsetof(CanvasVertex, Color));
    Describe(UV, 2, GL_FLOAT, false, size, offsetof(CanvasVertex, Uv));
}

void GpuTriangles::Draw(const CanvasBatch& batch) const {
    ++Drawing::Cost().DrawCalls;
    glBindVertexArray(_state.Name());
    glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(batch.IndexCount), GL_UNSIGNED_INT,
                   Offset(batch.FirstIndex * sizeof(std::uint32_t)));
}

}  // namespace engine

/*
 * Keeps triangle geometry as parallel per-vertex lists plus an index list for each submesh, and
 * edits, merges and welds it. Setters of vertex data and triangles replace a whole list and end in
 * Changed, which raises the version and makes the next Bounds call measure again. Triangles are
 * checked against the vertices whenever either is set, so vertices must come first, and later code
 * reads _vertices by index unchecked; the other lists may be shorter. Occlusion is baked late, by
 * const methods that write mutable members: through Streaming before drawing, or at once when the
 * mesh becomes a piece of another.
 */
#include "engine/models/Mesh.h"

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/core/Streaming.h"
#include "engine/gpu/GpuMesh.h"
#include "engine/models/BakedOcclusion.h"

#include <algorithm>
#include <unordered_map>
#include <utility>

namespace engine {

Mesh::Mesh(std::string name) : _submeshes(1) { SetName(std::move(name)); }
Mesh::~Mesh() = default;

Mesh& Mesh::New(std::string name) { return *new Mesh(std::move(name)); }

const engine::Bounds& Mesh::Bounds() const {
    Measure();
    return _bounds;
}

// Bounds set here outlast later changes to the geometry, because Measure then leaves _bounds
// alone; only Clear, and so Combine, returns to measured ones. The version stays the same.
void Mesh::SetBounds(const engine::Bounds& bounds) {
    _bounds = bounds;
    _hasOwnBounds = true;
}

// Walks the indices rather than the vertices, so a vertex that no triangle uses doesn't widen the
// bounds.
void Mesh::Measure() const {
    if (_isMeasured) return;
    _isMeasured = true;
    if (_hasOwnBounds) return;
    bool isFirst = true;
    Vector3 min, max;
    for (const auto& indices : _submeshes)
        for (const std::uint32_t index : indices) {
            const Vector3& point = _vertices[index];
            min = isFirst ? point : Min(min, point);
            max = isFirst ? point : Max(max, point);
            isFirst = false;
        }
    _bounds = engine::Bounds::FromMinMax(min, max);
}

void Mesh::Changed() {
    _isMeasured = false;
    ++_version;
}

void Mesh::Clear() {
    _vertices.clear();
    _normals.clear();
    _outlineNormals.clear();
    _colors.clear();
    _uvs.clear();
    _finish.clear();
    _needsOcclusion = false;
    _bones.clear();
    _boneWeights.clear();
    // One empty submesh remains, as after construction, so that Triangles() with its default of 0
    // doesn't throw.
    _submeshes.assign(1, {});
    _hasOwnBounds = false;
    Changed();
}

void Mesh::SetVertices(std::vector<Vector3> vertices) {
    _vertices = std::move(vertices);
    // With fewer vertices, old indices could point past the end. Triangles dropped here don't
    // return when the list grows again.
    for (auto& indices : _submeshes) DropBrokenTriangles(indices);
    Changed();
}

void Mesh::SetNormals(std::vector<Vector3> normals) {
    _normals = std::move(normals);
    Changed();
}

void Mesh::SetColors(std::vector<Color32> colors) {
    _colors = std::move(colors);
    Changed();
}

void Mesh::SetUVs(std::vector<Vector2> uvs) {
    _uvs = std::move(uvs);
    Changed();
}

void Mesh::SetOutlineNormals(std::vector<Vector3> directions) {
    _outlineNormals = std::move(directions);
    Changed();
}

void Mesh::SetFinish(std::vector<Finish> finish) {
    _finish = std::move(finish);
    Changed();
}

void Mesh::SetBones(std::vector<Bone> bones, std::vector<BoneWeights> weights) {
    _bones = std::move(bones);
    _boneWeights = std::move(weights);
    std::vector<bool> isBegun(_bones.size());
    for (std::size_t i = 0; i < std::min(_vertices.size(), _boneWeights.size()); ++i)
        for (std::size_t k = 0; k < 4; ++k) {
            const std::size_t bone = _boneWeights[i].Bones[k];
            // An unused slot has weight 0 and usually names bone 0, which mustn't grow by a vertex
            // it doesn't move.
            if (_boneWeights[i].Weights[k] == 0 || bone >= _bones.size()) continue;
            // The first vertex replaces the box, so that neither a default box nor one passed in
            // by the caller is included.
            if (!isBegun[bone]) _bones[bone].Around = {_vertices[i], {}};
            isBegun[bone] = true;
            _bones[bone].Around.Encapsulate(_vertices[i]);
        }
    Changed();
}

std::vector<std::uint32_t> Mesh::Triangles(int submesh) const {
    // A negative number becomes a huge one in the cast, so at() throws for it as it does for one
    // past the end.
    return _submeshes.at(static_cast<std::size_t>(submesh));
}

void Mesh::SetTriangles(std::vector<std::uint32_t> indices, int submesh) {
    if (submesh < 0 || submesh > 255) throw OutOfRange("submesh");
    auto index = static_cast<std::size_t>(submesh);
    // Submeshes skipped over become empty lists: setting number 3 on a new mesh also adds 1 and 2.
    if (index >= _submeshes.size()) _submeshes.resize(index + 1);
    if (DropBrokenTriangles(indices))
        Log::Warning("Mesh \"" + Name() + "\" has triangles without corners; they are left out.", this);
    _submeshes[index] = std::move(indices);
    Changed();
}

void Mesh::StreamOcclusion() const {
    // The flag is raised only if a bake is needed, and a mesh drawn again before the bake ends
    // doesn't start a second one.
    if (!_needsOcclusion || std::exchange(_isOcclusionStreaming, true)) return;
    Streaming::Run(OcclusionJob(), [mesh = Ref<const Mesh>(this)](const std::vector<float>& light) {
        if (!mesh) return;
        mesh->_isOcclusionStreaming = false;
        // Clear may have withdrawn the request in the meantime, or Combine may have done the bake;
        // the result is then dropped.
        if (mesh->_needsOcclusion) mesh->SetOcclusion(light);
        if (Streaming::IsOn()) ++mesh->_version;  // the mesh has been uploaded in the meantime
    });
}

std::function<std::vector<float>()> Mesh::OcclusionJob() const {
    std::vector<std::uint32_t> indices;
    for (const auto& submesh : _submeshes) indices.insert(indices.end(), submesh.begin(), submesh.end());
    return [vertices = _vertices, normals = _normals, indices = std::move(indices)] {
        return BakeOcclusion(vertices, normals, indices);
    };
}

// Maps light to 0.42 to 1 before rounding to a byte, so full shade gives 107, half light 181 and
// full light 255. Vertices without a finish entry are passed over.
void Mesh::SetOcclusion(const std::vector<float>& light) const {
    constexpr float darkest = 0.42f;
    _needsOcclusion = false;
    for (std::size_t i = 0; i < std::min(_finish.size(), light.size()); ++i)
        _finish[i].Occlusion = static_cast<std::uint8_t>(std::lerp(darkest, 1.0f, light[i]) * 255 + 0.5f);
}

// Everything is gathered in local lists before Clear, so this mesh may itself be among the pieces.
// Bones and outline normals aren't carried over.
void Mesh::Combine(std::span<const Piece> pieces, bool intoOneSubmesh) {
    std::vector<Vector3> vertices, normals;
    std::vector<Color32> colors;
    std::vector<Vector2> uvs;
    std::vector<Finish> finish;
    std::vector<std::vector<std::uint32_t>> submeshes(intoOneSubmesh ? 1 : pieces.size());
    auto at = [](const auto& list, std::size_t i, auto usual) { return i < list.size() ? list[i] : usual; };
    for (std::size_t i = 0; i < pieces.size(); ++i) {
        // The submesh of a missing piece stays empty, so the numbers of the others still match
        // their pieces.
        if (!pieces[i].Mesh) continue;
        const engine::Mesh& mesh = *pieces[i].Mesh;
        if (mesh._needsOcclusion) mesh.SetOcclusion(mesh.OcclusionJob()());
        // The inverse transpose keeps normals perpendicular under uneven scale: stretching x by 2
        // turns (1, 1, 0) into (0.5, 1, 0) before normalizing.
        const Matrix4x4 &place = pieces[i].Place, turn = place.Inverse().Transposed();
        constexpr std::uint32_t unused = ~0u;
        // Maps this piece's old indices to new ones, so that a shared corner is copied once and
        // vertices outside the submesh not at all.
        std::vector<std::uint32_t> newIndices(mesh._vertices.size(), unused);
        auto& indices = submeshes[intoOneSubmesh ? 0 : i];
        std::size_t first = indices.size();
        for (std::uint32_t old : mesh.Triangles(pieces[i].Submesh)) {
            if (newIndices[old] == unused) {
                newIndices[old] = static_cast<std::uint32_t>(vertices.size());
                vertices.push_back(place.Point(mesh._vertices[old]));
                normals.push_back(turn.Vector(at(mesh._normals, old, Vector3::Back)).Normalized());
                colors.push_back(at(mesh._colors, old, Color32()));
                uvs.push_back(at(mesh._uvs, old, Vector2()));
                finish.push_back(at(mesh._finish, old, Finish()));
            }
            indices.push_back(newIndices[old]);
        }
        // Swapping two corners restores the winding. It starts at first, since earlier pieces may
        // share the list.
        if (Mirrors(place))
            for (std::size_t corner = first; corner < indices.size(); corner += 3)
                std::swap(indices[corner], indices[corner + 1]);
    }
    Clear();
    SetVertices(std::move(vertices));
    SetNormals(std::move(normals));
    SetColors(std::move(colors));
    SetUVs(std::move(uvs));
    SetFinish(std::move(finish));
    for (std::size_t i = 0; i < submeshes.size(); ++i) SetTriangles(std::move(submeshes[i]), static_cast<int>(i));
}

void Mesh::Optimize() {
    const std::size_t count = _vertices.size();
    // Padding further down uses default values, which for a normal would be no proper direction.
    if (!_normals.empty()) _normals.resize(count, Vector3::Back);
    auto forEachList = [this](auto each) {
        each(_vertices), each(_normals), each(_outlineNormals), each(_colors), each(_uvs), each(_finish);
        each(_boneWeights);
    };
    std::unordered_map<std::string, std::uint32_t> known;
    std::vector<std::size_t> kept;
    for (auto& indices : _submeshes)
        for (std::uint32_t& index : indices) {
            // The key is the raw bytes of all attributes, so vertices weld only when they match
            // exactly, even across submeshes. If 5 and 9 are alike and 5 comes first, kept gets 5
            // and both indices become its position there.
            std::string looks;
            forEachList([&](const auto& list) {
                if (index < list.size()) looks.append(reinterpret_cast<const char*>(&list[index]), sizeof list[index]);
            });
            const auto [same, isNew] = known.try_emplace(std::move(looks), static_cast<std::uint32_t>(kept.size()));
            if (isNew) kept.push_back(index);
            index = same->second;
        }
    forEachList([&](auto& list) {
        if (list.empty()) return;
        // Short lists are padded first because kept holds old indices up to count - 1. Each filled
        // list is then rebuilt in the same order, which keeps them parallel.
        list.resize(count);
        auto old = std::exchange(list, {});
        for (std::size_t index : kept) list.push_back(old[index]);
    });
    Changed();
}

bool Mirrors(const Matrix4x4& place) {
    // The sign of the determinant: scale (-1, 1, 1) gives -1 and mirrors, while (-1, 1, -1) gives
    // 1 and is only a half turn.
    return Dot(Cross(place.Columns[0].XYZ(), place.Columns[1].XYZ()), place.Columns[2].XYZ()) < 0;
}

// Compacts the list in place; kept never passes i, so nothing unread is overwritten. One or two
// indices left over at the end are cut as well and count as dropped: seven valid indices become
// six, and the result is true.
bool Mesh::DropBrokenTriangles(std::vector<std::uint32_t>& indices) const {
    std::size_t kept = 0, all = indices.size();
    for (std::size_t i = 0; i + 2 < all; i += 3) {
        std::uint32_t a = indices[i], b = indices[i + 1], c = indices[i + 2];
        if (std::max({a, b, c}) >= _vertices.size()) continue;
        indices[kept++] = a;
        indices[kept++] = b;
        indices[kept++] = c;
    }
    indices.resize(kept);
    return kept < all;
}

}  // namespace engine

#include "framework/extensions/Surfaces.h"

#include "engine/render/Material.h"
#include "engine/render/MeshRenderer.h"

#include <map>
#include <tuple>

namespace framework {

using engine::Vector3;

Vector3 ClosestPointOnLineSegment(const Vector3& a, const Vector3& b, const Vector3& p) {
    Vector3 line = b - a;
    float length = line.LengthSquared();
    return length == 0 ? a : engine::Lerp(a, b, Dot(p - a, line) / length);
}

std::vector<Vector3> SmoothNormals(const std::vector<Vector3>& vertices, std::vector<Vector3> normals) {
    std::map<std::tuple<float, float, float>, std::vector<std::size_t>> corners;
    for (std::size_t i = 0; i < vertices.size(); ++i)
        corners[{vertices[i].x, vertices[i].y, vertices[i].z}].push_back(i);
    for (const auto& [point, indices] : corners) {
        if (indices.size() < 2) continue;
        Vector3 sum;
        for (std::size_t i : indices) sum += normals[i];
        for (std::size_t i : indices) normals[i] = sum.Normalized();
    }
    return normals;
}

std::string GetMeshName(const engine::SceneObject& object) {
    auto* filter = object.Get<engine::MeshFilter>();
    return filter && filter->SharedMesh ? filter->SharedMesh->Name() : std::string();
}

std::int64_t GetMaterialsCombinationCode(const engine::SceneObject& object) {
    auto* renderer = object.Get<engine::MeshRenderer>();
    if (!renderer) return 0;
    std::int64_t code = 0;
    bool isFirst = true;
    for (const auto& material : renderer->Materials) {
        std::int64_t id = material ? material->Id() : 0;
        code += isFirst ? id : -id;
        isFirst = false;
    }
    return code;
}

}  // namespace framework

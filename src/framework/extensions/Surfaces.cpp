#include "framework/extensions/Surfaces.h"

#include "engine/materials/Material.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Shape.h"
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

/// The number of times that a ray enters the shape.
static int CountEntries(const engine::Shape& shape, const Vector3& from, const Vector3& to) {
    const float length = Distance(from, to);
    const Vector3 direction = (to - from).Normalized();
    int count = 0;
    for (float way = 0;; ++count) {
        const float next = shape.HitBy({from + direction * way, direction}, length - way);
        if (next > length - way) return count;
        way += next + 0.001f;  // or the same hit would be found again
    }
}

bool IsInCollider(const engine::Collider& collider, const Vector3& point) {
    const engine::Shape shape = collider.WorldShape();
    // An oblique ray, since one along a model's axis-aligned edges may miss both triangles.
    const Vector3 outside = shape.Around().Max + Vector3{1, 2.3f, 1.7f};
    // Rays hit front faces only, so exits are counted as entries of the reverse ray.
    return (CountEntries(shape, outside, point) + CountEntries(shape, point, outside)) % 2 == 1;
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

engine::Bounds GetAllChildrenBounds(const engine::SceneObject& object) {
    engine::Bounds all;
    for (const engine::Renderer* renderer : object.InChildren<engine::Renderer>())
        if (renderer->IsEnabled()) all.Join(renderer->Bounds());
    return all;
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

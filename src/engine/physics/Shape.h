#pragma once

#include "engine/physics/BoxTree.h"

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

namespace engine {

/// A model's triangles in model space, with a box tree over them. Colliders of the same model share it.
class TriangleSet {
public:
    TriangleSet() = default;
    /// Triangles with an index out of range are left out.
    TriangleSet(std::vector<Vector3> points, std::span<const std::uint32_t> corners);
    /// The convex hull of the points; empty when they are coplanar.
    static TriangleSet HullOf(std::span<const Vector3> points);

    struct Corners {
        std::uint32_t A, B, C;
    };
    const std::vector<Vector3>& Points() const { return _points; }
    const std::vector<Corners>& Triangles() const { return _triangles; }
    const BoxTree& Tree() const { return _tree; }
    const Bounds& Box() const { return _box; }

private:
    std::vector<Vector3> _points;
    std::vector<Corners> _triangles;
    Bounds _box;
    BoxTree _tree;
};

/// A collider's shape in world space, without a margin. All geometric queries on a single shape are here.
///
/// A convex shape is a core, spanned by `Edges` around `Center`, plus everything within `Radius` of the core.
struct Shape {
    enum class Kind : std::uint8_t { Ball, Capsule, Box, Triangle, Hull, Surface };

    static Shape Ball(const Vector3& center, float radius);
    /// `halfLine` leads from the centre to one end of the core.
    static Shape Capsule(const Vector3& center, const Vector3& halfLine, float radius);
    static Shape Box(const Vector3& center, const Vector3& halfExtents, const Quaternion& rotation);
    static Shape Triangle(const Vector3& a, const Vector3& b, const Vector3& c);
    /// A solid convex hull.
    static Shape Hull(const TriangleSet& triangles, const Matrix4x4& placement);
    /// The triangles alone, without inside. Rays pass through them from behind.
    static Shape Surface(const TriangleSet& triangles, const Matrix4x4& placement);

    Kind Kind = Kind::Ball;
    float Radius = 0;
    Vector3 Center;
    /// Of a capsule: the way from the centre to one end of the core. Of a box: its directions, `Extents` long. Of a
    /// triangle: its corners, seen from the centre. Of a hull or surface: the model's axes.
    Vector3 Edges[3];
    Vector3 Extents;
    const TriangleSet* Model = nullptr;

    BoxTree::Box Around() const;
    bool IsConvex() const { return Kind != Kind::Surface; }
    /// The distance at which the ray enters the shape; infinite when it misses, or starts inside.
    float HitBy(const Ray& ray, float length) const;
    /// The point itself when it is inside.
    Vector3 ClosestPoint(const Vector3& point) const;

    /// The support function: the core's farthest point in that direction, relative to the centre.
    Vector3 Farthest(const Vector3& direction) const;
    Vector3 ToWorld(const Vector3& modelPoint) const {
        return Center + Edges[0] * modelPoint.x + Edges[1] * modelPoint.y + Edges[2] * modelPoint.z;
    }
    /// Calls `visit` with each triangle near a world-space box, until it returns false.
    template <class Visit>
    void TrianglesNear(const BoxTree::Box& area, Visit&& visit) const {
        Model->Tree().Search(ToModel(area), [&](int index) {
            const auto [a, b, c] = Model->Triangles()[index];
            const auto& points = Model->Points();
            return visit(Triangle(ToWorld(points[a]), ToWorld(points[b]), ToWorld(points[c])));
        });
    }

private:
    BoxTree::Box ToModel(const BoxTree::Box& area) const;
};

/// Shapes that penetrate by less only touch, since items stand exactly on shelves and flush with each other.
inline constexpr float TouchingDepth = 0.001f;

/// The length of the shortest translation that separates the two; 0 when they are apart.
float DepthBetween(const Shape& a, const Shape& b);
/// Much faster than computing the depth.
bool Overlap(const Shape& a, const Shape& b, float by = TouchingDepth);

}  // namespace engine

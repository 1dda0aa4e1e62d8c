#pragma once

#include "engine/physics/BoxTree.h"

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

namespace engine {

/// Triangles in the space of their model, with the tree that finds them. Colliders that show the same model share it.
class TriangleSet {
public:
    TriangleSet() = default;
    /// Corners that don't exist are left out with their triangle.
    TriangleSet(std::vector<Vector3> points, std::span<const std::uint32_t> corners);
    /// The surface of the smallest solid without hollows around the points; without any points when they are all in a
    /// plane.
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

/// A body at its place in the world, as precise as 32 bits allow: no margin makes it larger. All that physics asks
/// about a body is answered here.
///
/// Convex kinds are a core that `Edges` span around `Center`, and all that lies within `Radius` of it.
struct Shape {
    enum class Kind : std::uint8_t { Ball, Capsule, Box, Triangle, Hull, Surface };

    static Shape Ball(const Vector3& center, float radius);
    /// `halfLine` leads from the centre to one end of the core.
    static Shape Capsule(const Vector3& center, const Vector3& halfLine, float radius);
    static Shape Box(const Vector3& center, const Vector3& halfExtents, const Quaternion& rotation);
    static Shape Triangle(const Vector3& a, const Vector3& b, const Vector3& c);
    /// All that the triangles enclose; they are a hull.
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
    /// Where a ray of that length first meets the outside; infinite when it doesn't, or begins inside.
    float HitBy(const Ray& ray, float length) const;
    /// The point itself when it is inside.
    Vector3 ClosestPoint(const Vector3& point) const;

    /// The core's farthest point that way, seen from the centre.
    Vector3 Farthest(const Vector3& direction) const;
    Vector3 ToWorld(const Vector3& modelPoint) const {
        return Center + Edges[0] * modelPoint.x + Edges[1] * modelPoint.y + Edges[2] * modelPoint.z;
    }
    /// The model's triangles near an area of the world, each as a shape, until `visit` answers false.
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

/// Shapes that are shifted into each other by less only touch: things stand exactly on shelves and flush with each
/// other.
inline constexpr float TouchingDepth = 0.001f;

/// The length of the shortest shift that parts the two; 0 when they are apart.
float DepthBetween(const Shape& a, const Shape& b);
/// Much quicker than the depth itself.
bool Overlap(const Shape& a, const Shape& b, float by = TouchingDepth);

}  // namespace engine

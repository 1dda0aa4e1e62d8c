/*
 * Builds collider shapes and answers geometric queries on a single one: bounds, support point,
 * closest point and ray entry. Shapes made of triangles refer to a shared set whose box tree lies
 * in model space, so search areas and rays are first carried there with the inverse of the shape's
 * axes. The simple kinds are solved directly in world space, relative to the centre. A closest
 * point on a hull or surface comes from repeated tree searches, whose triangles are turned into
 * world-space shapes and asked for their own closest points.
 */
#include "engine/physics/Shape.h"

#include <LinearMath/btConvexHullComputer.h>

#include <algorithm>
#include <cmath>

namespace engine {

// Infinity stands for "no hit", so the nearest of several results is simply their minimum.
static constexpr float Nowhere = std::numeric_limits<float>::infinity();

// Triangles.

TriangleSet::TriangleSet(std::vector<Vector3> points, std::span<const std::uint32_t> corners)
    : _points(std::move(points)) {
    // One or two leftover indices at the end form no triangle and are ignored.
    for (std::size_t i = 0; i + 2 < corners.size(); i += 3) {
        const Corners triangle{corners[i], corners[i + 1], corners[i + 2]};
        // The check uses the member, because the parameter has already been moved from.
        if (std::max({triangle.A, triangle.B, triangle.C}) >= _points.size()) continue;
        const Vector3 &a = _points[triangle.A], &b = _points[triangle.B], &c = _points[triangle.C];
        const BoxTree::Box box{Min(Min(a, b), c), Max(Max(a, b), c)};
        // The tree stores the position that the triangle is about to get in the list, so this must
        // come before the push. Skipped triangles leave no gap in the numbering.
        _tree.Insert(box, static_cast<int>(_triangles.size()));
        // The first box replaces the default bounds instead of growing them, so that the default
        // value doesn't become part of the result.
        if (_triangles.empty())
            _box = Bounds::FromMinMax(box.Min, box.Max);
        else
            _box.Encapsulate(Bounds::FromMinMax(box.Min, box.Max));
        _triangles.push_back(triangle);
    }
}

TriangleSet TriangleSet::HullOf(std::span<const Vector3> points) {
    btConvexHullComputer hull;
    // Fewer than four points can't enclose a volume. The hull then stays empty, both loops below
    // do nothing, and the first point of an empty span is never accessed.
    if (points.size() > 3) hull.compute(&points[0].x, sizeof(Vector3), static_cast<int>(points.size()), 0, 0);
    // Bullet's hull vertices are quantized, so the original ones are used.
    std::vector<Vector3> corners;
    // The corners keep the order of the hull's vertices, so the vertex numbers in the faces are
    // valid indices into this list.
    for (int i = 0; i < hull.vertices.size(); ++i) corners.push_back(points[hull.original_vertex_index[i]]);
    std::vector<std::uint32_t> triangles;
    for (int i = 0; i < hull.faces.size(); ++i) {
        // A fan around the face's first corner.
        const btConvexHullComputer::Edge* first = &hull.edges[hull.faces[i]];
        const auto start = static_cast<std::uint32_t>(first->getSourceVertex());
        // A face with the corners 0, 1, 2, 3 yields (0, 1, 2) and (0, 2, 3). The walk ends at the
        // edge that leads back to corner 0, since that one would give a triangle without area.
        for (auto* edge = first->getNextEdgeOfFace(); edge->getTargetVertex() != first->getSourceVertex();
             edge = edge->getNextEdgeOfFace()) {
            triangles.insert(triangles.end(), {start, static_cast<std::uint32_t>(edge->getSourceVertex()),
                                               static_cast<std::uint32_t>(edge->getTargetVertex())});
        }
    }
    return TriangleSet(std::move(corners), triangles);
}

// Construction.

Shape Shape::Ball(const Vector3& center, float radius) {
    Shape shape;
    shape.Kind = Kind::Ball;
    shape.Center = center;
    // A negative radius becomes 0, which leaves a single point.
    shape.Radius = std::max(radius, 0.0f);
    return shape;
}

Shape Shape::Capsule(const Vector3& center, const Vector3& halfLine, float radius) {
    Shape shape = Ball(center, radius);
    shape.Kind = Kind::Capsule;
    shape.Edges[0] = halfLine;
    return shape;
}

Shape Shape::Box(const Vector3& center, const Vector3& halfExtents, const Quaternion& rotation) {
    // A box without thickness would be entered and left at the same distance, which the ray test
    // counts as a miss. The minimum also replaces negative extents.
    constexpr float Thinnest = 1e-5f;
    Shape shape;
    shape.Kind = Kind::Box;
    shape.Center = center;
    shape.Extents = Max(halfExtents, Vector3{Thinnest, Thinnest, Thinnest});
    shape.Edges[0] = rotation * Vector3::Right;
    shape.Edges[1] = rotation * Vector3::Up;
    shape.Edges[2] = rotation * Vector3::Forward;
    return shape;
}

Shape Shape::Triangle(const Vector3& a, const Vector3& b, const Vector3& c) {
    Shape shape;
    shape.Kind = Kind::Triangle;
    // The corners are stored relative to their centroid, as the queries work with positions
    // relative to the centre.
    shape.Center = (a + b + c) / 3;
    shape.Edges[0] = a - shape.Center;
    shape.Edges[1] = b - shape.Center;
    shape.Edges[2] = c - shape.Center;
    return shape;
}

Shape Shape::Surface(const TriangleSet& triangles, const Matrix4x4& placement) {
    Shape shape;
    shape.Kind = Kind::Surface;
    shape.Center = placement.Position();
    // The columns keep their length, so the edges carry the scale as well as the rotation. Unlike
    // those of a box, they need not have unit length.
    for (int axis = 0; axis < 3; ++axis) shape.Edges[axis] = placement.Columns[axis].XYZ();
    // Only the address is kept, so the triangle set must outlive the shape.
    shape.Model = &triangles;
    return shape;
}

Shape Shape::Hull(const TriangleSet& triangles, const Matrix4x4& placement) {
    Shape shape = Surface(triangles, placement);
    shape.Kind = Kind::Hull;
    return shape;
}

// Model space.

namespace {

/// Transforms from world to model space. A model with a zero scale has no such transform.
struct IntoModel {
    Vector3 rows[3];
    bool exists;

    // Inverts the matrix whose columns are the three edges. Each row is the cross product of the
    // other two edges, divided by the volume they span. With a scale of 2 along x the volume is 2
    // and the first row (0.5, 0, 0), which halves x.
    explicit IntoModel(const Shape& shape) {
        const auto& [x, y, z] = shape.Edges;
        const float volume = Dot(x, Cross(y, z));
        // For perpendicular edges the volume is the product of the three scales, so a uniform
        // scale below about 0.0001 also counts as flat. The rows are not computed then, and
        // callers must check this flag before using them.
        exists = std::abs(volume) > 1e-12f;
        if (!exists) return;
        rows[0] = Cross(y, z) / volume;
        rows[1] = Cross(z, x) / volume;
        rows[2] = Cross(x, y) / volume;
    }
    // Applies no translation. For positions, the shape's centre must be subtracted first.
    Vector3 operator*(const Vector3& v) const { return {Dot(rows[0], v), Dot(rows[1], v), Dot(rows[2], v)}; }
};

}  // namespace

BoxTree::Box Shape::ToModel(const BoxTree::Box& area) const {
    const IntoModel into(*this);
    // The minimum lies above the maximum, so this box contains nothing.
    if (!into.exists) return {Vector3::One * Nowhere, Vector3::One * -Nowhere};
    const Vector3 center = into * ((area.Min + area.Max) / 2 - Center), half = (area.Max - area.Min) / 2;
    Vector3 reach;
    // The absolute values give the half size of a model-space box around the turned area. For a
    // turn by 45 degrees about one axis, half extents of 1 grow to about 1.41 on the other two.
    // The search may therefore also visit triangles slightly outside the area, but it misses none
    // inside.
    for (int axis = 0; axis < 3; ++axis)
        for (int of = 0; of < 3; ++of) reach[axis] += std::abs(into.rows[axis][of]) * half[of];
    return {center - reach, center + reach};
}

// Extent.

BoxTree::Box Shape::Around() const {
    // Starts with the radius and adds the core's reach on each axis. A capsule with the half line
    // (0, 1, 0) and radius 0.5 reaches (0.5, 1.5, 0.5). Kinds that don't set a radius start from
    // 0.
    Vector3 center = Center, reach{Radius, Radius, Radius};
    auto add = [&reach](const Vector3& edge, float times) {
        reach += Vector3{std::abs(edge.x), std::abs(edge.y), std::abs(edge.z)} * times;
    };
    switch (Kind) {
        case Kind::Ball: break;
        case Kind::Capsule: add(Edges[0], 1); break;
        case Kind::Box:
            for (int axis = 0; axis < 3; ++axis) add(Edges[axis], Extents[axis]);
            break;
        case Kind::Triangle:
            return {Center + Min(Min(Edges[0], Edges[1]), Edges[2]), Center + Max(Max(Edges[0], Edges[1]), Edges[2])};
        case Kind::Hull:
        case Kind::Surface:
            // Encloses the model's turned bounding box and not its points, which is quick but can
            // be larger than necessary.
            center = ToWorld(Model->Box().Center);
            for (int axis = 0; axis < 3; ++axis) add(Edges[axis], Model->Box().Extents()[axis]);
            break;
    }
    return {center - reach, center + reach};
}

// The radius is not included, so callers that need the outer surface must add it themselves.
Vector3 Shape::Farthest(const Vector3& direction) const {
    switch (Kind) {
        // A ball's core is its centre alone. A surface isn't convex and has no support point, so
        // it gets the same zero vector.
        case Kind::Ball:
        case Kind::Surface: break;
        case Kind::Capsule: return Dot(Edges[0], direction) < 0 ? -Edges[0] : Edges[0];
        case Kind::Box: {
            Vector3 corner;
            for (int axis = 0; axis < 3; ++axis)
                corner += Edges[axis] * (Dot(Edges[axis], direction) < 0 ? -Extents[axis] : Extents[axis]);
            return corner;
        }
        case Kind::Triangle:
            return *std::max_element(Edges, Edges + 3, [&direction](const Vector3& a, const Vector3& b) {
                return Dot(a, direction) < Dot(b, direction);
            });
        case Kind::Hull: {
            // Turning the direction once replaces transforming all points: the product of a model
            // point with this vector equals that of its world offset with the direction. It needs
            // no inverse, so it also works for a hull with a zero scale.
            const Vector3 inModel{Dot(Edges[0], direction), Dot(Edges[1], direction), Dot(Edges[2], direction)};
            const Vector3* farthest = nullptr;
            float most = -Nowhere;
            for (const Vector3& point : Model->Points())
                if (const float along = Dot(point, inModel); along > most) most = along, farthest = &point;
            return farthest ? ToWorld(*farthest) - Center : Vector3();
        }
    }
    return {};
}

// Closest points.

static Vector3 ClosestOnLine(const Vector3& a, const Vector3& b, const Vector3& point) {
    const Vector3 line = b - a;
    const float square = line.LengthSquared();
    // When both ends coincide, the division would be by zero. Otherwise the clamp keeps the result
    // between the ends: on a line from x = 0 to 4, a point at x = 6 gives 24 / 16 = 1.5, limited
    // to 1, which is the end.
    return square == 0 ? a : a + line * Clamp01(Dot(point - a, line) / square);
}

static Vector3 ClosestOnTriangle(const Vector3& a, const Vector3& b, const Vector3& c, const Vector3& point) {
    const Vector3 normal = Cross(b - a, c - a);
    auto isBeside = [&](const Vector3& from, const Vector3& to) {
        return Dot(Cross(to - from, point - from), normal) < 0;
    };
    // The point lies above or below the face when it is on the inner side of all three edges. A
    // triangle without area has no normal and is treated as its three edges.
    const bool onFace = normal.LengthSquared() > 0 && !isBeside(a, b) && !isBeside(b, c) && !isBeside(c, a);
    // The normal isn't normalized, so the division by its squared length makes up for that.
    if (onFace) return point - normal * (Dot(point - a, normal) / normal.LengthSquared());
    Vector3 closest = ClosestOnLine(a, b, point);
    for (const Vector3& other : {ClosestOnLine(b, c, point), ClosestOnLine(c, a, point)})
        if (DistanceSquared(other, point) < DistanceSquared(closest, point)) closest = other;
    return closest;
}

static Vector3 ClosestOnSurface(const Shape& shape, const Vector3& point) {
    const BoxTree::Box around = shape.Around();
    const float size = Distance(around.Min, around.Max);
    // The point clamped to the bounding box gives the least possible distance to start from, and
    // is the result when no triangle is found.
    Vector3 closest = Max(around.Min, Min(point, around.Max));
    // Written as a negation so that a NaN size ends here too, instead of entering the loop.
    if (!(size > 0)) return closest;
    // Searches the triangles in a growing radius around the point.
    for (float reach = Distance(closest, point) + size / 16;; reach *= 2) {
        float nearest = Nowhere;
        const Vector3 half{reach, reach, reach};
        shape.TrianglesNear({point - half, point + half}, [&](const Shape& triangle) {
            const Vector3 candidate = triangle.ClosestPoint(point);
            if (const float distance = Distance(candidate, point); distance < nearest)
                nearest = distance, closest = candidate;
            return true;
        });
        // The searched cube holds everything within `reach`, so a triangle found within that
        // distance can't be beaten. One found farther away, in a corner of the cube, may still be,
        // and the search is repeated at twice the size. The second condition ends it for models
        // without triangles or volume, once the cube is far larger than the shape.
        if (nearest <= reach || reach > 4 * (size + Distance(around.Min, point))) return closest;
    }
}

Vector3 Shape::ClosestPoint(const Vector3& point) const {
    const Vector3 from = point - Center;
    switch (Kind) {
        case Kind::Ball:
        case Kind::Capsule: {
            const Vector3 core = Kind == Kind::Ball ? Vector3() : ClosestOnLine(-Edges[0], Edges[0], from);
            const float distance = Distance(from, core);
            // A point at the core itself has distance 0 and is returned before the division. With
            // radius 1 and a distance of 4, the offset from the core is scaled by 1/4.
            return distance <= Radius ? point : Center + core + (from - core) * (Radius / distance);
        }
        case Kind::Box: {
            Vector3 closest = Center;
            bool isInside = true;
            for (int axis = 0; axis < 3; ++axis) {
                const float along = Dot(from, Edges[axis]);
                const float kept = Clamp(along, -Extents[axis], Extents[axis]);
                isInside &= along == kept;
                closest += Edges[axis] * kept;
            }
            // Inside, the point is returned unchanged and not rebuilt from its three coordinates,
            // which would add rounding errors.
            return isInside ? point : closest;
        }
        case Kind::Triangle: return Center + ClosestOnTriangle(Edges[0], Edges[1], Edges[2], from);
        // A hull's triangles are only its skin, so a point inside must be recognized first, here
        // as a ball without radius and with no tolerance.
        case Kind::Hull: return Overlap(Ball(point, 0), *this, 0) ? point : ClosestOnSurface(*this, point);
        case Kind::Surface: return ClosestOnSurface(*this, point);
    }
    return point;
}

// Rays.

static float HitOnBall(const Vector3& fromCenter, const Vector3& direction, float radius) {
    // Measured from the line's closest point, which stays precise for distant rays.
    const float along = -Dot(fromCenter, direction);
    // The squared distance between the ray's line and the centre. This requires a direction of
    // unit length.
    const float beside = (fromCenter + direction * along).LengthSquared();
    if (along < 0 || beside > radius * radius || fromCenter.LengthSquared() < radius * radius) return Nowhere;
    // A ray from 5 units away that passes 0.6 beside the centre of a ball with radius 1 hits at 5
    // - sqrt(1 - 0.36) = 4.2. The maximum absorbs rounding when the ray starts right on the ball.
    return std::max(along - std::sqrt(radius * radius - beside), 0.0f);
}

static float HitOnCapsule(const Shape& shape, const Ray& ray) {
    const float half = shape.Edges[0].Length();
    const Vector3 from = ray.Origin - shape.Center;
    if (half == 0) return HitOnBall(from, ray.Direction, shape.Radius);
    // Relies on ClosestPoint returning a point inside the capsule unchanged, so that the
    // difference is exactly 0.
    if ((shape.ClosestPoint(ray.Origin) - ray.Origin).LengthSquared() == 0) return Nowhere;
    // The side, seen along the core, is a circle.
    const Vector3 axis = shape.Edges[0] / half;
    auto across = [&axis](const Vector3& v) { return v - axis * Dot(v, axis); };
    const Vector3 direction = across(ray.Direction), origin = across(from);
    // A ray almost parallel to the core can't be tested against the side and goes straight to the
    // two ends.
    if (const float pace = direction.Length(); pace > 1e-6f) {
        const Vector3 unit = direction / pace;
        const float along = -Dot(origin, unit);
        const float beside = (origin + unit * along).LengthSquared(), square = shape.Radius * shape.Radius;
        // The end balls lie within the endless cylinder around the core, so a line that passes
        // beside it misses them as well.
        if (beside > square) return Nowhere;
        // The division converts from the flattened view back to the ray: at a pace of 0.5, a
        // flattened distance of 2 is 4 along the ray.
        const float distance = (along - std::sqrt(square - beside)) / pace;
        if (distance >= 0 && std::abs(Dot(from + ray.Direction * distance, axis)) <= half) return distance;
    }
    return std::min(HitOnBall(from - shape.Edges[0], ray.Direction, shape.Radius),
                    HitOnBall(from + shape.Edges[0], ray.Direction, shape.Radius));
}

static float HitOnBox(const Shape& shape, const Ray& ray) {
    const Vector3 from = ray.Origin - shape.Center;
    // The ray is inside the box while it is between both planes of each axis, so the latest entry
    // and the earliest exit count. From x = -5 towards a centred box with half extent 1, it enters
    // at 4 and leaves at 6.
    float in = -Nowhere, out = Nowhere;
    for (int axis = 0; axis < 3; ++axis) {
        const float start = Dot(from, shape.Edges[axis]), pace = Dot(ray.Direction, shape.Edges[axis]);
        const float half = shape.Extents[axis];
        if (std::abs(pace) < 1e-7f) {
            // A ray parallel to these planes must already run between them. One that glides
            // exactly along a face misses.
            if (std::abs(start) >= half) return Nowhere;
            continue;
        }
        in = std::max(in, (pace > 0 ? -half - start : half - start) / pace);
        out = std::min(out, (pace > 0 ? half - start : -half - start) / pace);
    }
    // A negative entry means that the ray starts inside or has the box behind it.
    return in >= 0 && in < out ? in : Nowhere;
}

/// Ray-triangle intersection, from the clockwise front only. The result is in units of `direction`, which may have any
/// length.
static float HitOnTriangle(const Vector3& a, const Vector3& b, const Vector3& c, const Vector3& origin,
                           const Vector3& direction) {
    const Vector3 ab = b - a, ac = c - a, from = origin - a;
    const Vector3 normal = Cross(ab, ac);
    const float towards = -Dot(normal, direction);
    // Also rejects rays parallel to the triangle and triangles without area, so the division at
    // the end is never by zero.
    if (towards <= 0) return Nowhere;
    // Still multiplied by `towards`, which saves the division for misses. With a normal of length
    // 4 and a head-on unit ray from 3 units away, this is 12, `towards` is 4, and the result 3.
    const float distance = Dot(normal, from);
    if (distance < 0) return Nowhere;
    // A small tolerance, so that a ray can't slip between two adjacent triangles.
    const float rim = -1e-6f * towards;
    const Vector3 turned = Cross(from, direction);
    // The weights of b and c, also multiplied by `towards`. The ray is inside when neither is
    // negative and their sum doesn't exceed `towards`.
    const float u = Dot(ac, turned), v = -Dot(ab, turned);
    return u >= rim && v >= rim && u + v <= towards - rim ? distance / towards : Nowhere;
}

float Shape::HitBy(const Ray& ray, float length) const {
    float hit = Nowhere;
    switch (Kind) {
        case Kind::Ball: hit = HitOnBall(ray.Origin - Center, ray.Direction, Radius); break;
        case Kind::Capsule: hit = HitOnCapsule(*this, ray); break;
        case Kind::Box: hit = HitOnBox(*this, ray); break;
        case Kind::Triangle:
            hit = HitOnTriangle(Edges[0], Edges[1], Edges[2], ray.Origin - Center, ray.Direction);
            break;
        case Kind::Hull:
        case Kind::Surface: {
            const IntoModel into(*this);
            if (!into.exists) return Nowhere;
            // The direction is deliberately not normalized, so that distances along it remain
            // world distances. At scale 2 it has length 0.5, and a hit 5 model units away is
            // reported as 10.
            const Ray inModel{into * (ray.Origin - Center), into * ray.Direction};
            Model->Tree().Along(inModel, length, [&](int index, float nearest) {
                const auto [a, b, c] = Model->Triangles()[index];
                const auto& points = Model->Points();
                const float at = HitOnTriangle(points[a], points[b], points[c], inModel.Origin, inModel.Direction);
                if (at < hit) hit = at;
                // Returns the shorter range, so that the tree can skip boxes behind the nearest
                // hit so far.
                return std::min(hit, nearest);
            });
            break;
        }
    }
    return hit <= length ? hit : Nowhere;
}

}  // namespace engine

#include "engine/physics/Shape.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace engine {

namespace {

/// Asks for the exact depth. Other callers pass a threshold, and get an answer as soon as it is certain which side of
/// it the depth is on. NaN compares false with everything, so nothing stops early.
constexpr double Exactly = std::numeric_limits<double>::quiet_NaN();

/// Double precision, since a depth is a small difference of large numbers.
struct Point {
    double x = 0, y = 0, z = 0;

    Point() = default;
    Point(double x, double y, double z) : x(x), y(y), z(z) {}
    Point(const Vector3& v) : x(v.x), y(v.y), z(v.z) {}
    Vector3 Rounded() const { return {static_cast<float>(x), static_cast<float>(y), static_cast<float>(z)}; }
    double Length() const { return std::sqrt(x * x + y * y + z * z); }
    Point operator-() const { return {-x, -y, -z}; }
    Point operator+(const Point& b) const { return {x + b.x, y + b.y, z + b.z}; }
    Point operator-(const Point& b) const { return {x - b.x, y - b.y, z - b.z}; }
    Point operator*(double factor) const { return {x * factor, y * factor, z * factor}; }
    bool operator==(const Point&) const = default;
};
double Dot(const Point& a, const Point& b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
Point Cross(const Point& a, const Point& b) {
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}

// Boxes.

/// SAT: two boxes are separated along a face normal of one of them, or along the cross product of two edges.
double SatDepth(const Shape& a, const Shape& b, double enough) {
    const Point apart = Point(b.Center) - Point(a.Center);
    double turn[3][3], size[3][3], way[3];  // b's axes in a's frame
    for (int i = 0; i < 3; ++i) {
        way[i] = Dot(apart, a.Edges[i]);
        for (int j = 0; j < 3; ++j) {
            turn[i][j] = Dot(Point(a.Edges[i]), b.Edges[j]);
            size[i][j] = std::abs(turn[i][j]);
        }
    }
    double depth = std::numeric_limits<double>::infinity();
    auto isParted = [&](double reach, double distance) {
        depth = std::min(depth, reach - std::abs(distance));
        return depth <= enough;
    };
    const Vector3 &ha = a.Extents, &hb = b.Extents;
    for (int i = 0; i < 3; ++i)
        if (isParted(ha[i] + hb.x * size[i][0] + hb.y * size[i][1] + hb.z * size[i][2], way[i])) return depth;
    for (int j = 0; j < 3; ++j) {
        const double distance = way[0] * turn[0][j] + way[1] * turn[1][j] + way[2] * turn[2][j];
        if (isParted(hb[j] + ha.x * size[0][j] + ha.y * size[1][j] + ha.z * size[2][j], distance)) return depth;
    }
    for (int i = 0; i < 3; ++i) {
        const int i1 = (i + 1) % 3, i2 = (i + 2) % 3;
        for (int j = 0; j < 3; ++j) {
            const double length = std::hypot(turn[i1][j], turn[i2][j]);
            if (length < 1e-4) continue;  // parallel edges: the face normals cover this case
            const int j1 = (j + 1) % 3, j2 = (j + 2) % 3;
            const double reach =
                ha[i1] * size[i2][j] + ha[i2] * size[i1][j] + hb[j1] * size[i][j2] + hb[j2] * size[i][j1];
            if (isParted(reach / length, (way[i2] * turn[i1][j] - way[i1] * turn[i2][j]) / length)) return depth;
        }
    }
    return depth;
}

// Any two cores.

/// The Minkowski difference of two cores. They intersect when it contains the origin, and the origin's distance to its
/// surface is the penetration depth.
struct MinkowskiDifference {
    const Shape& a;
    const Shape& b;
    Point apart = Point(a.Center) - Point(b.Center);

    Point Farthest(const Point& direction) const {
        const Vector3 way = (direction * (1 / direction.Length())).Rounded();
        return apart + Point(a.Farthest(way)) - Point(b.Farthest(-way));
    }
};

/// GJK's simplex: a point, line, triangle or tetrahedron of the Minkowski difference.
struct Simplex {
    std::array<Point, 4> points;
    int count = 0;

    void Add(const Point& point) { points[count++] = point; }

    /// The point nearest to the origin; vertices that don't support it are dropped. A tetrahedron around the origin
    /// stays whole.
    Point Nearest() {
        if (count == 4 && HasZeroInside()) return {};
        const Simplex whole = *this;
        const auto& p = whole.points;
        Point nearest;
        double least = std::numeric_limits<double>::infinity();
        auto consider = [&](const Simplex& part, const Point& point) {
            if (const double distance = Dot(point, point); distance < least)
                least = distance, *this = part, nearest = point;
        };
        for (int i = 0; i < whole.count; ++i) {
            consider({{p[i]}, 1}, p[i]);
            for (int j = 0; j < i; ++j) {
                OnLine(p[i], p[j], consider);
                for (int k = 0; k < j; ++k) OnTriangle(p[i], p[j], p[k], consider);
            }
        }
        return nearest;
    }

private:
    template <class Consider>
    static void OnLine(const Point& a, const Point& b, Consider& consider) {
        const Point line = b - a;
        const double square = Dot(line, line), at = -Dot(a, line);
        if (at > 0 && at < square) consider({{a, b}, 2}, a + line * (at / square));
    }
    template <class Consider>
    static void OnTriangle(const Point& a, const Point& b, const Point& c, Consider& consider) {
        const Point normal = Cross(b - a, c - a);
        const double square = Dot(normal, normal);
        if (square == 0) return;
        if (Dot(Cross(a, b), normal) <= 0 || Dot(Cross(b, c), normal) <= 0 || Dot(Cross(c, a), normal) <= 0) return;
        consider({{a, b, c}, 3}, normal * (Dot(a, normal) / square));
    }
    bool HasZeroInside() const {
        for (int i = 0; i < 4; ++i) {
            const Point &a = points[(i + 1) % 4], &b = points[(i + 2) % 4], &c = points[(i + 3) % 4];
            const Point normal = Cross(b - a, c - a);
            const double ofZero = -Dot(a, normal), ofLast = Dot(points[i] - a, normal);
            if (ofLast == 0 || ofZero * ofLast < 0) return false;
        }
        return true;
    }
};

constexpr double Precise = 1e-6;

/// GJK: the distance between the cores, or 0 when they intersect, and then the simplex contains the origin. Stops early
/// once the distance is known to exceed `reach`.
double GjkDistance(const MinkowskiDifference& difference, double reach, Simplex& simplex) {
    Point nearest = difference.apart;
    if (Dot(nearest, nearest) == 0) nearest = {1, 0, 0};
    nearest = difference.Farthest(-nearest);
    simplex.Add(nearest);
    for (int round = 0; round < 64; ++round) {
        const double distance = nearest.Length();
        if (distance < Precise) return 0;
        const Point next = difference.Farthest(-nearest);
        const double atLeast = Dot(next, nearest) / distance;
        if (atLeast > reach) return atLeast;
        if (distance - atLeast < Precise) return distance;
        if (std::find(simplex.points.begin(), simplex.points.begin() + simplex.count, next) !=
            simplex.points.begin() + simplex.count)
            return distance;
        simplex.Add(next);
        nearest = simplex.Nearest();
        if (simplex.count == 4) return 0;
    }
    return nearest.Length();
}

/// Extends a simplex to a tetrahedron; false when the Minkowski difference is flat.
bool ExtendToTetrahedron(const MinkowskiDifference& difference, Simplex& simplex) {
    auto& p = simplex.points;
    auto tryTo = [&](const Point& direction, auto&& distance) {
        const Point found = difference.Farthest(direction);
        if (distance(found) < Precise) return false;
        simplex.Add(found);
        return true;
    };
    const std::array<Point, 3> axes{Point(1, 0, 0), Point(0, 1, 0), Point(0, 0, 1)};
    if (simplex.count == 1) {
        auto fromPoint = [&](const Point& q) { return (q - p[0]).Length(); };
        for (const Point& axis : axes)
            if (tryTo(axis, fromPoint) || tryTo(-axis, fromPoint)) break;
    }
    if (simplex.count == 2) {
        const Point line = (p[1] - p[0]) * (1 / (p[1] - p[0]).Length());
        auto fromLine = [&](const Point& q) { return Cross(q - p[0], line).Length(); };
        for (const Point& axis : axes) {
            const Point side = Cross(line, axis);
            if (side.Length() > 0.1 && (tryTo(side, fromLine) || tryTo(-side, fromLine))) break;
        }
    }
    if (simplex.count == 3) {
        const Point normal = Cross(p[1] - p[0], p[2] - p[0]);
        if (normal.Length() == 0) return false;
        auto fromPlane = [&](const Point& q) { return std::abs(Dot(q - p[0], normal)) / normal.Length(); };
        if (!tryTo(normal, fromPlane)) tryTo(-normal, fromPlane);
    }
    return simplex.count == 4;
}

/// EPA: expands a polytope inside the Minkowski difference to find the penetration depth.
class Epa {
public:
    Epa(const MinkowskiDifference& difference, const Simplex& start) : _differences(difference) {
        std::copy(start.points.begin(), start.points.end(), _corners.begin());
        const auto& c = start.points;
        const bool isMirrored = Dot(Cross(c[1] - c[0], c[2] - c[0]), c[3] - c[0]) > 0;
        for (auto [i, j, k] : {std::array{0, 1, 2}, {0, 3, 1}, {0, 2, 3}, {1, 3, 2}})
            isMirrored ? AddSide(i, k, j) : AddSide(i, j, k);
    }

    double Depth(double enough) {
        double atMost = std::numeric_limits<double>::infinity();
        while (true) {
            const Side& nearest =
                *std::min_element(_sides.begin(), _sides.begin() + _sideCount,
                                  [](const Side& a, const Side& b) { return a.distance < b.distance; });
            if (nearest.distance > enough) return nearest.distance;
            const Point next = _differences.Farthest(nearest.normal);
            const double reach = Dot(next, nearest.normal);
            atMost = std::min(atMost, reach);
            if (atMost <= enough || reach - nearest.distance < Precise || !Include(next)) return atMost;
        }
    }

private:
    static constexpr int MostCorners = 100, MostSides = 2 * MostCorners;
    struct Side {
        std::array<int, 3> corners;
        Point normal;
        double distance;  ///< from 0
    };

    void AddSide(int a, int b, int c) {
        const Point normal = Cross(_corners[b] - _corners[a], _corners[c] - _corners[a]);
        const double length = normal.Length();
        _sides[_sideCount++] = {{a, b, c}, normal * (1 / length), Dot(normal, _corners[a]) / length};
    }

    /// Replaces the faces visible from the point by a fan from it to their horizon; false when the face list is full.
    bool Include(const Point& point) {
        // Coplanar faces are removed too; otherwise new faces could be degenerate.
        constexpr double InPlane = 1e-10;
        std::array<std::array<int, 2>, 3 * MostSides> rim;
        int rimCount = 0;
        const auto kept = std::remove_if(_sides.begin(), _sides.begin() + _sideCount, [&](const Side& side) {
            if (Dot(side.normal, point - _corners[side.corners[0]]) < -InPlane) return false;
            for (int i = 0; i < 3; ++i) {
                const std::array edge{side.corners[i], side.corners[(i + 1) % 3]}, back{edge[1], edge[0]};
                // An edge between two removed faces is not on the horizon.
                const auto end = rim.begin() + rimCount, shared = std::find(rim.begin(), end, back);
                if (shared == end)
                    rim[rimCount++] = edge;
                else
                    *shared = rim[--rimCount];
            }
            return true;
        });
        _sideCount = static_cast<int>(kept - _sides.begin());
        if (_cornerCount == MostCorners || _sideCount + rimCount > MostSides) return false;
        _corners[_cornerCount] = point;
        for (int i = 0; i < rimCount; ++i) AddSide(rim[i][0], rim[i][1], _cornerCount);
        ++_cornerCount;
        return rimCount > 0;
    }

    const MinkowskiDifference& _differences;
    std::array<Point, MostCorners> _corners;
    std::array<Side, MostSides> _sides;
    int _cornerCount = 4, _sideCount = 0;
};

double ConvexDepth(const Shape& a, const Shape& b, double enough) {
    if (a.Kind == Shape::Kind::Box && b.Kind == Shape::Kind::Box) return SatDepth(a, b, enough);
    const MinkowskiDifference difference{a, b};
    const double around = static_cast<double>(a.Radius) + b.Radius;
    Simplex simplex;
    if (const double apart = GjkDistance(difference, around, simplex); apart > 0) return around - apart;
    if (around > enough || !ExtendToTetrahedron(difference, simplex)) return around;
    return around + Epa(difference, simplex).Depth(enough - around);
}

double Between(const Shape& a, const Shape& b, double enough) {
    if (a.IsConvex() && b.IsConvex()) return ConvexDepth(a, b, enough);
    if (a.IsConvex()) return Between(b, a, enough);
    // The depth of a triangle mesh is that of its deepest triangle.
    double depth = 0;
    a.TrianglesNear(b.Around(), [&](const Shape& triangle) {
        depth = std::max(depth, Between(triangle, b, enough));
        return !(depth > enough);
    });
    return depth;
}

}  // namespace

float DepthBetween(const Shape& a, const Shape& b) { return static_cast<float>(std::max(Between(a, b, Exactly), 0.0)); }
bool Overlap(const Shape& a, const Shape& b, float by) { return Between(a, b, by) > by; }

}  // namespace engine

/*
 * Builds plain solids as triangle meshes: a soft box, a turned shape, an extruded outline and a
 * tube. Each builder lays out rows and columns of vertices with normals and lengths for texture
 * coordinates, and AddGrid joins them into triangles that run clockwise when seen from outside.
 * Outlines first pass through RoundCorners, which turns corners into arcs and notes the direction
 * that each point faces. Pieces decides how finely an arc is divided. Nothing is kept between
 * calls: each builder fills a Form of its own and returns it.
 */
#include "engine/models/Shapes.h"

#include "engine/maths/Matrix.h"

#include <algorithm>

namespace engine {

namespace {

/// How many segments an arc of that radius and angle needs to look round at the game's usual zoom.
int Pieces(float radius, float angle) {
    // Grows with the angle and with the root of the radius: a quarter turn takes 3 segments at
    // radius 0.25 and 5 at radius 1. A radius of 0 still gives one, so callers can divide by the
    // result.
    return std::clamp(static_cast<int>(std::ceil(angle / (Pi / 2) * (1 + 4 * std::sqrt(radius)))), 1, 12);
}

// Keeps the three arrays equally long, so that one index serves them all, and returns the index of
// the new vertex.
std::uint32_t AddVertex(Form& shape, const Vector3& position, const Vector3& normal, Vector2 uv) {
    shape.Vertices.push_back(position);
    shape.Normals.push_back(normal);
    shape.UVs.push_back(uv);
    return static_cast<std::uint32_t>(shape.Vertices.size() - 1);
}

/// Triangulates a grid of vertices stored row by row from `first`. Seen from outside, rows go up and columns to the
/// right. Degenerate triangles are left out.
void AddGrid(Form& shape, std::uint32_t first, int rows, int columns) {
    auto add = [&shape](std::uint32_t a, std::uint32_t b, std::uint32_t c) {
        const auto& v = shape.Vertices;
        // The cross product is twice the triangle's area. Rows that shrink to a point, as at the
        // tip of a tube, and points that share a place give triangles without area, which builders
        // may therefore produce freely.
        if (Cross(v[b] - v[a], v[c] - v[a]).LengthSquared() > 1e-14f)
            shape.Indices.insert(shape.Indices.end(), {a, b, c});
    };
    for (int row = 0; row + 1 < rows; ++row)
        for (int column = 0; column + 1 < columns; ++column) {
            // With 3 columns, the cell at row 1, column 0 has its lower left corner at first + 3
            // and its upper left one at first + 6; the triangles are (3, 6, 7) and (3, 7, 4),
            // counted from first.
            std::uint32_t lower = first + static_cast<std::uint32_t>(row * columns + column);
            std::uint32_t upper = lower + static_cast<std::uint32_t>(columns);
            add(lower, upper, upper + 1);
            add(lower, upper + 1, lower + 1);
        }
}

/// A point of an outline whose corners have been rounded, with the direction that it faces.
struct Profile {
    Vector2 position, normal;
    float length;  ///< along the outline up to here
};

// A quarter turn clockwise: (1, 0) becomes (0, -1). This is the outer side of a counter-clockwise
// outline, and of one that climbs at the right of the axis.
Vector2 RightOf(Vector2 direction) { return {direction.y, -direction.x}; }

// Gives one point for an open end or a nearly straight corner, two for a sharp corner and an arc
// for any other. Normals point to the right of the direction of travel, so the order of the
// outline decides which side is outside.
std::vector<Profile> RoundCorners(std::span<const OutlinePoint> outline, float radius, bool isClosed) {
    std::vector<Profile> result;
    auto add = [&result](Vector2 position, Vector2 normal) {
        float length = result.empty() ? 0 : result.back().length + Distance(result.back().position, position);
        result.push_back({position, normal, length});
    };
    int count = static_cast<int>(outline.size());
    for (int i = 0; i < count; ++i) {
        Vector2 corner = outline[i].Position;
        bool isStart = !isClosed && i == 0, isEnd = !isClosed && i == count - 1;
        Vector2 in = corner - outline[(i + count - 1) % count].Position,
                out = outline[(i + 1) % count].Position - corner;
        // An open end has one line only, so it faces as that line does. The other difference wraps
        // around to the far end of the outline and must not be used here.
        if (isStart || isEnd) {
            add(corner, RightOf((isStart ? out : in).Normalized()));
            continue;
        }
        Vector2 from = in.Normalized(), to = out.Normalized();
        float turn = Angle(from, to) * DegreesToRadians;
        if (turn < 0.01f) {
            add(corner, RightOf(from));
            continue;
        }
        // Neighbouring corners share the line between them; an open outline's end needs nothing of it.
        float inRoom = in.Length() * (!isClosed && i == 1 ? 1 : 0.5f);
        float outRoom = out.Length() * (!isClosed && i == count - 2 ? 1 : 0.5f);
        // A negative radius stands for the common one, while 0 asks for a sharp corner.
        float wanted = outline[i].Radius >= 0 ? outline[i].Radius : radius;
        // The distance from the corner at which the arc leaves the line. For a right angle it
        // equals the radius. If radius 1 is wanted between lines of length 1.2 that are shared
        // with other corners, the room is 0.6, and the radius shrinks to 0.6 as well.
        float cut = std::min({wanted * std::tan(turn / 2), inRoom, outRoom});
        // Two points in one place, each with the normal of its own line, keep the edge hard in the
        // shading. The strip between them has no area, and AddGrid drops it.
        if (cut < 1e-4f) {
            add(corner, RightOf(from));
            add(corner, RightOf(to));
            continue;
        }
        float actual = cut / std::tan(turn / 2);
        float side = from.x * to.y - from.y * to.x > 0 ? 1 : -1;  // 1: the curve goes to the left
        // The centre lies at the inner side of the turn, but normals keep pointing right. In a
        // turn to the right the arc is therefore on the side of the centre opposite to the normal,
        // hence the factor `side` below.
        Vector2 start = corner - from * cut, centre = start - RightOf(from) * (side * actual);
        // Both ends of the arc are included, so that it joins the straight lines with their own
        // normals.
        for (int pieces = Pieces(actual, turn), k = 0; k <= pieces; ++k) {
            float angle = side * turn * static_cast<float>(k) / static_cast<float>(pieces);
            Vector2 right = RightOf(from);
            Vector2 normal{right.x * std::cos(angle) - right.y * std::sin(angle),
                           right.x * std::sin(angle) + right.y * std::cos(angle)};
            add(centre + normal * (side * actual), normal);
        }
    }
    return result;
}

// The shoelace formula: positive when the points run counter-clockwise. The unit square from (0,
// 0) by way of (1, 0) sums to 2 and gives 1.
float SignedArea(std::span<const Vector2> polygon) {
    float area = 0;
    for (std::size_t i = 0; i < polygon.size(); ++i) {
        Vector2 a = polygon[i], b = polygon[(i + 1) % polygon.size()];
        area += a.x * b.y - b.x * a.y;
    }
    return area / 2;
}

/// Ear clipping of a simple counter-clockwise polygon.
std::vector<std::uint32_t> Triangulate(std::span<const Vector2> polygon) {
    // `left` holds the indices of the corners not yet cut off. Each round removes one and adds one
    // triangle, so n points give n - 2 triangles, and fewer than three give none.
    std::vector<std::uint32_t> left(polygon.size()), triangles;
    for (std::size_t i = 0; i < left.size(); ++i) left[i] = static_cast<std::uint32_t>(i);
    auto turns = [&](std::uint32_t a, std::uint32_t b, std::uint32_t c) {
        Vector2 ab = polygon[b] - polygon[a], ac = polygon[c] - polygon[a];
        return ab.x * ac.y - ab.y * ac.x;
    };
    while (left.size() > 2) {
        std::size_t count = left.size(), ear = 0;
        for (; ear < count; ++ear) {
            std::uint32_t a = left[(ear + count - 1) % count], b = left[ear], c = left[(ear + 1) % count];
            // Only a corner that turns left can be an ear; a straight or inward one is passed
            // over.
            if (turns(a, b, c) <= 0) continue;
            // No other remaining point may lie in the triangle or on its border. Points are
            // compared by index, so a second point at the same place as a corner also counts as
            // being in the way.
            bool isFree = std::none_of(left.begin(), left.end(), [&](std::uint32_t p) {
                return p != a && p != b && p != c && turns(a, b, p) >= 0 && turns(b, c, p) >= 0 && turns(c, a, p) >= 0;
            });
            if (isFree) break;
        }
        // Cutting a corner all the same shortens the list, without which the loop would not end.
        if (ear == count) ear = 0;  // what is left has no area
        triangles.insert(triangles.end(), {left[(ear + count - 1) % count], left[ear], left[(ear + 1) % count]});
        left.erase(left.begin() + static_cast<std::ptrdiff_t>(ear));
    }
    return triangles;
}

/// Blows a box up like a cushion: the middle of each side comes out, the large ones by `puff`, the small ones less.
void Swell(Form& shape, const Vector3& half, float puff) {
    float largest = std::max({half.x, half.y, half.z});
    for (std::size_t i = 0; i < shape.Vertices.size(); ++i) {
        // The place runs from -1 to 1 along each axis, so the box must still be centred on the
        // origin and no half size may be zero. `rest` falls to 0 at the sides, which holds the
        // edges of the box still.
        Vector3 place = shape.Vertices[i] / half, rest = Vector3::One - place * place, moved;
        Matrix4x4 change;  // the local Jacobian, to transform the normal
        for (int axis = 0; axis < 3; ++axis) {
            int a = (axis + 1) % 3, b = (axis + 2) % 3;
            // The smaller extent of a side decides how far it comes out. With half sizes (2, 1, 2)
            // and a puff of 0.3, top and bottom move by 0.3 in the middle and the other four sides
            // by 0.15.
            float way = puff * std::min(half[a], half[b]) / largest;
            moved[axis] = way * place[axis] * rest[a] * rest[b];
            change.Columns[axis][axis] += way / half[axis] * rest[a] * rest[b];
            // Columns[a][axis] tells how the shift along `axis` changes with the position along
            // `a`. These terms are the derivatives of `moved` and must change together with its
            // formula.
            change.Columns[a][axis] -= 2 * way * place[axis] * place[a] / half[a] * rest[b];
            change.Columns[b][axis] -= 2 * way * place[axis] * place[b] / half[b] * rest[a];
        }
        shape.Vertices[i] += moved;
        // The inverse transpose keeps a normal at right angles to the surface even where the
        // swelling stretches the axes unequally.
        shape.Normals[i] = change.Inverse().Transposed().Vector(shape.Normals[i]).Normalized();
    }
}

}  // namespace

// Each of the six sides is a grid that reaches half way round its edges, where it meets the next
// side with the same normals. A vertex is a point on an inner box, pushed out by the radius along
// its normal.
Form RoundedBox(const Vector3& size, float radius, float puff) {
    radius = std::min({radius, size.x / 2, size.y / 2, size.z / 2});
    Vector3 inner = size / 2 - Vector3::One * radius;

    // Along an edge: half a corner, the flat part, half a corner. Each step is a direction and where it is on the flat
    // part, whose pieces are small enough for light to differ from one to the next.
    struct Step {
        float slope, side;
    };
    // Half a corner is 45 degrees, which takes 3 pieces at radius 1. Without a radius there are
    // none, and each end of the flat part is a single step.
    int pieces = radius > 0 ? std::max(1, Pieces(radius, Pi / 4)) : 0;
    auto stepsAlong = [&](const Vector3& direction) {
        std::vector<Step> steps;
        // The tangent spaces the normals at equal angles: 3 pieces give slopes of 0, 0.27, 0.58
        // and 1. At 1 the normal leans as far to the next side as to this one.
        auto slope = [pieces](int k) { return std::tan(Pi / 4 * static_cast<float>(k) / std::max(pieces, 1)); };
        for (int k = -pieces; k <= 0; ++k) steps.push_back({slope(k), -1});
        float length = std::abs(Dot(direction, inner)) * 2;
        // A swollen side is curved and gets 5 pieces whatever its length. A flat one of length 4
        // gets 4, with steps between them at -0.5, 0 and 0.5.
        int flatPieces = puff > 0 ? 5 : std::clamp(CeilToInt(length / 1.1f), 1, 10);
        for (int k = 1; k < flatPieces; ++k)
            steps.push_back({0, 2 * static_cast<float>(k) / static_cast<float>(flatPieces) - 1});
        for (int k = 0; k <= pieces; ++k) steps.push_back({slope(k), 1});
        return steps;
    };

    static constexpr Vector3 fronts[] = {Vector3::Right, Vector3::Left,    Vector3::Up,
                                         Vector3::Down,  Vector3::Forward, Vector3::Back};
    Form shape;
    for (const Vector3& front : fronts) {
        // The top and bottom face along y, so they need another direction as their up.
        Vector3 up = front.y != 0 ? Vector3::Forward : Vector3::Up;
        Vector3 right = Cross(up, front) * -1;
        auto first = static_cast<std::uint32_t>(shape.Vertices.size());
        auto rows = stepsAlong(up), columns = stepsAlong(right);
        for (const Step& v : rows)
            for (const Step& u : columns) {
                Vector3 normal = (front + right * u.slope + up * v.slope).Normalized();
                // The three directions lie along different axes, so their sum has components from
                // -1 to 1, which the product scales to the inner box.
                Vector3 position = (front + right * u.side + up * v.side) * inner + normal * radius;
                AddVertex(shape, position, normal, {Dot(position, right), Dot(position, up)});
            }
        AddGrid(shape, first, static_cast<int>(rows.size()), static_cast<int>(columns.size()));
    }
    // Swell measures from the centre of the box, so lifting it has to come afterwards. The rim of
    // a swollen underside then stands near y = 0, and its middle bulges below.
    if (puff > 0) Swell(shape, size / 2, puff);
    for (Vector3& vertex : shape.Vertices) vertex.y += size.y / 2;
    return shape;
}

// Each point of the rounded outline becomes a row around the axis. The outline must run upwards on
// the outside, or normals and triangles would face inward.
Form Lathe(std::span<const OutlinePoint> outline, float radius) {
    std::vector<Profile> profile = RoundCorners(outline, radius, false);
    float widest = 0;
    for (const Profile& point : profile) widest = std::max(widest, point.position.x);
    // The widest point sets the number of sides for all rows, as a grid needs equal rows: 30 at
    // radius 1, 48 at radius 4.
    int sides = std::clamp(static_cast<int>(12 + 18 * std::sqrt(widest)), 12, 64);
    Form shape;
    for (const Profile& point : profile)
        for (int side = 0; side <= sides; ++side) {
            // The last column repeats the place of the first, so that the texture can run on to
            // the full circumference instead of jumping back to 0. Its lengths are true at the
            // widest point and shrink nearer the axis.
            float angle = 2 * Pi * static_cast<float>(side) / static_cast<float>(sides);
            Vector3 outward{std::sin(angle), 0, -std::cos(angle)};  // from the front to the right
            AddVertex(shape, outward * point.position.x + Vector3{0, point.position.y, 0},
                      outward * point.normal.x + Vector3{0, point.normal.y, 0}, {angle * widest, point.length});
        }
    AddGrid(shape, 0, static_cast<int>(profile.size()), sides + 1);
    return shape;
}

Form Extrude(std::span<const OutlinePoint> outline, float depth, float radius) {
    std::vector<OutlinePoint> points(outline.begin(), outline.end());
    std::vector<Vector2> corners;
    for (const OutlinePoint& point : points) corners.push_back(point.Position);
    // RightOf must point outward and Triangulate needs counter-clockwise points, so an outline
    // drawn the other way round is reversed.
    if (SignedArea(corners) < 0) std::reverse(points.begin(), points.end());

    // The soft edge moves the outline inward: a corner must be as round as the edge, or it would tear.
    radius = std::min(radius, depth / 2);
    for (OutlinePoint& point : points)
        if (point.Radius >= 0) point.Radius = std::max(point.Radius, radius);
    std::vector<Profile> profile = RoundCorners(points, radius, true);
    // The first point comes again at the end, with the length of the whole way round, to close the
    // wall without a jump in the texture.
    profile.push_back(profile.front());
    profile.back().length =
        profile[profile.size() - 2].length + Distance(profile.back().position, profile[profile.size() - 2].position);

    Form shape;
    int pieces = radius > 0 ? Pieces(radius, Pi / 2) : 0;
    auto addRing = [&](float angle, float side) {
        for (const Profile& point : profile) {
            // At angle 0 the ring is on the wall, at 90 degrees on the rim of the cap. With depth
            // 2 and radius 0.5 it goes from z = 0.5 on the outline itself to z = 1 and 0.5 further
            // in.
            Vector2 position = point.position - point.normal * (radius * (1 - std::cos(angle)));
            float z = side * (depth / 2 - radius + radius * std::sin(angle));
            Vector2 flat = point.normal * std::cos(angle);
            AddVertex(shape, {position.x, position.y, z}, {flat.x, flat.y, side * std::sin(angle)}, {point.length, z});
        }
    };
    auto angleAt = [pieces](int k) { return pieces ? Pi / 2 * static_cast<float>(k) / static_cast<float>(pieces) : 0; };
    // From the rim at positive z over the wall to the rim at negative z. AddGrid relies on this
    // order to turn the triangles outward.
    for (int k = pieces; k >= 0; --k) addRing(angleAt(k), 1);
    for (int k = 0; k <= pieces; ++k) addRing(angleAt(k), -1);
    AddGrid(shape, 0, 2 * (pieces + 1), static_cast<int>(profile.size()));

    std::vector<Vector2> cap;
    for (const Profile& point : profile) {
        Vector2 position = point.position - point.normal * radius;
        // A corner as round as the edge shrinks to its centre here, and a sharp one without soft
        // edges has two points in one place. Equal neighbours are merged before they reach
        // Triangulate.
        if (cap.empty() || position != cap.back()) cap.push_back(position);
    }
    cap.pop_back();  // the first point again
    std::vector<std::uint32_t> triangles = Triangulate(cap);
    for (float side : {-1.0f, 1.0f}) {
        auto first = static_cast<std::uint32_t>(shape.Vertices.size());
        for (Vector2 point : cap) AddVertex(shape, {point.x, point.y, side * depth / 2}, {0, 0, side}, point);
        for (std::size_t i = 0; i < triangles.size(); i += 3) {
            std::uint32_t a = first + triangles[i], b = first + triangles[i + 1], c = first + triangles[i + 2];
            // Both caps share one triangulation. The one at negative z is seen from the other
            // side, so its triangles are turned round.
            if (side > 0)
                shape.Indices.insert(shape.Indices.end(), {a, b, c});
            else
                shape.Indices.insert(shape.Indices.end(), {a, c, b});
        }
    }
    return shape;
}

// Needs at least two points and one radius. The round ends reach beyond the first and last point
// by the radius there.
Form Tube(std::span<const Vector3> path, std::span<const float> radii) {
    // A smooth curve through all points, as one ring after another.
    struct Ring {
        Vector3 centre, along;
        float radius, lean;  ///< the sine of the angle by which the surface faces along the tube: its round ends do
    };
    std::vector<Ring> rings;
    auto last = static_cast<int>(path.size()) - 1;
    // Beyond either end the end point itself is repeated, so the curve has neighbours to take its
    // direction from.
    auto at = [&](int i) { return path[static_cast<std::size_t>(std::clamp(i, 0, last))]; };
    // A list that is too short goes on with its last value, so a single radius serves the whole
    // tube.
    auto radiusAt = [&](int i) { return radii[std::min(static_cast<std::size_t>(i), radii.size() - 1)]; };
    for (int i = 0; i < last; ++i) {
        Vector3 a = at(i - 1), b = at(i), c = at(i + 1), d = at(i + 2);
        // The direction at a point is that from its previous to its next neighbour. Both spans
        // that meet there use the same one, which makes the curve smooth.
        Vector3 leave = (c - a) / 2, arrive = (d - b) / 2;
        // About one piece for every 9 degrees between the directions: 30 degrees give 3.
        int pieces = last == 1 ? 1 : std::clamp(static_cast<int>(Angle(leave, arrive) / 9), 1, 8);
        // Later spans skip their first ring, which is the last one of the span before.
        for (int k = i == 0 ? 0 : 1; k <= pieces; ++k) {
            float t = static_cast<float>(k) / static_cast<float>(pieces);
            Vector3 p1 = b + leave / 3, p2 = c - arrive / 3;
            // The derivative of the curve without its factor of 3, as only the direction is used.
            Vector3 along = (p1 - b) * ((1 - t) * (1 - t)) + (p2 - p1) * (2 * t * (1 - t)) + (c - p2) * (t * t);
            rings.push_back(
                {CubicBezier(b, p1, p2, c, t), along.Normalized(), Lerp(radiusAt(i), radiusAt(i + 1), t), 0});
        }
    }
    auto roundEnd = [&rings](Ring ring, float side) {
        std::vector<Ring> cap;
        // Step 0 would be the given ring again. At the last step the radius comes down to about 0
        // and closes the tube. The cap at the start is put in reversed, so that the rings run from
        // tip to tip.
        for (int pieces = Pieces(ring.radius, Pi / 2) + 1, k = 1; k <= pieces; ++k) {
            float angle = Pi / 2 * static_cast<float>(k) / static_cast<float>(pieces);
            cap.push_back({ring.centre + ring.along * (side * ring.radius * std::sin(angle)), ring.along,
                           ring.radius * std::cos(angle), side * std::sin(angle)});
        }
        if (side > 0)
            rings.insert(rings.end(), cap.begin(), cap.end());
        else
            rings.insert(rings.begin(), cap.rbegin(), cap.rend());
    };
    roundEnd(rings.back(), 1);
    roundEnd(rings.front(), -1);

    float thickest = 0;
    for (const Ring& ring : rings) thickest = std::max(thickest, ring.radius);
    int sides = std::clamp(static_cast<int>(6 + 14 * std::sqrt(thickest)), 7, 32);
    Form shape;
    Vector3 along = rings.front().along;
    // Any direction across the tube will do, but the cross product with Up would nearly vanish for
    // a steep tube.
    Vector3 across = Cross(along, std::abs(along.y) < 0.9f ? Vector3::Up : Vector3::Right).Normalized();
    float length = 0;
    for (std::size_t i = 0; i < rings.size(); ++i) {
        const Ring& ring = rings[i];
        // Parallel transport of the frame, so that the tube doesn't twist.
        across = Quaternion::FromTo(along, ring.along) * across;
        along = ring.along;
        if (i > 0) length += Distance(ring.centre, rings[i - 1].centre);
        Vector3 other = Cross(along, across);
        for (int side = 0; side <= sides; ++side) {
            float angle = 2 * Pi * static_cast<float>(side) / static_cast<float>(sides);
            Vector3 outward = across * std::cos(angle) - other * std::sin(angle);
            // With `lean` as a sine, the root is the matching cosine: the normal is straight
            // outward on the tube and straight along it at the tips.
            Vector3 normal = outward * std::sqrt(1 - ring.lean * ring.lean) + along * ring.lean;
            AddVertex(shape, ring.centre + outward * ring.radius, normal, {angle * thickest, length});
        }
    }
    AddGrid(shape, 0, static_cast<int>(rings.size()), sides + 1);
    return shape;
}

}  // namespace engine

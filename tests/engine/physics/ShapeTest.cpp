/*
 * Checks shapes and the box tree against answers known beforehand. Depths, ray hits and nearest
 * points come from tables of cases worked out by hand, while the random tests compare two ways to
 * the same answer: box against hull, and tree against a plain loop. Cube turns a half size into
 * triangles, from which the tests build both solid hulls and hollow surfaces. The random sources
 * start from fixed seeds, and their numbers depend on the order of the draws, so an added draw
 * changes the cases that follow it.
 */
#include "engine/physics/Shape.h"

#include "engine/maths/Random.h"

#include <gmock/gmock.h>

#include <array>
#include <cmath>

namespace engine {
namespace {

// Smaller than the least depth in the table that isn't zero, 0.0005, so a result of 0 can't pass
// for that case.
constexpr float Precise = 0.0002f;

/// The twelve triangles of a box, their fronts outside.
TriangleSet Cube(const Vector3& half) {
    // The order of the eight corners doesn't matter, since the hull is worked out from the points
    // alone.
    std::vector<Vector3> corners;
    for (float x : {-half.x, half.x})
        for (float y : {-half.y, half.y})
            for (float z : {-half.z, half.z}) corners.push_back({x, y, z});
    return TriangleSet::HullOf(corners);
}

Vector3 AnyPoint(RandomSource& random, float reach) {
    // One draw per coordinate, in an order that the language fixes: x, then y, then z in the
    // braces. As arguments of a call they could be drawn in another order by another compiler, and
    // a seed would no longer give the same points.
    const float x = random.Float(-reach, reach), y = random.Float(-reach, reach);
    return {x, y, random.Float(-reach, reach)};
}
Quaternion AnyTurn(RandomSource& random) { return Quaternion::Euler(AnyPoint(random, 180)); }

// A depth of 0 stands both for shapes that are apart and for those that only touch.
struct DepthCase {
    const char* what;
    Shape a, b;
    float depth;
};

// Every case is measured both ways round, since the answer must not depend on which shape comes
// first.
TEST(Shape, DepthIsTheShortestShiftThatParts) {
    const Quaternion straight, diagonal = Quaternion::Euler(0, 45, 0);
    const Shape cube = Shape::Box({}, Vector3::One, straight);
    const TriangleSet cubeSides = Cube(Vector3::One);
    // The same triangles twice: the hull is solid, the surface only a skin. A small box within the
    // hull is 0.9 deep, a small box within the surface 0.
    const Shape hull = Shape::Hull(cubeSides, Matrix4x4::Identity),
                surface = Shape::Surface(cubeSides, Matrix4x4::Identity);
    // Lies in the plane y = 0, so a box of half height 1 whose middle is at 0.9 has sunk in by
    // 0.1.
    const Shape triangle = Shape::Triangle({-1, 0, -1}, {-1, 0, 1}, {1, 0, 1});
    // A post with a square section whose corners lie on the x and z axes, 1 from the middle, and
    // whose height runs from -1 to 1.
    std::vector<Vector3> diamond;
    for (int i = 0; i < 4; ++i)
        for (float y : {-1.0f, 1.0f})
            diamond.push_back({std::cos(Pi / 2 * static_cast<float>(i)), y, std::sin(Pi / 2 * static_cast<float>(i))});
    const TriangleSet post = TriangleSet::HullOf(diamond);
    // How far a box of half size 1 reaches along x when turned by 45 degrees. With its middle at 1
    // + root - 0.25 its edge lies at 0.75, which is 0.25 behind the cube's side at 1.
    const float root = std::sqrt(2.0f);
    // The depth is the least over all directions. Boxes 1.5, 0.2 and 1.4 apart overlap by 0.5, 1.8
    // and 0.6, so 0.5 counts. A ball whose centre is inside must first bring the centre out and
    // then its radius: 0.2 + 0.5 = 0.7. The two posts have half heights of 0.5 and 1 around the
    // same height, so they part soonest along y, after 1.5.
    const DepthCase cases[] = {
        {"flush boxes", cube, Shape::Box({2, 0.3f, 0}, Vector3::One, straight), 0},
        {"boxes a hair's breadth in each other", cube, Shape::Box({1.9995f, 0.3f, 0}, Vector3::One, straight), 0.0005f},
        {"boxes along the shortest of three ways", cube, Shape::Box({1.5f, 0.2f, 1.4f}, Vector3::One, straight), 0.5f},
        {"a turned box's edge in a side", cube, Shape::Box({1 + root - 0.25f, 0, 0}, Vector3::One, diagonal), 0.25f},
        {"a box without thickness inside", cube, Shape::Box({0, 0.5f, 0}, {0.5f, 0, 0.5f}, straight), 0.5f},
        {"a ball on a side", cube, Shape::Ball({0, 1.5f, 0}, 0.5f), 0},
        {"a ball at a corner", cube, Shape::Ball({1.5f, 1.5f, 1.5f}, 1), 1 - std::sqrt(0.75f)},
        {"a ball's centre inside", cube, Shape::Ball({0.8f, 0, 0}, 0.5f), 0.7f},
        {"balls", Shape::Ball({}, 1), Shape::Ball({0, 0, 1.5f}, 1), 0.5f},
        {"balls around one centre", Shape::Ball({}, 1), Shape::Ball({}, 0.5f), 1.5f},
        {"crossing capsules", Shape::Capsule({}, {2, 0, 0}, 0.5f), Shape::Capsule({0, 0.8f, 0}, {0, 0, 2}, 0.5f), 0.2f},
        {"a capsule lying on a side", cube, Shape::Capsule({0, 1.5f, 0}, {0.5f, 0, 0}, 0.5f), 0},
        {"a capsule through a side", cube, Shape::Capsule({1, 0, 0}, {0.5f, 0, 0}, 0.25f), 0.75f},
        {"a box standing on a triangle", triangle, Shape::Box({0, 1, 0}, Vector3::One, straight), 0},
        {"a box sunk into a triangle", triangle, Shape::Box({0, 0.9f, 0}, Vector3::One, straight), 0.1f},
        {"a hull beside a box", hull, Shape::Box({2, 0, 0}, Vector3::One, straight), 0},
        {"a hull in a box", hull, Shape::Box({0, 1.75f, 0}, Vector3::One, straight), 0.25f},
        {"a box within a hull", hull, Shape::Box({0.2f, 0, 0}, Vector3::One * 0.1f, straight), 0.9f},
        {"posts in each other, their edges in common planes",
         Shape::Hull(post, Matrix4x4::Place({1.5f, -1, 1}, Quaternion::Euler(0, 90, 180), {2, 0.5f, 1.5f})),
         Shape::Hull(post, Matrix4x4::Place({1.5f, -1, 0}, Quaternion::Euler(0, 270, 180), {2.5f, 1, 1})), 1.5f},
        {"a box within a surface touches nothing", surface, Shape::Box({}, Vector3::One * 0.5f, straight), 0},
        {"a ball through a surface", surface, Shape::Ball({1, 0, 0}, 0.25f), 0.25f},
        {"two surfaces", surface, Shape::Surface(cubeSides, Matrix4x4::Place({2.5f, 0, 0}, straight)), 0},
    };
    for (const DepthCase& c : cases) {
        EXPECT_NEAR(DepthBetween(c.a, c.b), c.depth, Precise) << c.what;
        EXPECT_NEAR(DepthBetween(c.b, c.a), c.depth, Precise) << c.what << ", the other way round";
        // Held against the expected depth, not the measured one, so an error in DepthBetween can't
        // hide one in Overlap.
        EXPECT_EQ(Overlap(c.a, c.b), c.depth > TouchingDepth) << c.what;
    }
}

TEST(Shape, BoxesAndHullsOfTheSameFormHaveTheSameDepth) {
    // Two ways to work out the same number, for boxes of all forms at all angles.
    RandomSource random(7);
    int overlapping = 0;
    for (int i = 0; i < 3000; ++i) {
        // Half sizes from 0.1 to 3.9: the added 2 keeps them above zero, so no box is flat or
        // inside out.
        const Vector3 half[] = {AnyPoint(random, 1.9f) + Vector3::One * 2, AnyPoint(random, 1.9f) + Vector3::One * 2};
        // The pairs lie far from the origin, where floats are coarser: near 300 they are about
        // 0.00003 apart. The tolerance below is therefore wider than Precise.
        const Vector3 at = AnyPoint(random, 4) + Vector3{300, 0, -200};
        // Every third pair shares one turn, which makes the edges of both boxes parallel; the
        // cross product of two such edges is zero and gives no direction to test. Elements of an
        // array are filled in order, so turn[0] is ready when the second one reads it.
        const Quaternion turn[] = {AnyTurn(random), i % 3 ? AnyTurn(random) : turn[0]};
        const Shape boxes[] = {Shape::Box({300, 0, -200}, half[0], turn[0]), Shape::Box(at, half[1], turn[1])};
        const TriangleSet sides = Cube(half[1]);
        const Shape hull = Shape::Hull(sides, Matrix4x4::Place(at, turn[1]));
        const float depth = DepthBetween(boxes[0], boxes[1]);
        ASSERT_NEAR(DepthBetween(boxes[0], hull), depth, 0.0005f) << "pair " << i;
        ASSERT_EQ(Overlap(boxes[0], hull), Overlap(boxes[0], boxes[1])) << "pair " << i << " with depth " << depth;
        overlapping += depth > 0;
    }
    // Pairs that are apart agree at 0 without much being computed, so enough of the 3000 have to
    // overlap for the comparison to mean something.
    EXPECT_GT(overlapping, 500);
}

struct RayCase {
    const char* what;
    Shape shape;
    Vector3 origin, direction;
    float distance;  ///< negative: no hit
};

// Only fronts count, so a ray that starts inside a shape meets nothing on its way out. A miss is
// reported as infinity, which the table writes as a negative distance.
TEST(Shape, RaysMeetOnlyWhatFacesThem) {
    const Quaternion straight, diagonal = Quaternion::Euler(0, 45, 0);
    const Shape cube = Shape::Box({}, Vector3::One, straight);
    const TriangleSet sides = Cube(Vector3::One);
    // The negative scale turns the winding of the triangles round, yet their fronts must stay
    // outside. The side at x = 1 comes to lie at 2, so a ray from x = 5 meets it after 3.
    const Matrix4x4 mirrored = Matrix4x4::Place({}, straight, {-2, 1, 1});
    const Shape hull = Shape::Hull(sides, Matrix4x4::Identity), surface = Shape::Surface(sides, mirrored);
    // Its front looks towards negative z, so a ray going forward meets it and one coming back from
    // z = 5 doesn't.
    const Shape triangle = Shape::Triangle({-1, -1, 0}, {-1, 1, 0}, {1, 1, 0});
    // The axis reaches 1 up and down and the caps add 0.5, so the top is at 1.5. The point (0.4,
    // 1.4) is 0.57 from the cap's centre at height 1 and so just misses the round end.
    const Shape standing = Shape::Capsule({}, {0, 1, 0}, 0.5f);
    const float root = std::sqrt(2.0f);
    // The ball's centre is at z = 1 and the ray passes 0.6 above it. Half the chord is the root of
    // 1 - 0.36, or 0.8, so the hit is at z = 0.2, which is 5.2 from the start at -5.
    const RayCase cases[] = {
        {"a box's side", cube, {0, 0, -5}, Vector3::Forward, 4},
        {"a box from far away", cube, {-5000, 0.999f, 0}, Vector3::Right, 4999},
        {"a turned box's edge", Shape::Box({}, Vector3::One, diagonal), {0, 0, -5}, Vector3::Forward, 5 - root},
        {"a box behind the origin", cube, {0, 0, 5}, Vector3::Forward, -1},
        {"a box around the origin", cube, {0, 0, 0.5f}, Vector3::Forward, -1},
        {"a box that the ray leaves", cube, {0, 1, 0}, Vector3::Up, -1},
        {"a box that the ray enters at once", cube, {0, 1, 0}, Vector3::Down, 0},
        {"past a box, along its side", cube, {1, 0, -5}, Vector3::Forward, -1},
        {"a ball", Shape::Ball({0, 0, 1}, 1), {0, 0.6f, -5}, Vector3::Forward, 5.2f},
        {"a ball around the origin", Shape::Ball({}, 1), {0, 0, 0.5f}, Vector3::Forward, -1},
        {"a capsule's side", standing, {0, 0.9f, -5}, Vector3::Forward, 4.5f},
        {"a capsule's cap", standing, {0, 5, 0}, Vector3::Down, 3.5f},
        {"beside a capsule's cap", standing, {0.4f, 1.4f, -5}, Vector3::Forward, -1},
        {"a capsule around the origin", standing, {0, 1.2f, 0}, Vector3::Up, -1},
        {"a triangle's front", triangle, {-0.5f, 0.5f, -5}, Vector3::Forward, 5},
        {"a triangle's back", triangle, {-0.5f, 0.5f, 5}, Vector3::Back, -1},
        {"a hull, between two of its triangles", hull, {0, 5, 0}, Vector3::Down, 4},
        {"a hull around the origin", hull, {}, Vector3::Down, -1},
        {"a mirrored and stretched surface", surface, {5, 0.2f, 0.1f}, Vector3::Left, 3},
        {"a surface from inside", surface, {}, Vector3::Left, -1},
    };
    for (const RayCase& c : cases) {
        const float distance = c.shape.HitBy({c.origin, c.direction}, std::numeric_limits<float>::max());
        if (c.distance < 0) {
            EXPECT_EQ(distance, std::numeric_limits<float>::infinity()) << c.what;
            continue;
        }
        EXPECT_NEAR(distance, c.distance, 0.001f) << c.what;
        // A ray that ends 0.01 before the shape must not report it. Where the distance is 0, this
        // asks with a negative length, which must miss too.
        EXPECT_GT(c.shape.HitBy({c.origin, c.direction}, c.distance - 0.01f), 1e30f)
            << c.what << ", with a shorter ray";
    }
}

// Solid shapes give back a point inside them unchanged; a surface has no inside and gives the
// nearest point of its skin.
TEST(Shape, ClosestPoints) {
    const TriangleSet sides = Cube(Vector3::One);
    // Moves the sides at x = 1 and -1 to 3 and -3, so a point at x = 2 is still over the hull's
    // top.
    const Matrix4x4 wide = Matrix4x4::Place({}, {}, {3, 1, 1});
    const struct {
        const char* what;
        Shape shape;
        Vector3 point, closest;
    } cases[] = {
        {"beside a box", Shape::Box({}, Vector3::One, {}), {3, 0.5f, 0}, {1, 0.5f, 0}},
        {"in a box", Shape::Box({}, Vector3::One, {}), {0.9f, 0.5f, 0}, {0.9f, 0.5f, 0}},
        {"over a ball", Shape::Ball({}, 2), {0, 5, 0}, {0, 2, 0}},
        {"beside a capsule", Shape::Capsule({}, {0, 2, 0}, 1), {4, 1.5f, 0}, {1, 1.5f, 0}},
        {"at a triangle's corner", Shape::Triangle({0, 0, 0}, {0, 0, 1}, {1, 0, 0}), {3, 1, -1}, {1, 0, 0}},
        {"over a triangle", Shape::Triangle({0, 0, 0}, {0, 0, 1}, {1, 0, 0}), {0.2f, 1, 0.2f}, {0.2f, 0, 0.2f}},
        {"far from a surface", Shape::Surface(sides, wide), {50, 0.5f, 0}, {3, 0.5f, 0}},
        {"in a surface", Shape::Surface(sides, wide), {0, 0.75f, 0}, {0, 1, 0}},
        {"in a hull", Shape::Hull(sides, wide), {0, 0.75f, 0}, {0, 0.75f, 0}},
        {"over a hull", Shape::Hull(sides, wide), {2, 3, 0}, {2, 1, 0}},
    };
    for (const auto& c : cases)
        EXPECT_LT(Distance(c.shape.ClosestPoint(c.point), c.closest), 0.001f)
            << c.what << ": " << c.shape.ClosestPoint(c.point).ToString();
}

TEST(BoxTree, FindsWhatMeetsAnAreaOrARayAfterMoves) {
    RandomSource random(3);
    BoxTree tree;
    std::vector<BoxTree::Box> boxes;
    std::vector<int> handles;
    // Middles up to 50 from the origin and half sizes from 0 to 2 on each axis.
    auto any = [&random] {
        const Vector3 at = AnyPoint(random, 50), half = AnyPoint(random, 1) + Vector3::One;
        return BoxTree::Box{at - half, at + half};
    };
    for (int i = 0; i < 500; ++i) {
        boxes.push_back(any());
        handles.push_back(tree.Insert(boxes[i], i));
    }
    for (int round = 0; round < 200; ++round) {
        const int moved = random.Int(0, 500), replaced = random.Int(0, 500);
        // The assignment within the call keeps the plain list in step with the tree. A handle
        // stays good after Move, so moved and replaced may be the same box; Remove ends a handle,
        // and Insert gives the new one.
        tree.Move(handles[moved], boxes[moved] = any());
        tree.Remove(handles[replaced]);
        handles[replaced] = tree.Insert(boxes[replaced] = any(), replaced);

        const Vector3 at = AnyPoint(random, 40);
        const BoxTree::Box area{at - Vector3::One * 10, at + Vector3::One * 10};
        std::vector<int> found, expected;
        // Returning true lets the search go on, as every box that meets the area is wanted.
        tree.Search(area, [&](int value) {
            found.push_back(value);
            return true;
        });
        for (int i = 0; i < 500; ++i)
            if (boxes[i].Meets(area)) expected.push_back(i);
        // The order of finding is left open, but a box reported twice or one that only comes near
        // fails.
        ASSERT_THAT(found, testing::UnorderedElementsAreArray(expected));

        // A ray straight down through the middle of a box has to find it, and what it hides.
        const int aim = random.Int(0, 500);
        Vector3 from = (boxes[aim].Min + boxes[aim].Max) / 2;
        found.clear(), expected.clear();
        const float x = from.x, z = from.z;
        // Above every box, as none reaches higher than 52, and a length of 1000 passes the lowest.
        // With the ray upright, only x and z decide what it meets.
        from.y = 100;
        // Returning the length as it came leaves the ray uncut, so boxes behind the first are
        // reported as well.
        tree.Along({from, Vector3::Down}, 1000, [&](int value, float length) {
            found.push_back(value);
            return length;
        });
        for (int i = 0; i < 500; ++i)
            if (boxes[i].Min.x <= x && x <= boxes[i].Max.x && boxes[i].Min.z <= z && z <= boxes[i].Max.z)
                expected.push_back(i);
        ASSERT_THAT(found, testing::UnorderedElementsAreArray(expected));
    }
}

}  // namespace
}  // namespace engine

/*
 * Tests the geometry types with values worked out by hand: vectors, rotations, matrices, boxes,
 * planes and colours. The axes are left-handed, angles are in degrees, and rotations and matrices
 * apply their rightmost factor first. Many checks lean on comparisons that allow for small
 * rounding errors, either those of the types themselves or ExpectNear.
 */
#include "engine/maths/Geometry.h"

#include "engine/maths/Color.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

// Measures the distance between the two points rather than each coordinate, so the tolerance
// covers the whole error. It has to be strictly smaller.
void ExpectNear(const Vector3& actual, const Vector3& expected, float tolerance = 1e-4f) {
    EXPECT_LT(Distance(actual, expected), tolerance) << actual.ToString() << " instead of " << expected.ToString();
}

TEST(Vector, NearlyNothingIsNothing) {
    EXPECT_EQ(Vector3::Zero.Normalized(), Vector3::Zero);
    // The length is 5, from 3 and 4, so the parts become -3/5 and 4/5.
    ExpectNear(Vector3(0, -3, 4).Normalized(), {0, -0.6f, 0.8f}, 1e-6f);
    // Equality forgives a difference of about 0.000001, but not one of 0.0001.
    EXPECT_EQ(Vector2(1, 2), Vector2(1.000001f, 2));
    EXPECT_NE(Vector2(1, 2), Vector2(1.0001f, 2));
    EXPECT_EQ(Vector2(1, 2.345f).ToString(), "(1.00, 2.35)");
    // The target is 5 away and the step is 10: the movement stops at the target and does not
    // overshoot.
    EXPECT_EQ(MoveTowards(Vector2::Zero, Vector2(3, 4), 10), Vector2(3, 4));
}

TEST(Quaternion, TurnsLeftHanded) {
    ExpectNear(Quaternion::AngleAxis(90, Vector3::Up) * Vector3::Forward, Vector3::Right);
    ExpectNear(Quaternion::AngleAxis(90, Vector3::Right) * Vector3::Forward, Vector3::Down);
    // About z, then x, then y.
    Quaternion byHand = Quaternion::AngleAxis(30, Vector3::Up) * Quaternion::AngleAxis(20, Vector3::Right) *
                        Quaternion::AngleAxis(10, Vector3::Forward);
    // The arguments are given as x, y, z, although the turns are applied in another order.
    EXPECT_EQ(Quaternion::Euler(20, 30, 10), byHand);
}

TEST(Quaternion, ReadsAnglesAsTheyAreSaved) {
    EXPECT_EQ(Quaternion::Identity.EulerAngles().x, 0);
    for (float x = -90; x <= 90; x += 15)
        for (float y = 0; y < 360; y += 15)
            for (float z = 0; z < 360; z += 15) {
                Quaternion turn = Quaternion::Euler(x, y, z);
                Vector3 read = turn.EulerAngles();
                // Compares what the two rotations do, not their four numbers, since a quaternion
                // and its negative are the same turn. Turning back and forth again must leave the
                // vector where it was.
                EXPECT_EQ(Quaternion::Euler(read).Normalized() * turn.Inverse() * Vector3(1, 2, 3), Vector3(1, 2, 3));
                // Each angle must lie from 0 up to just below 360, so rounding may not turn a 0
                // into almost a full circle.
                for (int axis = 0; axis < 3; ++axis) EXPECT_TRUE(read[axis] >= 0 && read[axis] < 359.99f) << read[axis];
                // Looking straight up or down, y and z turn about the same line and cannot be told
                // apart, so z is read as 0 and y takes all of it. Elsewhere the angles come back
                // as given, with a negative x moved up: -15 reads as 345.
                if (std::abs(x) < 90)
                    ExpectNear(read, {x < 0 ? x + 360 : x, y, z}, 0.01f);
                else
                    EXPECT_EQ(read.z, 0);
            }
    // Four quarter turns come back to 0, not to 359.99.
    Quaternion turn;
    // A thousand full circles. Normalizing each time keeps the rounding errors from changing the
    // quaternion's length.
    for (int i = 0; i < 4000; ++i) turn = (Quaternion::Euler(0, 90, 0) * turn).Normalized();
    EXPECT_LT(turn.EulerAngles().y, 0.01f);
}

TEST(Quaternion, FindsTheTurnBetweenDirections) {
    // Some pairs are equal or exactly opposite, like up and down, where the axis of the turn is
    // not determined by the directions. The last one is almost opposite to Back, which is the
    // hardest case for rounding.
    Vector3 directions[] = {Vector3::Up, Vector3::Down, Vector3::Left, Vector3::Back,
                            {1, 2, 3},   {-1, -2, -3},  {0, 0.01f, 1}};
    for (const Vector3& from : directions)
        for (const Vector3& to : directions)
            ExpectNear(Quaternion::FromTo(from, to) * from.Normalized(), to.Normalized(), 1e-3f);
    for (const Vector3& to : directions) {
        Quaternion look = Quaternion::LookRotation(to);
        ExpectNear(look * Vector3::Forward, to.Normalized());
        // Directions without an x part are left out, among them straight up and down, where the
        // turned up vector would lie flat and have no height.
        if (to.XY() != Vector2::Zero && to.x != 0) EXPECT_GT((look * Vector3::Up).y, 0);
    }
    EXPECT_EQ(Quaternion::LookRotation(Vector3::Zero), Quaternion::Identity);
}

TEST(Quaternion, GoesTheShorterWay) {
    // From 350 to 30 is 40 degrees across zero, not 320 the other way. A quarter of it reaches
    // 360, read as 0, and one and a half times goes 60 degrees, past the end to 50.
    Quaternion from = Quaternion::Euler(0, 350, 0), to = Quaternion::Euler(0, 30, 0);
    EXPECT_NEAR(Angle(from, to), 40, 0.01f);
    EXPECT_NEAR(SlerpUnclamped(from, to, 0.25f).EulerAngles().y, 0, 0.01f);
    EXPECT_NEAR(SlerpUnclamped(from, to, 1.5f).EulerAngles().y, 50, 0.01f);
    EXPECT_NEAR(Lerp(from, to, 0.5f).EulerAngles().y, 10, 0.01f);
    // All four signs are flipped, which describes the same turn. The way must still be the short
    // one: half of 40 from 350 is 10.
    Quaternion opposite{-to.x, -to.y, -to.z, -to.w};
    EXPECT_NEAR(SlerpUnclamped(from, opposite, 0.5f).EulerAngles().y, 10, 0.01f);
}

TEST(Matrix, PlacesAndTakesBack) {
    Vector3 point{1, 2, 3}, position{10, -5, 2}, scale{2, -3, 0.5f};
    Quaternion rotation = Quaternion::Euler(20, 130, 250);
    Matrix4x4 matrix = Matrix4x4::Place(position, rotation, scale);
    // The point is scaled first, then turned, then moved.
    ExpectNear(matrix.Point(point), rotation * (point * scale) + position);
    ExpectNear(matrix.Inverse().Point(matrix.Point(point)), point);
    Matrix4x4 view = Matrix4x4::Perspective(60, 1.5f, 0.5f, 100) * matrix;
    ExpectNear((view.Inverse() * view).Projected(point), point, 1e-3f);
    // A scale of 0 on one axis cannot be undone. The inverse then sends the point to zero instead
    // of yielding infinite numbers.
    EXPECT_EQ(Matrix4x4::Place(position, rotation, {1, 0, 1}).Inverse().Point(point), Vector3::Zero);
}

TEST(Matrix, ProjectsToTheUnitCube) {
    // Half of the 60 degree opening, so this is half the visible height at distance 1. At the far
    // plane it grows by the distance, and the width is twice the height.
    float near = 0.5f, far = 100, height = std::tan(30 * DegreesToRadians);
    Matrix4x4 perspective = Matrix4x4::Perspective(60, 2, near, far);
    // Depth runs from -1 at the near plane to 1 at the far one.
    ExpectNear(perspective.Projected({0, 0, near}), {0, 0, -1});
    ExpectNear(perspective.Projected({2 * height * far, -height * far, far}), {1, -1, 1});
    Matrix4x4 flat = Matrix4x4::Orthographic(-2, 4, 0, 3, near, far);
    ExpectNear(flat.Projected({-2, 0, near}), {-1, -1, -1});
    ExpectNear(flat.Projected({4, 3, far}), {1, 1, 1});
}

TEST(Bounds, JoinStartsWithTheFirstRealBox) {
    // The box reaches from 4 to 6 on each axis. The sum starts without any size, which Join takes
    // as no box at all, so the origin does not become part of the result.
    Bounds sum, box{{5, 5, 5}, {2, 2, 2}};
    sum.Join(box);
    EXPECT_EQ(sum, box);
    sum.Join({{100, 0, 0}, {}});
    EXPECT_EQ(sum, box);
    // Plain growth knows no empty box.
    Bounds grown;
    grown.Encapsulate(box);
    // Encapsulate treats the same starting value as a point at the origin, so the result stretches
    // from 0 to 6.
    EXPECT_EQ(grown, Bounds::FromMinMax({0, 0, 0}, {6, 6, 6}));
}

TEST(Bounds, MeetOthers) {
    // The second vector is the full size, so the box runs from -1 to 1, and its faces belong to
    // it.
    Bounds box{{0, 0, 0}, {2, 2, 2}};
    EXPECT_TRUE(box.Contains({1, 1, 1}));
    EXPECT_FALSE(box.Contains({1, 1.001f, 1}));
    // Boxes that only touch do intersect, but share no volume. The first overlaps from 0 to 1 on
    // each axis, giving 1; the long thin one lies inside on x and y and shares 1 * 1 * 2.
    struct {
        Bounds Other;
        bool Intersects;
        float Volume;
    } cases[] = {{{{1, 1, 1}, {2, 2, 2}}, true, 1},
                 {{{2, 0, 0}, {2, 2, 2}}, true, 0},  // side by side
                 {{{3, 3, 0}, {2, 2, 2}}, false, 0},
                 {{{0, 0, 0}, {1, 1, 9}}, true, 2}};
    for (const auto& [other, intersects, volume] : cases) {
        EXPECT_EQ(box.Intersects(other), intersects) << other.Center.ToString();
        EXPECT_FLOAT_EQ(box.IntersectionVolume(other), volume) << other.Center.ToString();
    }
    // Each coordinate is limited on its own: 5 becomes 1, 0.5 stays and -3 becomes -1.
    EXPECT_EQ(box.ClosestPoint({5, 0.5f, -3}), Vector3(1, 0.5f, -1));
    Bounds turned = box.Transformed(Matrix4x4::Place({1, 0, 0}, Quaternion::Euler(0, 45, 0), {1, 2, 1}));
    ExpectNear(turned.Center, {1, 0, 0});
    // The result is the upright box around the turned one. Its square base with sides of 2 turned
    // by 45 degrees is as wide as its diagonal, and the height is doubled by the scale.
    ExpectNear(turned.Size, {2 * std::sqrt(2.0f), 4, 2 * std::sqrt(2.0f)});
}

TEST(Plane, GivesTheDistanceAlongARay) {
    // The normal is not of length 1, yet the distances below come out in plain units. The plane
    // lies at height 2.
    Plane floor = Plane::Through({7, 2, 7}, {0, 5, 0});
    struct {
        Vector3 Direction;
        bool Meets;
        float Distance;
    } cases[] = {
        {Vector3::Down, true, 3}, {Vector3::Up, false, -3}, {Vector3::Right, false, 0}, {{0, -0.6f, 0.8f}, true, 5}};
    // The rays start 3 above the plane. Pointing away gives the distance backwards as -3 and no
    // meeting, and a parallel ray gives 0. The slanted one sinks 0.6 per unit and needs 3 / 0.6 =
    // 5.
    for (const auto& [direction, meets, distance] : cases) {
        auto meeting = floor.Raycast({{0, 5, 0}, direction});
        EXPECT_EQ(meeting.Meets, meets) << direction.ToString();
        EXPECT_NEAR(meeting.Distance, distance, 1e-5f) << direction.ToString();
    }
    EXPECT_EQ(floor.ClosestPoint({1, 9, 1}), Vector3(1, 2, 1));
    EXPECT_FLOAT_EQ(floor.SignedDistance({1, 1, 1}), -1);
}

TEST(Color, ReadsHex) {
    EXPECT_EQ(Color::FromHex("#FF000080"), Color(1, 0, 0, 128 / 255.0f));
    EXPECT_EQ(Color::FromHex("00ff00"), Color::Green);
    // Only six or eight hex digits are accepted, after an optional #. The text with a minus sign
    // has the right length, so counting characters alone would not catch it.
    for (const char* text : {"", "#fff", "#12345g", "#-12345", "#1234567"}) EXPECT_FALSE(Color::FromHex(text)) << text;
}

}  // namespace
}  // namespace engine

/*
 * Converts rotations between quaternions, angles and directions, and blends them. Inverse and the
 * turning of vectors need unit length, so results built from sums pass through Normalized. A
 * quaternion and its negative are the same rotation, which is why signs are dropped or flipped to
 * find the shorter way. A zero axis or direction yields the identity.
 */
#include "engine/maths/Quaternion.h"

#include <fmt/format.h>

namespace engine {

namespace {

constexpr double HalfTurn = 3.141592653589793;

/// Degrees at least 0 and below 360.
float WholeTurn(double radians) {
    double degrees = radians * (180 / HalfTurn);
    // Callers pass at most half a turn to either side, so one added turn is enough: -90 becomes
    // 270.
    if (degrees < 0) degrees += 360;
    // Rounding errors put an angle of 0 slightly to either side.
    return degrees > 359.99 || degrees < 1e-5 ? 0 : static_cast<float>(degrees);
}

}  // namespace

Quaternion Quaternion::Euler(const Vector3& degrees) {
    // Dividing by 360 instead of 180 yields the half angles that a quaternion is made of.
    double x = degrees.x * (HalfTurn / 360), y = degrees.y * (HalfTurn / 360), z = degrees.z * (HalfTurn / 360);
    double sx = std::sin(x), cx = std::cos(x), sy = std::sin(y), cy = std::cos(y), sz = std::sin(z), cz = std::cos(z);
    // The product y * x * z of three single-axis turns, written out.
    return {static_cast<float>(cy * sx * cz + sy * cx * sz), static_cast<float>(sy * cx * cz - cy * sx * sz),
            static_cast<float>(cy * cx * sz - sy * sx * cz), static_cast<float>(cy * cx * cz + sy * sx * sz)};
}

Quaternion Quaternion::AngleAxis(float degrees, const Vector3& axis) {
    Vector3 unit = axis.Normalized();
    if (unit == Vector3::Zero) return Identity;
    float half = degrees * (DegreesToRadians / 2), sine = std::sin(half);
    return {unit.x * sine, unit.y * sine, unit.z * sine, std::cos(half)};
}

Quaternion Quaternion::LookRotation(const Vector3& direction, const Vector3& up) {
    Vector3 forward = direction.Normalized();
    if (forward == Vector3::Zero) return Identity;
    Vector3 right = Cross(up, forward).Normalized();
    // The direction is parallel to `up`, so no right side follows from the two.
    if (right == Vector3::Zero) return FromTo(Vector3::Forward, forward);
    Vector3 top = Cross(forward, right);

    // Matrix to quaternion; starting from the largest component avoids cancellation.
    float x = 1 + right.x - top.y - forward.z, y = 1 - right.x + top.y - forward.z;
    float z = 1 - right.x - top.y + forward.z, w = 1 + right.x + top.y + forward.z;
    // The four sums are 4 times the squared components and add up to 4, so the largest is at least
    // about 1. Each branch below holds the quaternion times a common factor, which Normalized
    // removes: no turn gives w = 4 and {0, 0, 0, 4}.
    Quaternion turn;
    if (w >= x && w >= y && w >= z)
        turn = {top.z - forward.y, forward.x - right.z, right.y - top.x, w};
    else if (x >= y && x >= z)
        turn = {x, right.y + top.x, forward.x + right.z, top.z - forward.y};
    else if (y >= z)
        turn = {right.y + top.x, y, top.z + forward.y, forward.x - right.z};
    else
        turn = {forward.x + right.z, top.z + forward.y, z, right.y - top.x};
    return turn.Normalized();
}

Quaternion Quaternion::FromTo(const Vector3& from, const Vector3& to) {
    Vector3 a = from.Normalized(), b = to.Normalized();
    if (a == Vector3::Zero || b == Vector3::Zero) return Identity;
    float cosine = Dot(a, b);
    // Here the cross product and 1 + cosine both approach 0 and leave no usable axis.
    if (cosine < -0.999999f) {
        // Opposite directions: any perpendicular axis will do.
        Vector3 side = Cross(a, std::abs(a.x) < 0.9f ? Vector3::Right : Vector3::Up);
        return AngleAxis(180, side);
    }
    Vector3 axis = Cross(a, b);
    // Adding 1 halves the angle: for 90 degrees the axis has length 1 and w is 1, which normalizes
    // to 0.707 each, the sine and cosine of 45.
    return Quaternion{axis.x, axis.y, axis.z, 1 + cosine}.Normalized();
}

Vector3 Quaternion::EulerAngles() const {
    double qx = x, qy = y, qz = z, qw = w;
    // Dividing by the squared length makes the angles right for quaternions that aren't quite of
    // length 1.
    double scale = 1 / (qx * qx + qy * qy + qz * qz + qw * qw);
    double pitch = 2 * (qw * qx - qy * qz) * scale;
    // `pitch` is the sine of the x angle. Near 1 or -1, y and z turn about the same axis and can't
    // be told apart.
    if (std::abs(pitch) > 0.9999999)
        return {pitch > 0 ? 90.0f : 270.0f, WholeTurn(std::remainder(2 * std::atan2(qy, qw), 2 * HalfTurn)), 0};
    return {WholeTurn(std::asin(pitch)),
            WholeTurn(std::atan2(2 * (qw * qy + qx * qz) * scale, 1 - 2 * (qx * qx + qy * qy) * scale)),
            WholeTurn(std::atan2(2 * (qw * qz + qx * qy) * scale, 1 - 2 * (qx * qx + qz * qz) * scale))};
}

Quaternion Quaternion::Normalized() const {
    float length = std::sqrt(Dot(*this, *this));
    if (length < 1e-10f) return Identity;
    return {x / length, y / length, z / length, w / length};
}

std::string Quaternion::ToString() const { return fmt::format("({:.5f}, {:.5f}, {:.5f}, {:.5f})", x, y, z, w); }

float Angle(const Quaternion& a, const Quaternion& b) {
    // Equality has a tolerance, so turns below about 0.16 degrees give exactly 0.
    if (a == b) return 0;
    return 2 * std::acos(std::fmin(std::abs(Dot(a, b)), 1.0f)) * RadiansToDegrees;
}

Quaternion Lerp(const Quaternion& from, const Quaternion& to, float t) { return LerpUnclamped(from, to, Clamp01(t)); }

Quaternion LerpUnclamped(const Quaternion& from, const Quaternion& to, float t) {
    float rest = 1 - t;
    // Negating the weight uses the negative of `to`, the same rotation on the nearer side. `rest`
    // must be taken before this.
    if (Dot(from, to) < 0) t = -t;
    return Quaternion{from.x * rest + to.x * t, from.y * rest + to.y * t, from.z * rest + to.z * t,
                      from.w * rest + to.w * t}
        .Normalized();
}

Quaternion SlerpUnclamped(const Quaternion& from, const Quaternion& to, float t) {
    Quaternion turn = to * from.Inverse();
    if (turn.w < 0) turn = {-turn.x, -turn.y, -turn.z, -turn.w};
    Vector3 axis{turn.x, turn.y, turn.z};
    float sine = axis.Length();
    // Too small a turn to have an axis to divide by.
    if (sine < 1e-6f) return LerpUnclamped(from, to, t);
    float half = std::atan2(sine, turn.w) * t;
    axis *= std::sin(half) / sine;
    return (Quaternion{axis.x, axis.y, axis.z, std::cos(half)} * from).Normalized();
}

}  // namespace engine

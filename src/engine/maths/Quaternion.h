#pragma once

#include "engine/maths/Vector.h"

namespace engine {

/// A rotation. `a * b` turns by b first, then by a.
struct Quaternion {
    float x = 0, y = 0, z = 0, w = 1;

    static const Quaternion Identity;

    /// Degrees about z, then x, then y.
    static Quaternion Euler(const Vector3& degrees);
    static Quaternion Euler(float x, float y, float z) { return Euler(Vector3{x, y, z}); }
    static Quaternion AngleAxis(float degrees, const Vector3& axis);
    /// Rotates Forward to the direction, and Up as near as possible to `up`. A zero direction gives the identity.
    static Quaternion LookRotation(const Vector3& direction, const Vector3& up = Vector3::Up);
    /// The shortest turn from one direction to the other.
    static Quaternion FromTo(const Vector3& from, const Vector3& to);

    /// Degrees, each at least 0 and below 360. They are stored in saves and compared as plain numbers, so what is next
    /// to 360 reads as 0. Looking straight up or down, the whole turn is in y and z is 0.
    Vector3 EulerAngles() const;
    /// Valid for unit quaternions.
    constexpr Quaternion Inverse() const { return {-x, -y, -z, w}; }
    Quaternion Normalized() const;
    std::string ToString() const;

    constexpr Quaternion operator*(const Quaternion& b) const {
        return {w * b.x + x * b.w + y * b.z - z * b.y, w * b.y + y * b.w + z * b.x - x * b.z,
                w * b.z + z * b.w + x * b.y - y * b.x, w * b.w - x * b.x - y * b.y - z * b.z};
    }
    constexpr Quaternion& operator*=(const Quaternion& b) { return *this = *this * b; }
    constexpr Vector3 operator*(const Vector3& vector) const {
        Vector3 axis{x, y, z};
        Vector3 side = Cross(axis, vector) * 2;
        return vector + side * w + Cross(axis, side);
    }
};

inline constexpr Quaternion Quaternion::Identity{0, 0, 0, 1};

constexpr float Dot(const Quaternion& a, const Quaternion& b) { return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w; }
constexpr bool operator==(const Quaternion& a, const Quaternion& b) { return Dot(a, b) > 1 - 1e-6f; }

/// Degrees of the turn between two rotations, 0 to 180.
float Angle(const Quaternion& a, const Quaternion& b);
/// Between two rotations the shorter way, by normalized linear interpolation.
Quaternion Lerp(const Quaternion& from, const Quaternion& to, float t);
Quaternion LerpUnclamped(const Quaternion& from, const Quaternion& to, float t);
/// Spherical interpolation (slerp), which also extrapolates.
Quaternion SlerpUnclamped(const Quaternion& from, const Quaternion& to, float t);

}  // namespace engine

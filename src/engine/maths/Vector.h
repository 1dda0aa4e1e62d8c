/*
 * Float vectors of two, three and four components, and an integer grid cell that can serve as a
 * hash key. The compound assignments in each float type do the arithmetic, and one set of
 * templates builds the binary operators from them. Lengths, distances, interpolation and tolerant
 * equality rest on those operators in turn. Grid cells stay outside the templates, because they
 * compare exactly.
 */
#pragma once

#include "engine/maths/Numbers.h"

#include <cstddef>
#include <functional>
#include <string>

namespace engine {

struct Vector2 {
    float x = 0, y = 0;

    // Only declared here, since a type is incomplete within its own body; the values follow below
    // the structs.
    static const Vector2 Zero, One, Up, Down, Left, Right;

    // Enough for comparing lengths, and it spares the square root.
    constexpr float LengthSquared() const { return x * x + y * y; }
    float Length() const { return std::sqrt(LengthSquared()); }
    /// The unit vector, or zero for a vector that is nearly zero.
    Vector2 Normalized() const;
    /// "(1.00, 2.00)"
    std::string ToString() const;

    // There is no range check: whatever isn't 0 selects y.
    constexpr float& operator[](int axis) { return axis == 0 ? x : y; }
    constexpr float operator[](int axis) const { return axis == 0 ? x : y; }
    constexpr Vector2 operator-() const { return {-x, -y}; }
    constexpr Vector2& operator+=(Vector2 b) { return *this = {x + b.x, y + b.y}; }
    constexpr Vector2& operator-=(Vector2 b) { return *this = {x - b.x, y - b.y}; }
    /// Products and quotients of two vectors are component-wise.
    constexpr Vector2& operator*=(Vector2 b) { return *this = {x * b.x, y * b.y}; }
    // A zero component in the divisor gives infinity or NaN in that component.
    constexpr Vector2& operator/=(Vector2 b) { return *this = {x / b.x, y / b.y}; }
    constexpr Vector2& operator*=(float factor) { return *this = {x * factor, y * factor}; }
    constexpr Vector2& operator/=(float divisor) { return *this = {x / divisor, y / divisor}; }
};

struct Vector3 {
    float x = 0, y = 0, z = 0;

    static const Vector3 Zero, One, Up, Down, Left, Right, Forward, Back;

    constexpr Vector2 XY() const { return {x, y}; }
    constexpr float LengthSquared() const { return x * x + y * y + z * z; }
    float Length() const { return std::sqrt(LengthSquared()); }
    /// The unit vector, or zero for a vector that is nearly zero.
    Vector3 Normalized() const;
    /// "(1.00, 2.00, 3.00)"
    std::string ToString() const;

    // Whatever isn't 0 or 1 selects z.
    constexpr float& operator[](int axis) { return axis == 0 ? x : axis == 1 ? y : z; }
    constexpr float operator[](int axis) const { return axis == 0 ? x : axis == 1 ? y : z; }
    constexpr Vector3 operator-() const { return {-x, -y, -z}; }
    // The new vector is complete before it is assigned, so `b` may be this same vector, as in `v
    // += v`. Assigning component by component would lose that for products such as `v *=
    // v.x`-style references only if the factor weren't copied, which it is.
    constexpr Vector3& operator+=(const Vector3& b) { return *this = {x + b.x, y + b.y, z + b.z}; }
    constexpr Vector3& operator-=(const Vector3& b) { return *this = {x - b.x, y - b.y, z - b.z}; }
    /// Products and quotients of two vectors are component-wise.
    constexpr Vector3& operator*=(const Vector3& b) { return *this = {x * b.x, y * b.y, z * b.z}; }
    constexpr Vector3& operator/=(const Vector3& b) { return *this = {x / b.x, y / b.y, z / b.z}; }
    constexpr Vector3& operator*=(float factor) { return *this = {x * factor, y * factor, z * factor}; }
    constexpr Vector3& operator/=(float divisor) { return *this = {x / divisor, y / divisor, z / divisor}; }
};

struct Vector4 {
    float x = 0, y = 0, z = 0, w = 0;

    static const Vector4 Zero, One;

    // Drops w without dividing by it; a projected point has to be divided separately.
    constexpr Vector3 XYZ() const { return {x, y, z}; }
    constexpr float LengthSquared() const { return x * x + y * y + z * z + w * w; }
    float Length() const { return std::sqrt(LengthSquared()); }
    std::string ToString() const;

    // Whatever isn't 0, 1 or 2 selects w.
    constexpr float& operator[](int axis) { return axis == 0 ? x : axis == 1 ? y : axis == 2 ? z : w; }
    constexpr float operator[](int axis) const { return axis == 0 ? x : axis == 1 ? y : axis == 2 ? z : w; }
    constexpr Vector4 operator-() const { return {-x, -y, -z, -w}; }
    constexpr Vector4& operator+=(const Vector4& b) { return *this = {x + b.x, y + b.y, z + b.z, w + b.w}; }
    constexpr Vector4& operator-=(const Vector4& b) { return *this = {x - b.x, y - b.y, z - b.z, w - b.w}; }
    constexpr Vector4& operator*=(const Vector4& b) { return *this = {x * b.x, y * b.y, z * b.z, w * b.w}; }
    constexpr Vector4& operator/=(const Vector4& b) { return *this = {x / b.x, y / b.y, z / b.z, w / b.w}; }
    constexpr Vector4& operator*=(float factor) { return *this = {x * factor, y * factor, z * factor, w * factor}; }
    constexpr Vector4& operator/=(float divisor) {
        return *this = {x / divisor, y / divisor, z / divisor, w / divisor};
    }
};

// `inline` lets several source files include these definitions without clashing at link time.
inline constexpr Vector2 Vector2::Zero{0, 0}, Vector2::One{1, 1}, Vector2::Up{0, 1}, Vector2::Down{0, -1},
    Vector2::Left{-1, 0}, Vector2::Right{1, 0};
// These fix the axes for the whole engine: x to the right, y up and z forward.
inline constexpr Vector3 Vector3::Zero{0, 0, 0}, Vector3::One{1, 1, 1}, Vector3::Up{0, 1, 0}, Vector3::Down{0, -1, 0},
    Vector3::Left{-1, 0, 0}, Vector3::Right{1, 0, 0}, Vector3::Forward{0, 0, 1}, Vector3::Back{0, 0, -1};
inline constexpr Vector4 Vector4::Zero{0, 0, 0, 0}, Vector4::One{1, 1, 1, 1};

// Limits the operators below to the three float vectors. Unconstrained, they would be candidates
// for other types in the namespace as well.
template <class T>
concept AnyVector = std::same_as<T, Vector2> || std::same_as<T, Vector3> || std::same_as<T, Vector4>;

template <AnyVector V>
constexpr V operator+(V a, const V& b) {
    // `a` is a copy, so the caller's vector stays unchanged.
    return a += b;
}
template <AnyVector V>
constexpr V operator-(V a, const V& b) {
    return a -= b;
}
template <AnyVector V>
constexpr V operator*(V a, const V& b) {
    // Component-wise, not a dot product: (1, 2) * (3, 4) is (3, 8).
    return a *= b;
}
template <AnyVector V>
constexpr V operator/(V a, const V& b) {
    return a /= b;
}
template <AnyVector V>
constexpr V operator*(V a, float factor) {
    return a *= factor;
}
template <AnyVector V>
constexpr V operator*(float factor, V a) {
    // Lets the factor stand on the left, with the same result.
    return a *= factor;
}
template <AnyVector V>
constexpr V operator/(V a, float divisor) {
    return a /= divisor;
}

/// Equal within 0.00001, since positions accumulate rounding errors.
template <AnyVector V>
constexpr bool operator==(const V& a, const V& b) {
    // Compares squares, 1e-10 being 0.00001 squared. Closeness doesn't carry over: a can equal b
    // and b equal c while a and c differ, so this equality doesn't suit hash keys. With a NaN
    // component the result is false.
    return (a - b).LengthSquared() < 1e-10f;
}

// Positive when the two point to the same side, 0 when they are perpendicular, and negative when
// they point apart.
constexpr float Dot(Vector2 a, Vector2 b) { return a.x * b.x + a.y * b.y; }
constexpr float Dot(const Vector3& a, const Vector3& b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
constexpr float Dot(const Vector4& a, const Vector4& b) { return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w; }
/// Right x Up is Forward.
constexpr Vector3 Cross(const Vector3& a, const Vector3& b) {
    // Swapping the arguments flips the sign. Parallel vectors give zero, which callers can use to
    // detect that no perpendicular is defined.
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}

template <AnyVector V>
float Distance(const V& a, const V& b) {
    return (a - b).Length();
}
template <AnyVector V>
constexpr float DistanceSquared(const V& a, const V& b) {
    // Compare it with a squared radius: for a reach of 5, test against 25.
    return (a - b).LengthSquared();
}
template <AnyVector V>
constexpr V LerpUnclamped(const V& from, const V& to, float t) {
    // Values of t outside 0 to 1 extrapolate: from 0 to 10, a t of 1.5 gives 15.
    return from + (to - from) * t;
}
template <AnyVector V>
constexpr V Lerp(const V& from, const V& to, float t) {
    // A NaN t becomes 0 in Clamp01 and so gives `from`.
    return LerpUnclamped(from, to, Clamp01(t));
}
/// A step towards the target that never passes it.
template <AnyVector V>
V MoveTowards(const V& from, const V& to, float step) {
    float distance = Distance(from, to);
    // Returning `to` itself makes the arrival exact. The test for 0 matters with a negative step,
    // which would otherwise divide by zero. From (0, 0) to (10, 0), a step of 4 scales the way by
    // 0.4 and gives (4, 0).
    return distance <= step || distance == 0 ? to : from + (to - from) * (step / distance);
}

/// The smaller and the larger of each component.
constexpr Vector2 Min(Vector2 a, Vector2 b) { return {a.x < b.x ? a.x : b.x, a.y < b.y ? a.y : b.y}; }
// When a comparison involves NaN it is false, so the component of `b` is taken.
constexpr Vector2 Max(Vector2 a, Vector2 b) { return {a.x > b.x ? a.x : b.x, a.y > b.y ? a.y : b.y}; }
constexpr Vector3 Min(const Vector3& a, const Vector3& b) {
    return {a.x < b.x ? a.x : b.x, a.y < b.y ? a.y : b.y, a.z < b.z ? a.z : b.z};
}
constexpr Vector3 Max(const Vector3& a, const Vector3& b) {
    return {a.x > b.x ? a.x : b.x, a.y > b.y ? a.y : b.y, a.z > b.z ? a.z : b.z};
}

/// Degrees between two directions, 0 to 180.
float Angle(Vector2 a, Vector2 b);
// Gives 0 when either vector is nearly zero and so has no direction.
float Angle(const Vector3& a, const Vector3& b);
/// The part of the vector that lies along the direction.
Vector3 Project(const Vector3& vector, const Vector3& direction);

/// A cell of a grid.
struct Vector2Int {
    int x = 0, y = 0;

    // Exact, unlike the float vectors, so that equal cells also have equal hashes.
    constexpr bool operator==(const Vector2Int&) const = default;
    constexpr Vector2Int operator+(Vector2Int b) const { return {x + b.x, y + b.y}; }
    constexpr Vector2Int operator-(Vector2Int b) const { return {x - b.x, y - b.y}; }
};

}  // namespace engine

// Lets unordered containers take a cell as key without naming a hash function.
template <>
struct std::hash<engine::Vector2Int> {
    std::size_t operator()(engine::Vector2Int cell) const noexcept {
        // Packs x into the upper and y into the lower 32 bits, so different cells give different
        // numbers. The step through an unsigned 32-bit type stops a negative y from filling the
        // upper half with ones: (1, -1) becomes 0x1ffffffff.
        return std::hash<std::uint64_t>()(static_cast<std::uint64_t>(static_cast<std::uint32_t>(cell.x)) << 32 |
                                          static_cast<std::uint32_t>(cell.y));
    }
};

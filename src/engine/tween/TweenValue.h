/*
 * Carries every tweened kind of value as four doubles, so that one piece of arithmetic can blend
 * them all. Values convert into it implicitly and back only by an explicit cast, with the parts
 * that a vector lacks set to 0.
 */
#pragma once

#include "engine/maths/Color.h"
#include "engine/maths/Quaternion.h"
#include "engine/maths/Vector.h"

namespace engine {

/// A tweened value of any kind, as up to four numbers. A single number fills all four, so a scale of 1.2 is uniform.
/// Integers stay exact.
struct TweenValue {
    double x = 0, y = 0, z = 0, w = 0;

    TweenValue() = default;
    constexpr TweenValue(double all) : TweenValue(all, all, all, all) {}
    constexpr TweenValue(double x, double y, double z = 0, double w = 0) : x(x), y(y), z(z), w(w) {}
    constexpr TweenValue(Vector2 v) : TweenValue(v.x, v.y, 0, 0) {}
    constexpr TweenValue(const Vector3& v) : TweenValue(v.x, v.y, v.z, 0) {}
    constexpr TweenValue(const Quaternion& q) : TweenValue(q.x, q.y, q.z, q.w) {}
    constexpr TweenValue(const Color& c) : TweenValue(c.r, c.g, c.b, c.a) {}

    explicit operator float() const { return static_cast<float>(x); }
    // Rounds instead of cutting off the fraction, so a blend that has reached 2.9 reads as 3.
    explicit operator int() const { return RoundToInt(x); }
    explicit operator Vector2() const { return {Part(x), Part(y)}; }
    explicit operator Vector3() const { return {Part(x), Part(y), Part(z)}; }
    explicit operator Quaternion() const { return {Part(x), Part(y), Part(z), Part(w)}; }
    explicit operator Color() const { return {Part(x), Part(y), Part(z), Part(w)}; }

private:
    static float Part(double part) { return static_cast<float>(part); }
};

constexpr TweenValue LerpUnclamped(const TweenValue& from, const TweenValue& to, double t) {
    // Blends each part by itself and doesn't limit t, so an overshooting ease passes the end: from
    // 10 to 20, t = 1.2 gives 22.
    return {from.x + (to.x - from.x) * t, from.y + (to.y - from.y) * t, from.z + (to.z - from.z) * t,
            from.w + (to.w - from.w) * t};
}

}  // namespace engine

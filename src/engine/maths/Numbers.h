#pragma once

#include <cmath>
#include <concepts>
#include <cstdint>
#include <limits>

namespace engine {

inline constexpr float Pi = 3.14159265f;
inline constexpr float DegreesToRadians = Pi / 180.0f;
inline constexpr float RadiansToDegrees = 180.0f / Pi;

// Rounding. Halves go to the even neighbour, so that a row of half steps doesn't drift to one side.

inline float Round(float value) { return std::nearbyint(value); }
inline double Round(double value) { return std::nearbyint(value); }
inline float Floor(float value) { return std::floor(value); }
inline float Ceil(float value) { return std::ceil(value); }
/// Towards zero.
inline float Truncate(float value) { return std::trunc(value); }

/// Towards zero. What lies outside the type's range gives its nearest end, and NaN gives 0.
template <std::signed_integral Int = std::int32_t>
constexpr Int ToInt(double value) {
    // The largest 64-bit integer isn't representable as a double, but the smallest is.
    constexpr auto smallest = static_cast<double>(std::numeric_limits<Int>::min());
    if (value != value) return 0;
    if (value >= -smallest) return std::numeric_limits<Int>::max();
    if (value <= smallest) return std::numeric_limits<Int>::min();
    return static_cast<Int>(value);
}
inline int RoundToInt(double value) { return ToInt(std::nearbyint(value)); }
/// The cell in which a position lies: -0.1 is in cell -1.
inline int FloorToInt(double value) { return ToInt(std::floor(value)); }
inline int CeilToInt(double value) { return ToInt(std::ceil(value)); }

// Ranges.

/// Tests the lower bound first, so min may exceed max, as it does for content that is smaller than its viewport.
template <class T>
constexpr T Clamp(T value, std::type_identity_t<T> min, std::type_identity_t<T> max) {
    if (value < min) return min;
    return value > max ? max : value;
}
/// Between 0 and 1; NaN gives 0.
constexpr float Clamp01(float value) {
    if (!(value > 0)) return 0;
    return value > 1 ? 1 : value;
}
constexpr float LerpUnclamped(float from, float to, float t) { return from + (to - from) * t; }
constexpr float Lerp(float from, float to, float t) { return LerpUnclamped(from, to, Clamp01(t)); }
/// Where the value lies between the two, 0 to 1; 0 when they are equal.
constexpr float InverseLerp(float from, float to, float value) {
    return from == to ? 0 : Clamp01((value - from) / (to - from));
}
/// A step towards the target that never passes it.
constexpr float MoveTowards(float from, float to, float step) {
    if (from < to) return from + step < to ? from + step : to;
    return from - step > to ? from - step : to;
}
/// The floored remainder: at least 0 and below the length.
inline float Repeat(float value, float length) {
    float rest = value - std::floor(value / length) * length;
    return rest >= 0 && rest < length ? rest : 0;
}

/// A point on the cubic Bezier curve with the control points a, b, c and d.
template <class T>
constexpr T CubicBezier(const T& a, const T& b, const T& c, const T& d, float t) {
    float rest = 1 - t;
    return a * (rest * rest * rest) + b * (3 * rest * rest * t) + c * (3 * rest * t * t) + d * (t * t * t);
}

// Integer arithmetic with defined overflow.

/// A saturating sum, for money and stored seconds.
template <std::signed_integral Int>
constexpr Int AddClamped(Int a, std::type_identity_t<Int> b) {
    Int sum;
    if (!__builtin_add_overflow(a, b, &sum)) return sum;
    return b > 0 ? std::numeric_limits<Int>::max() : std::numeric_limits<Int>::min();
}

/// A saturating product.
template <std::signed_integral Int>
constexpr Int MulClamped(Int a, std::type_identity_t<Int> b) {
    Int product;
    if (!__builtin_mul_overflow(a, b, &product)) return product;
    return (a < 0) == (b < 0) ? std::numeric_limits<Int>::max() : std::numeric_limits<Int>::min();
}

}  // namespace engine

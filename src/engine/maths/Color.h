/*
 * Holds colours as four floats for calculation and as four bytes for storage. The operators on
 * Color treat opacity like the other parts and never clamp, so results may leave the range from 0
 * to 1. Converting to Color32 brings them back into it.
 */
#pragma once

#include "engine/maths/Numbers.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

/// Red, green, blue and opacity, each from 0 to 1.
struct Color {
    float r = 0, g = 0, b = 0, a = 1;

    static const Color White, Black, Clear, Gray, Red, Green, Blue, Yellow;

    /// From "#RRGGBB" or "#RRGGBBAA", the "#" may be missing; none for anything else.
    static std::optional<Color> FromHex(std::string_view text);

    constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }

    constexpr bool operator==(const Color&) const = default;
    constexpr Color operator+(const Color& o) const { return {r + o.r, g + o.g, b + o.b, a + o.a}; }
    constexpr Color operator-(const Color& o) const { return {r - o.r, g - o.g, b - o.b, a - o.a}; }
    constexpr Color operator*(const Color& o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
    // Opacity is scaled too: White * 0.5f is a half-transparent grey. WithAlpha can restore it.
    constexpr Color operator*(float factor) const { return {r * factor, g * factor, b * factor, a * factor}; }
};

// Defined outside the struct, because Color is incomplete within its own body.
inline constexpr Color Color::White{1, 1, 1, 1}, Color::Black{0, 0, 0, 1}, Color::Clear{0, 0, 0, 0},
    Color::Gray{0.5f, 0.5f, 0.5f, 1}, Color::Red{1, 0, 0, 1}, Color::Green{0, 1, 0, 1}, Color::Blue{0, 0, 1, 1},
    Color::Yellow{1, 0.92f, 0.016f, 1};

/// A colour in four bytes, as vertices store it. Values outside 0 to 1 are clamped, since some eases overshoot.
struct Color32 {
    // Opaque white by default, unlike Color, which starts as opaque black.
    std::uint8_t r = 255, g = 255, b = 255, a = 255;

    constexpr Color32() = default;
    constexpr Color32(std::uint8_t red, std::uint8_t green, std::uint8_t blue, std::uint8_t alpha = 255)
        : r(red), g(green), b(blue), a(alpha) {}
    constexpr Color32(const Color& color) : r(Byte(color.r)), g(Byte(color.g)), b(Byte(color.b)), a(Byte(color.a)) {}

    constexpr Color ToColor() const {
        return {static_cast<float>(r) / 255, static_cast<float>(g) / 255, static_cast<float>(b) / 255,
                static_cast<float>(a) / 255};
    }
    constexpr bool operator==(const Color32&) const = default;

private:
    static constexpr std::uint8_t Byte(float part) {
        // Clamping first keeps the sum between 0.5 and 255.5, so it fits a byte. The added half
        // rounds to the nearest: 0.5 gives 127.5 + 0.5 = 128.
        return static_cast<std::uint8_t>(ToInt(Clamp01(part) * 255 + 0.5f));
    }
};

// A t outside 0 to 1 goes past the ends: from 0 to 1 at 1.2 gives 1.2. Lerp stops at them.
constexpr Color LerpUnclamped(const Color& from, const Color& to, float t) { return from + (to - from) * t; }
constexpr Color Lerp(const Color& from, const Color& to, float t) { return LerpUnclamped(from, to, Clamp01(t)); }

}  // namespace engine

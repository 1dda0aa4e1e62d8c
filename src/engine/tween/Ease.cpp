/*
 * Maps linear progress to a curve. Eased splits the number of an ease into a shape and a
 * direction, and builds the out and in-out directions from the ease-in curve that In computes.
 */
#include "engine/tween/Ease.h"

#include "engine/maths/Numbers.h"

namespace engine {

namespace {

enum class Shape { Sine, Quad, Cubic, Quart, Quint, Expo, Circ, Elastic, Back, Bounce };

// Four parabolas that meet at height 1: at t = 1 / width the first gives 1, and so does the
// second, as 0.25 + 0.75.
float Bounce(float t) {
    constexpr float height = 7.5625f, width = 2.75f;
    if (t < 1 / width) return height * t * t;
    if (t < 2 / width) return height * (t - 1.5f / width) * (t - 1.5f / width) + 0.75f;
    if (t < 2.5f / width) return height * (t - 2.25f / width) * (t - 2.25f / width) + 0.9375f;
    return height * (t - 2.625f / width) * (t - 2.625f / width) + 0.984375f;
}

/// The ease-in function; ease-out is its mirror image. In-out variants overshoot a little more.
float In(Shape shape, float t, bool both) {
    switch (shape) {
        case Shape::Sine: return 1 - std::cos(t * Pi / 2);
        case Shape::Quad: return t * t;
        case Shape::Cubic: return t * t * t;
        case Shape::Quart: return t * t * t * t;
        case Shape::Quint: return t * t * t * t * t;
        // The power is still 2^-10 at t = 0, so the start is set to 0 explicitly.
        case Shape::Expo: return t <= 0 ? 0 : std::exp2(10 * (t - 1));
        case Shape::Circ: return 1 - std::sqrt(1 - t * t);
        case Shape::Elastic:
            return t <= 0 ? 0 : std::exp2(10 * (t - 1)) * std::cos((t - 1) * 2 * Pi / (both ? 0.45f : 0.3f));
        case Shape::Back: {
            float overshoot = both ? 1.70158f * 1.525f : 1.70158f;
            return t * t * ((overshoot + 1) * t - overshoot);
        }
        case Shape::Bounce: return 1 - Bounce(1 - t);
    }
    return t;
}

}  // namespace

float Eased(Ease ease, float t) {
    if (ease == Ease::Default || ease == Ease::OutQuad) return t * (2 - t);
    if (ease <= Ease::Linear || ease >= Ease::Flash) return t;
    // Relies on the order in Ease: from InSine on, three directions per shape, in the order of
    // Shape. InOutCubic has code 8, so shape 2 is Cubic and remainder 2 is in-out.
    int code = static_cast<int>(ease) - static_cast<int>(Ease::InSine);
    auto shape = static_cast<Shape>(code / 3);
    switch (code % 3) {
        case 0: return In(shape, t, false);
        case 1: return 1 - In(shape, 1 - t, false);
        // Each half runs the ease-in at double speed and half height. InOutCubic at 0.25 gives
        // 0.5^3 / 2 = 0.0625.
        default: return t < 0.5f ? In(shape, 2 * t, true) / 2 : 1 - In(shape, 2 - 2 * t, true) / 2;
    }
}

}  // namespace engine

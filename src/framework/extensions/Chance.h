#pragma once

#include "engine/maths/Random.h"
#include "engine/maths/Vector.h"

#include <utility>

namespace framework {

// These functions use `engine::Random`.

/// True with a chance of `percent` in 99: 0 never happens, 99 and more always.
inline bool Probability(int percent) { return percent >= engine::Random::Int(1, 100); }
inline bool FlipCoin() { return engine::Random::Float(0, 1) < 0.5f; }
/// A random number from `range.x` to `range.y`, inclusive.
inline float RandomBetween(engine::Vector2 range) { return engine::Random::Float(range.x, range.y); }
/// A random point in the box between two corners.
inline engine::Vector3 RandomVector3(const engine::Vector3& from, const engine::Vector3& to) {
    engine::Vector3 point;
    for (int axis = 0; axis < 3; ++axis) point[axis] = engine::Random::Float(from[axis], to[axis]);
    return point;
}
/// A vector with each coordinate between `min` and `max`: drawn separately, or once for all axes.
inline engine::Vector3 RandomVector3(float min, float max, bool sameForAllAxes = false) {  ///< unused
    if (sameForAllAxes) return engine::Vector3::One * engine::Random::Float(min, max);
    return RandomVector3(engine::Vector3::One * min, engine::Vector3::One * max);
}

/// A random element of the list, which must not be empty. `index` receives its position.
template <class List>
auto& GetRandom(List& list, int& index) {
    index = engine::Random::Int(0, static_cast<int>(list.size()));
    return list[static_cast<std::size_t>(index)];
}
template <class List>
auto& GetRandom(List& list) {
    int index;
    return GetRandom(list, index);
}
/// A copy of a random element; a default-constructed value for an empty list.
template <class List>
typename List::value_type RandomOrDefault(const List& list) {
    return list.empty() ? typename List::value_type() : GetRandom(list);
}
/// Calls `draw` until its result differs from `avoided`, at most `draws` times; the last result counts in any case.
template <class T, class Draw>
T DrawAvoiding(const T& avoided, int draws, Draw draw) {
    T result = draw();
    while (--draws > 0 && result == avoided) result = draw();
    return result;
}
template <class List>
void Shuffle(List& list) {
    for (int n = static_cast<int>(list.size()); n >= 2; --n) {
        int drawn = engine::Random::Int(0, n);
        std::swap(list[static_cast<std::size_t>(n - 1)], list[static_cast<std::size_t>(drawn)]);
    }
}

}  // namespace framework

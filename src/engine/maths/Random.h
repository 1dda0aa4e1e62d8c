#pragma once

#include <cstdint>

namespace engine {

/// A seeded pseudo-random generator. Every call consumes exactly one number of the sequence.
class RandomSource {
public:
    explicit RandomSource(std::int32_t seed = 0) : _state(static_cast<std::uint32_t>(seed)) {}

    /// At least `from` and below `to`; an empty range gives `from`.
    std::int32_t Int(std::int32_t from, std::int32_t to);
    /// Both bounds are inclusive.
    float Float(float from, float to);

private:
    std::uint32_t Next();

    std::uint64_t _state;
};

/// The game's generator. The engine draws nothing from it, so a seed determines a whole level.
struct Random {
    static void Seed(std::int32_t seed);
    /// At least `from` and below `to`; an empty range gives `from`.
    static std::int32_t Int(std::int32_t from, std::int32_t to);
    /// Both bounds are inclusive.
    static float Float(float from, float to);
};

}  // namespace engine

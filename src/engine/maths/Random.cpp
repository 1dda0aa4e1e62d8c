/*
 * Scrambles a 64-bit counter into 32-bit numbers and scales them to ranges, with the static
 * functions sharing one generator for the whole program.
 */
#include "engine/maths/Random.h"

#include <chrono>

namespace engine {

std::uint32_t RandomSource::Next() {
    // SplitMix64.
    std::uint64_t bits = _state += 0x9e3779b97f4a7c15u;
    bits = (bits ^ bits >> 30) * 0xbf58476d1ce4e5b9u;
    bits = (bits ^ bits >> 27) * 0x94d049bb133111ebu;
    return static_cast<std::uint32_t>(bits >> 32);
}

std::int32_t RandomSource::Int(std::int32_t from, std::int32_t to) {
    // Drawn before the range check, so an empty range also advances the sequence.
    std::uint64_t draw = Next();
    if (to <= from) return from;
    auto count = static_cast<std::uint64_t>(static_cast<std::int64_t>(to) - from);
    // The upper half of the product is the scaled draw: 2^31 with a count of 10 gives 5.
    return static_cast<std::int32_t>(from + static_cast<std::int64_t>(draw * count >> 32));
}

float RandomSource::Float(float from, float to) {
    // Dividing by the largest draw lets the part reach 1.
    double part = Next() / 4294967295.0;
    return static_cast<float>(from + (static_cast<double>(to) - from) * part);
}

static RandomSource& Shared() {
    static RandomSource source(
        static_cast<std::int32_t>(std::chrono::system_clock::now().time_since_epoch().count() & 0x7fffffff));
    return source;
}

void Random::Seed(std::int32_t seed) { Shared() = RandomSource(seed); }
std::int32_t Random::Int(std::int32_t from, std::int32_t to) { return Shared().Int(from, to); }
float Random::Float(float from, float to) { return Shared().Float(from, to); }

}  // namespace engine

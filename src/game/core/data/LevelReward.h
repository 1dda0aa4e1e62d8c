/*
 * Combines gem and star amounts through the engine's clamped integer helpers, with both operations
 * usable at compile time.
 */
#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/maths/Numbers.h"

namespace game {

/// What a level pays.
struct LevelReward {
    int Gems = 0;
    int Stars = 0;

    friend constexpr bool operator==(const LevelReward&, const LevelReward&) = default;
    friend constexpr LevelReward operator+(const LevelReward& a, const LevelReward& b) {
        return {engine::AddClamped(a.Gems, b.Gems), engine::AddClamped(a.Stars, b.Stars)};
    }

    // Scales each currency by its own factor into a new record: 100 gems and 2 stars with (3, 2)
    // give 300 and 4.
    constexpr LevelReward Times(int gemsFactor, int starsFactor) const {
        return {engine::MulClamped(Gems, gemsFactor), engine::MulClamped(Stars, starsFactor)};
    }

    static constexpr bool IsValueRecord = true;
    SETTINGS(LevelReward, Gems, Stars)
};

}  // namespace game

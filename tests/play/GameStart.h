#pragma once

#include "engine/assets/Content.h"
#include "game/level/items/Stuff.h"
#include "game/level/stages/Level.h"
#include "play/Fingers.h"
#include "support/Waiting.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace game {

/// Until the player sees where he is. The splash takes its time, not that of the game.
[[nodiscard]] inline bool WaitForStart() {
    return engine::Fingers::Sees("AppSplash") && engine::StepUntil([] {
               engine::Engine::Step(1.0f / 60);
               return !engine::Fingers::Find("AppSplash");
           });
}

/// Puts everything in the room where it belongs, and finishes the level.
inline void FinishLevel() {
    ASSERT_TRUE(engine::Fingers::Sees("Level/Hint"));
    engine::Fingers::Wait(1.5f);
    auto things = Level::Current()->Owner().AllBelow<Stuff>();
    // What belongs to one place comes before what could take it.
    std::ranges::stable_partition(things, [](const Stuff* stuff) { return stuff->HasTargets(); });
    for (Stuff* stuff : things)
        EXPECT_TRUE(stuff->IsSnapped() || stuff->Debug_TrySnapToAnyValidPlace()) << stuff->Name();
    ASSERT_TRUE(engine::Fingers::Sees("Level/Complete"));
    engine::Fingers::Wait(0.6f);
    engine::Fingers::Tap(*engine::Fingers::Find("Level/Complete"));
}

}  // namespace game

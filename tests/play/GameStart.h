#pragma once

#include "engine/assets/Content.h"
#include "game/level/items/stuff/Stuff.h"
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

/// Waits for an object, by the end of its path, lets entrance animations end, and taps it.
inline void Tap(std::string_view path) {
    ASSERT_TRUE(engine::Fingers::Sees(path)) << path;
    engine::Fingers::Wait(1.5f);
    ASSERT_TRUE(engine::Fingers::Find(path)) << path;
    engine::Fingers::Tap(*engine::Fingers::Find(path));
}

[[nodiscard]] inline bool SeesHome() { return engine::Fingers::Sees("Home/Play"); }
inline void PlayFromHome() { Tap("Home/Play"); }

[[nodiscard]] inline bool SeesCity() { return engine::Fingers::Sees("City/Play"); }
inline void PlayFromCity() { Tap("City/Play"); }

/// Takes the reward on the result screen and goes on.
inline void CloseResult() { Tap("Panel/Continue"); }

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

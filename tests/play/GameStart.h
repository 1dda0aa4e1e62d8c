#pragma once

#include "engine/assets/Content.h"
#include "play/Fingers.h"
#include "support/Waiting.h"

namespace game {

/// Until the player sees where he is. The splash takes its time, not that of the game.
[[nodiscard]] inline bool WaitForStart() {
    return engine::Fingers::Sees("AppSplash") && engine::StepUntil([] {
               engine::Engine::Step(1.0f / 60);
               return !engine::Fingers::Find("AppSplash");
           });
}

}  // namespace game

/*
 * Completes the step once `LevelsDelta` more levels have been reached since the recorded one;
 * until then each run repeats.
 */
#include "meta/home/actions/steps/LevelLinkedAction.h"

#include "engine/maths/Numbers.h"
#include "game/core/data/GameSaveData.h"
#include "meta/home/map/HomeMap.h"

namespace home {

engine::Routine LevelLinkedAction::Run() {
    co_yield Prepare();
    const int levelNumber = game::GameSaveData::Instance()->LevelNumber;
    // With 7 recorded and a delta of 1, level 8 completes the step.
    if (HasLevel() && levelNumber >= engine::AddClamped(Level(), LevelsDelta())) {
        co_yield Completing();
        SetComplete(true);
        co_return;
    }
    Map().AllowSnapToNextAvailableObject = false;
    if (HasLevel()) {
        co_yield Repeating();
    } else {
        co_yield FirstRunning();
        SetLevel(levelNumber);
    }
}

}  // namespace home

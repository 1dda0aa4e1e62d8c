#pragma once

#include "meta/home/actions/ProgressionStepAction.h"

namespace home {

/// Base of steps that wait for the player to play levels. The first run records the level number; the first run at
/// least `LevelsDelta` levels later completes the step.
class LevelLinkedAction : public ProgressionStepAction {
public:
    engine::Routine Run() final;

protected:
    virtual int LevelsDelta() const { return 1; }

    /// Runs at the start of every run, before one of the other three.
    virtual engine::Routine Prepare() = 0;
    virtual engine::Routine FirstRunning() = 0;
    virtual engine::Routine Repeating() = 0;
    virtual engine::Routine Completing() = 0;
};

}  // namespace home

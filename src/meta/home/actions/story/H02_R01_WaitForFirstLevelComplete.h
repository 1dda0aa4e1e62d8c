#pragma once

#include "meta/home/actions/steps/LevelLinkedAction.h"

namespace home {

/// Holds the progression, without a scene, until the player has played one more level.
class H02_R01_WaitForFirstLevelComplete final : public LevelLinkedAction {
public:
    std::string DataKey() const override { return "H02_R01_WaitForFirstLevelComplete"; }

protected:
    engine::Routine Prepare() override { return {}; }
    engine::Routine FirstRunning() override { return {}; }
    engine::Routine Repeating() override { return {}; }
    engine::Routine Completing() override { return {}; }
};

}  // namespace home

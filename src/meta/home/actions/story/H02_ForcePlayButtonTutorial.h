#pragma once

#include "meta/home/actions/ProgressionStepAction.h"

namespace home {

/// Shades everything but the play button until the player taps it. Players past their first level skip it.
class H02_ForcePlayButtonTutorial final : public ProgressionStepAction {
public:
    std::string DataKey() const override { return "H02_ForcePlayButtonTutorial"; }
    engine::Routine Run() override;
};

}  // namespace home

#pragma once

#include "meta/home/actions/ProgressionStepAction.h"

namespace home {

/// Lets the player clear a zone, and ends when it is cleared. Only for story steps: a main step has no zone.
class RemoveOldStuffAction final : public ProgressionStepAction {
public:
    std::string DataKey() const override;
    engine::Routine Run() override;
};

}  // namespace home

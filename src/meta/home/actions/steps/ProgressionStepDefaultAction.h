#pragma once

#include "meta/home/actions/ProgressionStepAction.h"

namespace home {

/// The script of a step that names none: complete when no object of the zone waits for the current step. It keeps no
/// record, so the step is judged afresh each time.
class ProgressionStepDefaultAction final : public ProgressionStepAction {
public:
    std::string DataKey() const override { return {}; }
    engine::Routine Run() override;
};

}  // namespace home

#pragma once

#include "engine/animation/StateTable.h"
#include "engine/data/FieldMacros.h"

#include <string>

namespace home {

/// Sets an integer parameter of the animator to a random value each time its state is entered.
class RandomAnimationStateSelector final : public engine::StateBehaviour {  ///< unused
public:
    std::string ValueParameterName;
    int MinValue = 1;
    int MaxValue = -1;  ///< included
    bool AvoidSimilarAnimationInARow = true;

    /// From `min` to `max`, both included. Avoiding `lastValue` takes up to four draws; the fourth counts in any case.
    static int GetRandomIndex(int min, int max, int lastValue, bool avoidSimilarAnimationInARow);

    void OnEnter(engine::Animator& animator, float length) override;

private:
    int _lastValue = -1;

    FIELDS(RandomAnimationStateSelector, ValueParameterName, MinValue, MaxValue, AvoidSimilarAnimationInARow)
};

/// Marks an animator state as a customer's idle state.
class CustomerIdleStateSelector final : public engine::StateBehaviour {  ///< unused
    FIELDS(CustomerIdleStateSelector)
};

}  // namespace home

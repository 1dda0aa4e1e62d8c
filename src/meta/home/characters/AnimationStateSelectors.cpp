/*
 * Gives a state of the animator a new variation on each entry: OnEnter draws a number, keeps it in
 * the selector for comparison on the next entry, and passes it to the animator as an integer
 * parameter.
 */
#include "meta/home/characters/AnimationStateSelectors.h"

#include "engine/animation/Animator.h"
#include "engine/data/Types.h"
#include "framework/extensions/Chance.h"

namespace home {

int RandomAnimationStateSelector::GetRandomIndex(int min, int max, int lastValue, bool avoidSimilarAnimationInARow) {
    // One allowed draw means the first result stands. The upper bound is raised by one because it
    // is exclusive: 1 to 3 calls Int(1, 4).
    return framework::DrawAvoiding(lastValue, avoidSimilarAnimationInARow ? 4 : 1,
                                   [=] { return engine::Random::Int(min, max + 1); });
}

void RandomAnimationStateSelector::OnEnter(engine::Animator& animator, float /*length*/) {
    _lastValue = GetRandomIndex(MinValue, MaxValue, _lastValue, AvoidSimilarAnimationInARow);
    animator.SetInt(ValueParameterName, _lastValue);
}

REGISTER_TYPE(RandomAnimationStateSelector)
REGISTER_TYPE(CustomerIdleStateSelector)

}  // namespace home

/*
 * Sets animator parameters on entry to a state: a float to 0, or an integer to a random variant
 * index.
 */
#include "framework/extensions/AnimatorBehaviours.h"

#include "engine/animation/Animator.h"
#include "engine/data/Types.h"
#include "engine/maths/Random.h"

namespace framework {

REGISTER_TYPE(AnimatorParameterResetter)
REGISTER_TYPE(AnimatorRandomizer)

void AnimatorParameterResetter::OnEnter(engine::Animator& animator, float) { animator.SetFloat(_parameter, 0); }

void AnimatorRandomizer::OnEnter(engine::Animator& animator, float) {
    for (const SwitchCondition& condition : _conditions) {
        if (!condition._conditionParameter.empty() && !animator.GetBool(condition._conditionParameter)) continue;
        // The upper bound is exclusive: 3 variants give 0, 1 or 2. If no condition holds, the
        // selector keeps its value.
        return animator.SetInt(condition._selectorParameter, engine::Random::Int(0, condition._totalVariants));
    }
}

}  // namespace framework

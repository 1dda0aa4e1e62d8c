#pragma once

#include "engine/animation/StateTable.h"

#include <string>
#include <vector>

namespace framework {

// Behaviours that an animator's state table can attach to its states.

/// Resets a parameter when the state is entered.
class AnimatorParameterResetter : public engine::StateBehaviour {  ///< unused
public:
    void OnEnter(engine::Animator& animator, float length) override;

private:
    std::string _parameter;

    FIELDS(AnimatorParameterResetter, _parameter)
};

/// Picks one of several animation variants at random when the state is entered.
class AnimatorRandomizer : public engine::StateBehaviour {  ///< unused
public:
    void OnEnter(engine::Animator& animator, float length) override;

    struct SwitchCondition {
        std::string _conditionParameter;  ///< a bool that must be set; empty: always
        std::string _selectorParameter;   ///< receives the index of the variant
        int _totalVariants = 0;

        FIELDS(SwitchCondition, _conditionParameter, _selectorParameter, _totalVariants)
    };

private:
    std::vector<SwitchCondition> _conditions;  ///< the first that holds counts

    FIELDS(AnimatorRandomizer, _conditions)
};

}  // namespace framework

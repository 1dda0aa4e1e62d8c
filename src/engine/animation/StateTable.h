#pragma once

#include "engine/animation/AnimationClip.h"
#include "engine/data/DataValue.h"
#include "engine/data/EnumNames.h"
#include "engine/data/FieldMacros.h"

#include <string>
#include <vector>

namespace engine {

class Animator;

/// Code that runs while an animator is in the state that it is attached to. Each animator has its own copy.
class StateBehaviour : public AssetObject {
public:
    virtual void OnEnter(Animator& /*animator*/, float /*length*/) {}
    virtual void OnUpdate(Animator& /*animator*/, float /*length*/) {}
    virtual void OnExit(Animator& /*animator*/, float /*length*/) {}
    // Before the state is entered from outside its group, and after it is left for a state outside.
    virtual void OnGroupEnter(Animator& /*animator*/) {}
    virtual void OnGroupExit(Animator& /*animator*/) {}
};

/// A trigger is a bool that a transition uses up.
enum class ParameterKind { Bool, Int, Float, Trigger };
ENUM_NAMES(ParameterKind, Bool, Int, Float, Trigger)

/// A value that the game sets and transition conditions test.
struct AnimatorParameter {
    std::string Name;
    ParameterKind Kind = ParameterKind::Bool;
    float Value = 0;

    FIELDS(AnimatorParameter, Name, Kind, Value)
};

enum class Comparison { True, False, Greater, Less, Equal, NotEqual };
ENUM_NAMES(Comparison, True, False, Greater, Less, Equal, NotEqual)

struct AnimatorCondition {
    std::string Parameter;
    Comparison Is = Comparison::True;
    float Value = 0;

    FIELDS(AnimatorCondition, Parameter, Is, Value)
};

struct AnimatorTransition {
    std::string From;  ///< none: from any state
    std::string To;
    bool AtEnd = false;  ///< not before the clip has ended
    float Fade = 0;      ///< seconds
    std::vector<AnimatorCondition> If;

    FIELDS(AnimatorTransition, From, To, AtEnd, Fade, If)
};

struct AnimatorState {
    std::string Name;  ///< none: that of its clip
    Asset<AnimationClip> Clip;
    float Speed = 1;
    std::string Group;
    DataValue Behaviours;  ///< { "TypeName": { its fields } }

    const std::string& NameOrClip() const { return Name.empty() && Clip ? Clip->Name() : Name; }

    FIELDS(AnimatorState, Name, Clip, Speed, Group, Behaviours)
};

struct AnimatorLayer {
    std::string Start;  ///< none: nothing plays at first
    std::vector<AnimatorState> States;
    std::vector<AnimatorTransition> Transitions;

    int Find(std::string_view state) const;  ///< -1 for an unknown one

    FIELDS(AnimatorLayer, Start, States, Transitions)
};

/// An animator's state machine, with its states and transitions: a file in animators/.
class StateTable final : public AssetObject {
public:
    std::vector<AnimatorParameter> Parameters;
    std::vector<AnimatorLayer> Layers;

    FIELDS(StateTable, Parameters, Layers)
};

}  // namespace engine

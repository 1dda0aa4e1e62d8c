#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/TransformTweens.h"
#include "engine/tween/Tween.h"

#include <algorithm>
#include <vector>

namespace events {

// The kit for controls that show exactly one of several looks.
//
// - An *element* owns one *state* object for each value of an enumeration; the one it shows is the *active* state.
// - A *config* is a plain record with the element's data. Every state receives it, hidden ones too.
// - A *transition* is the old state's hide animation followed by the new state's show animation. The kit only builds
//   it: the caller chains, tags and stops it, and chooses its clock.

/// A state without data. `TConfig` adds `Initialize`.
template <class TStateType, class TConfig = void>
class DynamicElementStateBase;

template <class TStateType>
class DynamicElementStateBase<TStateType, void> : public engine::Component {
public:
    TStateType StateType() const { return _stateType; }

    /// Overrides call this first.
    virtual void SetActive(bool active) { Owner().SetActive(active); }
    /// Ends by switching the state off. An empty handle stands for no animation.
    virtual engine::Sequence TryHide() = 0;
    /// Begins by switching the state on. An empty handle stands for no animation.
    virtual engine::Sequence TryShow() = 0;

protected:
    /// Scales from 1.2 down to 1.
    engine::Sequence SimpleShowTween() {
        return engine::Sequence::New()
            .Call(this,
                  [this] {
                      SetActive(true);
                      GetTransform().SetLocalScale(engine::Vector3::One * 1.2f);
                  })
            .Append(engine::Tweens::Scale(GetTransform(), 1, 0.3f).SetEase(engine::Ease::InSine));
    }
    /// Scales up to 1.2 and vanishes.
    engine::Sequence SimpleHideTween() {
        return ThenSwitchOff(engine::Tweens::Scale(GetTransform(), 1.2f, 0.3f).SetEase(engine::Ease::OutSine));
    }
    engine::Sequence ThenSwitchOff(const engine::TweenHandle& animation) {
        return engine::Sequence::New().Append(animation).Call(this, [this] { SetActive(false); });
    }

private:
    TStateType _stateType{};

    FIELDS(DynamicElementStateBase, _stateType)
};

template <class TStateType, class TConfig>
class DynamicElementStateBase : public DynamicElementStateBase<TStateType> {
public:
    virtual void Initialize(const TConfig& config) = 0;
};

/// The non-template base of all dynamic elements.
class DynamicElementBase : public engine::Component {
protected:
    void OnDestroy() override { engine::Tweens::Kill(this); }
};

template <class TStateType, class TState>
class DynamicElement : public DynamicElementBase {
public:
    const std::vector<engine::Ref<TState>>& States() const { return _states; }
    /// Null until a state has been set. During a transition it is the new state already.
    TState* ActiveState() const { return _activeState.Get(); }

    /// Without animation. A type that no state has leaves the active state as it is.
    void SetState(TStateType stateType) {
        if (IsIn(stateType)) return;
        for (const auto& state : _states) {
            state->SetActive(false);
            if (state->StateType() == stateType) _activeState = state;
        }
        if (_activeState) _activeState->SetActive(true);
    }

    /// The transition; an empty handle when the element is in that state already, or has no such state.
    engine::Sequence TrySetStateAnimated(TStateType stateType) {
        const auto next =
            std::ranges::find_if(_states, [=](const auto& state) { return state->StateType() == stateType; });
        if (IsIn(stateType) || next == _states.end()) return {};
        engine::Sequence transition = engine::Sequence::New();
        if (const engine::Sequence hide = _activeState ? _activeState->TryHide() : engine::Sequence())
            transition.Append(hide);
        _activeState = *next;
        if (const engine::Sequence show = _activeState->TryShow()) transition.Append(show);
        return transition;
    }

private:
    bool IsIn(TStateType stateType) const { return _activeState && _activeState->StateType() == stateType; }

    std::vector<engine::Ref<TState>> _states;
    engine::Ref<TState> _activeState;

    FIELDS(DynamicElement, _states)
};

template <class TStateType>
using NonConfigurableDynamicElement = DynamicElement<TStateType, DynamicElementStateBase<TStateType>>;

template <class TStateType, class TConfig>
class ConfigurableDynamicElement : public DynamicElement<TStateType, DynamicElementStateBase<TStateType, TConfig>> {
public:
    /// Call it before changing the state.
    void ApplyConfig(const TConfig& config) {
        for (const auto& state : this->States()) state->Initialize(config);
    }
};

}  // namespace events

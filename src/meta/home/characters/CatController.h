#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "meta/city/characters/INavMeshCharacter.h"

#include <functional>

namespace home {

/// The cat: walks on the navigation mesh, and otherwise plays one random idle clip after another.
class CatController final : public engine::Component, public city::INavMeshCharacter {
public:
    enum class State { None, Idle, Walk };

    static constexpr float TransitionTime = 0.5f;  ///< seconds of the cross-fade between clips

    State ActiveState() const { return _activeState; }
    /// For `Walk` the callback comes after `duration` seconds, or near the clip's end when that is not positive; a
    /// change of state drops it. For the state that is active already it comes at once.
    void SetState(State state, float duration = -1, std::function<void()> callback = {});

    engine::SceneObject& CharacterObject() const override { return Owner(); }
    float AgentSpeed() const override { return _agentSpeed; }
    float AgentRadius() const override { return _agentRadius; }
    float AgentHeight() const override { return _agentHeight; }
    void Walk() override { SetState(State::Walk); }
    void Stay() override { SetState(State::Idle); }

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void PlayIdleLoop();

    engine::Ref<engine::SceneObject> _animator;  ///< the model, with its `ClipPlayer` and `CatAnimations`
    float _agentSpeed = 2.2f;
    float _agentRadius = 0.8f;
    float _agentHeight = 6;

    State _activeState = State::None;

    FIELDS(CatController, _animator, _agentSpeed, _agentRadius, _agentHeight)
};

}  // namespace home

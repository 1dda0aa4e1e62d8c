#pragma once

#include "engine/animation/StateTable.h"
#include "engine/scene/Component.h"

namespace engine {
class ParticleSystem;
}

namespace game {

/// When in the life of an animator's state something is to happen.
enum class StateEventMode { OnEnter, OnExit, AfterDelay };
ENUM_NAMES(StateEventMode, OnEnter, OnExit, AfterDelay)

/// Base of what happens once each time that an animator is in a state.
class AnimationStateEventSender : public engine::StateBehaviour {
public:
    void OnEnter(engine::Animator& animator, float length) override;
    void OnUpdate(engine::Animator& animator, float length) override;
    void OnExit(engine::Animator& animator, float length) override;
    void OnGroupEnter(engine::Animator&) override { _isInGroup = true; }
    void OnGroupExit(engine::Animator& animator) override;
    /// Now, instead of at its time.
    void ForceSend();

protected:
    virtual void Send() = 0;

private:
    StateEventMode _mode = StateEventMode::OnEnter;
    float _delay = 0;  ///< seconds from the state's beginning; below 0, from its end
    float _time = 0;
    /// Still to be sent. It stays so when the state is left too early: what remains of the delay runs on next time.
    bool _isDue = false;
    bool _isInGroup = false;  ///< then its exit is that of the whole group

    FIELDS(AnimationStateEventSender, _mode, _delay)
};

/// Lets an animation clip play particles.
class AnimationVfxInvoker final : public engine::Component {
public:
    void VFX();

private:
    engine::Ref<engine::ParticleSystem> _vfx;

    FIELDS(AnimationVfxInvoker, _vfx)
};

}  // namespace game

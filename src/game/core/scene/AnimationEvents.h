#pragma once

#include "engine/animation/StateTable.h"
#include "engine/scene/Component.h"

namespace engine {
class ParticleSystem;
}

namespace game {

/// When an animator state's event is sent.
enum class StateEventMode { OnEnter, OnExit, AfterDelay };
ENUM_NAMES(StateEventMode, OnEnter, OnExit, AfterDelay)

/// Base of behaviours that send an event once for each visit to an animator state.
class AnimationStateEventSender : public engine::StateBehaviour {  ///< unused
public:
    void OnEnter(engine::Animator& animator, float length) override;
    void OnUpdate(engine::Animator& animator, float length) override;
    void OnExit(engine::Animator& animator, float length) override;
    void OnGroupEnter(engine::Animator&) override { _isInGroup = true; }
    void OnGroupExit(engine::Animator& animator) override;
    /// Sends the event now instead of at its configured time.
    void ForceSend();

protected:
    virtual void Send() = 0;

private:
    StateEventMode _mode = StateEventMode::OnEnter;
    float _delay = 0;  ///< seconds from the state's beginning; below 0, from its end
    float _time = 0;
    /// The event is still to be sent. If the state is left too early, the rest of the delay runs on the next visit.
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

#pragma once

#include "engine/scene/Component.h"

namespace game {

/// Base of components that may wake in the first scene, before there is a save. Their hooks are held back until the
/// services are ready, and are then replayed in order.
class DeferredComponent : public engine::Component {
public:
    /// Replays the held-back hooks; later ones run at their normal time.
    static void InvokeDeferredEvents();

protected:
    virtual void DeferredAwake() {}
    virtual void DeferredOnEnable() {}
    virtual void DeferredStart() {}
    virtual void DeferredOnDisable() {}
    virtual void DeferredOnDestroy() {}

    void Awake() final;
    void OnEnable() final { Reach(HookState::Enabled, &DeferredComponent::DeferredOnEnable); }
    void Start() final { Reach(HookState::Begun, &DeferredComponent::DeferredStart); }
    void OnDisable() final { Reach(HookState::Disabled, &DeferredComponent::DeferredOnDisable); }
    void OnDestroy() final { Reach(HookState::Destroyed, &DeferredComponent::DeferredOnDestroy); }

private:
    enum class HookState { None = 0, Created = 1, Enabled = 2, Begun = 3, Disabled = 4, Destroyed = 5 };
    void Reach(HookState state, void (DeferredComponent::*hook)());
    void Replay();

    HookState _state = HookState::None;
};

}  // namespace game

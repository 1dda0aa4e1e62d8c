/*
 * Holds back component hooks until the services are ready. Before the release, each component only
 * records the last state it reached and waits in a shared list; InvokeDeferredEvents then replays
 * what each one missed, and from there on Reach calls hooks directly.
 */
#include "game/core/start/DeferredComponent.h"

#include "engine/core/StaticState.h"

#include <utility>
#include <vector>

namespace game {

struct Deferral {
    bool IsOver = false;
    std::vector<engine::Ref<DeferredComponent>> Waiting;
};
static engine::StaticState<Deferral> deferral;

void DeferredComponent::Awake() {
    if (!deferral->IsOver) deferral->Waiting.push_back(this);
    Reach(HookState::Created, &DeferredComponent::DeferredAwake);
}

// The state is stored before the hook runs, so Replay can tell whether a hook changed its own
// component.
void DeferredComponent::Reach(HookState state, void (DeferredComponent::*hook)()) {
    _state = state;
    if (deferral->IsOver) (this->*hook)();
}

void DeferredComponent::InvokeDeferredEvents() {
    // Set before the loop, so that changes made by a replayed hook are delivered at once and
    // components woken by it don't join the list.
    deferral->IsOver = true;
    for (const auto& component : std::exchange(deferral->Waiting, {}))
        if (component) component->Replay();
}

// Replays up to the recorded state: Begun gives awake, enable and start, Enabled gives the first
// two, and Created or Disabled gives DeferredAwake alone. A component already destroyed gets
// nothing.
void DeferredComponent::Replay() {
    const HookState reached = _state;
    if (reached == HookState::None || reached == HookState::Destroyed) return;
    DeferredAwake();
    // If the hook enabled or disabled its component, the later hooks are delivered by that change.
    if (_state != reached || (reached != HookState::Enabled && reached != HookState::Begun)) return;
    DeferredOnEnable();
    // Checked again because DeferredOnEnable may have disabled or destroyed the component.
    if (_state == HookState::Begun) DeferredStart();
}

}  // namespace game

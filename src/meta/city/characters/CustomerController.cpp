/*
 * Runs the animation state of a character. SetState picks a clip for the state, hands it to the
 * ClipPlayer and, if asked, schedules a callback as a tween sequence. Idle states keep going
 * because the end of each clip calls PlayIdleLoop again. SetState and RunCustomHomeAnimation first
 * kill the tweens filed under the character, which is how a change drops a callback still waiting.
 */
#include "meta/city/characters/CustomerController.h"

#include "engine/core/StaticState.h"
#include "engine/scene/Transform.h"
#include "engine/tween/Sequence.h"

#include <algorithm>
#include <map>

namespace city {

/// Shared by all characters, so that two who stand together don't play the same clip.
static engine::StaticState<std::map<CustomerState, int>> lastUsedAnimationIndex;

// Carry_Idle is not in this set, so it goes through PlayOnce like the one-shot states.
static bool IsIdle(CustomerState state) {
    using enum CustomerState;
    return state == Idle || state == DatingIdleSpa || state == DatingIdleStand || state == DatingIdleSit;
}

void CustomerController::OnEnable() {
    // Without this reset, a character disabled while idle would count as idle already, and
    // SetState would return without starting a clip.
    _activeState = State::None;
    SetState(State::Idle);
}

void CustomerController::OnDisable() { engine::Tweens::Kill(this); }

ModelAnimations& CustomerController::ModelAnimations() const { return *_animator->Get<city::ModelAnimations>(); }

void CustomerController::SetState(State state, float duration, Callback callback) {
    if (state == _activeState) {
        if (callback) callback();
        return;
    }
    engine::Tweens::Kill(this);
    // Set before a clip starts, because PlayIdleLoop and PlayOnce both read it.
    _activeState = state;
    // Neither state has a clip to draw here; RunCustomHomeAnimation chooses the clip for the
    // second one itself.
    if (state == State::None || state == State::Home_CustomAnimations) return;

    if (IsIdle(state)) {
        PlayIdleLoop();
    } else {
        const float length = PlayOnce(GetNextAnimationForState(state));
        if (duration <= 0) duration = length;
    }
    CallAfter(duration, std::move(callback));
}

float CustomerController::RunCustomHomeAnimation(Home_CustomAnimations type, Callback callback) {
    engine::Tweens::Kill(this);
    _activeState = State::Home_CustomAnimations;
    const float interval = PlayOnce(ModelAnimations().GetHomeAnimation(type));
    CallAfter(interval, std::move(callback));
    return interval;
}

void CustomerController::PlayIdleLoop() {
    // Breaks the chain when the state is no longer idle by the time a clip's end calls back.
    if (!IsIdle(_activeState)) return;
    _animator->Play(GetNextAnimationForState(_activeState), TransitionTime)
        .OnEnd(this, &CustomerController::PlayIdleLoop);
}

float CustomerController::PlayOnce(const city::ModelAnimations::Clip& clip) {
    if (!clip) return 0;
    const bool isWalking = _activeState == State::Walk || _activeState == State::Carry_Walk;
    // The walk speed must be known by now, so whoever starts a walk sets WalkSpeed before calling
    // Walk.
    _animator->Play(clip, TransitionTime).Speed = isWalking ? WalkClipSpeed(_animator->GetTransform().Scale().z) : 1;
    // A clip of 1.5 seconds gives 1.25, which leaves 0.25 for the cross-fade. A clip shorter than
    // the fade gives a negative number, which CallAfter raises to 0.
    return clip->Length() - TransitionTime;
}

void CustomerController::CallAfter(float seconds, Callback callback) {
    if (callback) engine::Sequence::New().Wait(std::max(seconds, 0.0f)).Call(this, std::move(callback)).SetId(this);
}

ModelAnimations::Clip CustomerController::GetNextAnimationForState(State state) {
    using List = city::ModelAnimations::List;
    city::ModelAnimations& clips = ModelAnimations();
    const auto draw = [&](List list) {
        // Starts at -1, which matches no index, so the first draw for a state excludes nothing on
        // this account.
        int& lastIndex = lastUsedAnimationIndex->try_emplace(state, -1).first->second;
        const auto choice = clips.GetRandomAnimation(list, true, lastIndex);
        lastIndex = choice.Index;
        return choice.Clip;
    };
    switch (state) {
        case State::Idle: return draw(List::Idle);
        case State::Walk: return draw(List::Walk);
        case State::Order: return draw(List::Order);
        case State::Reaction: return draw(List::Reaction);
        case State::DatingIdleSpa: return draw(List::DatingSpa);
        case State::DatingIdleStand: return draw(List::DatingStand);
        case State::DatingIdleSit: return draw(List::DatingSit);
        case State::Carry_Walk: return clips.CarryWalk();
        case State::Carry_Place: return clips.CarryPlace();
        case State::Carry_Idle: return clips.CarryIdle();
        case State::Hugging: return clips.Hugging();
        default: return {};
    }
}

void CustomerController::ApplyOutfit(Outfit outfit) {
    const auto settings = std::ranges::find(_outfitSettings, outfit, &OutfitSettings::outfit);
    if (settings == _outfitSettings.end()) return;
    // Hiding comes first: in the reverse order the outfit's own parts would be switched off again.
    for (engine::Transform* child : _animator->GetTransform().Children()) child->Owner().SetActive(false);
    for (const auto& part : settings->_visibleParts)
        if (part) part->SetActive(true);
}

engine::Vector3 CustomerController::GetCenter() const {
    // Half the height above the root: 3 units for the default height of 6. This takes the root to
    // be at the character's feet.
    return GetTransform().Position() + engine::Vector3::Up * (_agentHeight / 2);
}

}  // namespace city

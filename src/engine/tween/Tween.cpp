/*
 * Connects the handles that callers hold with the shared states that do the work. A handle passes
 * its calls on to the state and ignores them when it is empty; options are also ignored once the
 * state has ended. The functions that create a tween make a state, add it to AllTweens and return
 * a handle, so it plays without a further call, and options chained at once apply before its first
 * step. Step then advances the whole list.
 */
#include "engine/tween/Tween.h"

#include "engine/tween/Sequence.h"
#include "engine/tween/TweenState.h"

namespace engine {

// Handles.

bool TweenHandle::IsPlaying() const { return _state && !_state->HasEnded() && _state->IsPlaying(); }
// An empty handle counts as ended, so this one check also protects the Put methods from a null
// state.
bool TweenHandle::HasEnded() const { return !_state || _state->HasEnded(); }
void TweenHandle::Pause() {
    if (_state) _state->Pause();
}
void TweenHandle::Resume() {
    if (_state) _state->Resume();
}
// Doesn't ask HasEnded, since a kept tween may start again after its end. The state decides.
void TweenHandle::Restart() {
    if (_state) _state->Restart();
}
void TweenHandle::Kill() {
    if (_state) _state->End();
}
void TweenHandle::Finish() {
    if (_state) _state->Finish();
}

void TweenHandle::PutDelay(float seconds) {
    if (!HasEnded()) _state->Delay = ToTweenTime(seconds);
}
void TweenHandle::PutEase(Ease ease) {
    if (!HasEnded()) _state->Ease = ease;
}
void TweenHandle::PutUnscaled() {
    if (!HasEnded()) _state->IsUnscaled = true;
}
void TweenHandle::PutId(TweenId id) {
    if (!HasEnded()) _state->Id = std::move(id);
}
void TweenHandle::PutTarget(TweenId target) {
    if (!HasEnded()) _state->Target = std::move(target);
}
void TweenHandle::PutLink(const Object* object) {
    if (!HasEnded()) _state->Link = object;
}
void TweenHandle::PutKeep() {
    if (!HasEnded()) _state->IsKept = true;
}
void TweenHandle::PutLoops(int count, Looping looping) {
    if (HasEnded()) return;
    // MoveTo compares Loops with a cycle count that is already 1 after the first cycle, so 0 would
    // never match and the tween would never complete.
    _state->Loops = count == 0 ? 1 : count;
    _state->Looping = looping;
}
void TweenHandle::PutCall(TweenMoment moment, Callback call) {
    if (!HasEnded()) _state->AddCall(moment, std::move(call));
}

// Timers and sequences are not ValueTweens, so for them the cast gives null and nothing happens.
Tween& Tween::From(const TweenValue& start) {
    if (auto value = dynamic_cast<ValueTween*>(_state.get()); value && !HasEnded()) value->BeginWith(start);
    return *this;
}

void Tween::Retarget(const TweenValue& end, float seconds) {
    if (auto value = dynamic_cast<ValueTween*>(_state.get())) value->Retarget(end, ToTweenTime(seconds));
}

// Sequences.

Sequence Sequence::New() {
    auto state = std::make_shared<SequenceState>();
    AllTweens().Add(state);
    return Sequence(std::move(state));
}

// Null for an empty or ended handle, which turns the building methods below into no-ops. The cast
// is unchecked and relies on the kind of state that New puts in.
SequenceState* Sequence::Steps() const { return HasEnded() ? nullptr : static_cast<SequenceState*>(_state.get()); }

Sequence& Sequence::Append(const TweenHandle& step) {
    if (auto steps = Steps()) steps->Append(step._state);
    return *this;
}
Sequence& Sequence::Join(const TweenHandle& step) {
    if (auto steps = Steps()) steps->Join(step._state);
    return *this;
}
Sequence& Sequence::Insert(float time, const TweenHandle& step) {
    if (auto steps = Steps()) steps->Insert(ToTweenTime(time), step._state);
    return *this;
}
Sequence& Sequence::Wait(float seconds) {
    if (auto steps = Steps()) steps->Wait(ToTweenTime(seconds));
    return *this;
}

// Tweens outside sequences.

namespace Tweens {

Tween New(const Object* target, Getter get, Setter set, const TweenValue& end, float seconds, Mix mix) {
    auto state = std::make_shared<ValueTween>(std::move(get), std::move(set), end, ToTweenTime(seconds), mix);
    state->Subject = target;
    AllTweens().Add(state);
    return Tween(std::move(state));
}

Tween Wait(float seconds) {
    auto state = std::make_shared<TweenState>(ToTweenTime(seconds));
    AllTweens().Add(state);
    return Tween(std::move(state));
}

// With zero seconds or less the call runs before this returns, and the empty handle that comes
// back counts as ended.
Tween CallAfter(float seconds, const Callback& call) {
    if (seconds > 0) return Wait(seconds).LinkTo(call.Owner()).OnComplete(call);
    call("delayed call");
    return {};
}

void Kill(const TweenId& id) { AllTweens().ForEach(id, &TweenState::End); }
void Pause(const TweenId& id) { AllTweens().ForEach(id, &TweenState::Pause); }
void Resume(const TweenId& id) { AllTweens().ForEach(id, &TweenState::Resume); }

void Step(float delta, float unscaledDelta) { AllTweens().Step(delta, unscaledDelta); }

}  // namespace Tweens

}  // namespace engine

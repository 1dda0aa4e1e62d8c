/*
 * Runs tweens on a timeline of whole microseconds. TweenList::Step turns the frame's seconds into
 * ticks and advances each playing state; AdvanceTo cuts that span at the moments where something
 * must happen, and MoveTo shows the value there, runs callbacks and counts cycles. Value tweens
 * write through their setter, while a sequence moves its steps in the same way on its own
 * timeline. Callbacks may pause, restart or end the tween that runs them, so the code checks the
 * Run after calling them. Ended states leave the list only after the loop over it.
 */
#include "engine/tween/TweenState.h"

#include "engine/core/StaticState.h"
#include "engine/maths/Numbers.h"

#include <algorithm>

namespace engine {

// Rounds, so that 0.3f becomes 300000 in spite of its float error. Negative times become 0.
TweenTime ToTweenTime(float seconds) {
    return Clamp(ToInt<TweenTime>(Round(static_cast<double>(seconds) * 1e6)), 0, Endless);
}

void TweenState::AddCall(TweenMoment moment, Callback call) {
    // Held by pointer, so a callback that adds another one can make the vector grow without moving
    // the call being run.
    _calls.push_back(std::make_unique<Call>(Call{moment, std::move(call)}));
}

// Runs callbacks in the order they were added. False means that one of them stopped the run, and
// the caller must then leave the state alone.
bool TweenState::RunCalls(TweenMoment moment, const Run& run) {
    for (std::size_t i = 0; i < _calls.size(); ++i) {
        if (_calls[i]->When != moment) continue;
        _calls[i]->Code("tween callback");
        if (run.IsStopped()) return false;
    }
    return true;
}

// A time of -1 means that not even moment 0 has been handled. It counts as 0 here, so the first
// frame isn't a tick short.
void TweenState::Advance(TweenTime span) { AdvanceTo(std::max<TweenTime>(_time, 0) + span); }

// The short way for a frame in which only the value changes. It returns the position in the first
// cycle, or -1 with nothing changed when the full Advance is needed. With a delay of 100000, a
// time of 200000 and a span of 16000 it returns 116000.
TweenTime TweenState::PassQuietly(TweenTime span) {
    TweenTime time = std::max<TweenTime>(_time, 0) + span;
    if (!_hasBegun || !_calls.empty() || _cycle > 0 || time < Delay || time >= Delay + Duration) return -1;
    _time = time;
    return time - Delay;
}

// With a duration of 100000, going from 90000 to 120000 stops at 100000 to finish the cycle, then
// shows 20000 of the next one.
void TweenState::AdvanceTo(TweenTime end) {
    Run run(*this);
    while (!_isDone && _time < end) {
        TweenTime next = std::min(end, NextMoment(_time));
        // If a callback pauses the tween, the rest of this moment runs on resume.
        _time = next - 1;
        // Set for stops before the end of the span, where MoveTo leaves out the Update callbacks
        // unless a cycle ends there.
        run.IsInPassing = next < end;
        MoveTo(next, run);
        if (run.IsStopped()) return;
        // An endless loop of zero length runs once per frame.
        _time = Duration == 0 ? end : next;
    }
    if (_isDone) End();
}

void TweenState::Play() {
    _phase = Phase::Playing;
    // A second entry in the list would advance the tween twice per frame.
    if (!_isListed) AllTweens().Add(shared_from_this());
}

void TweenState::Pause() {
    if (_phase != Phase::Playing) return;
    _phase = Phase::Paused;
    ++_runs;
}

void TweenState::Resume() {
    if (_phase == Phase::Paused) _phase = Phase::Playing;
}

// Keeps the start value read earlier and writes it back, and the Start callbacks don't run again
// once they have. BeginAnew instead clears _hasBegun, so the start is read afresh. In both cases
// the delay runs again.
void TweenState::Restart() {
    if (!CanRestart()) return;
    ++_runs;
    Rewind();
    _time = -1;
    Play();
}

void TweenState::BeginAnew() {
    ++_runs;
    _hasBegun = _isDone = false;
    _cycle = 0;
    _time = -1;
    Play();
}

// A step in a sequence can't be ended on its own. For the others, the list drops the state after
// its next pass.
void TweenState::End() {
    if (_phase == Phase::InSequence) return;
    _phase = Phase::Ended;
    ++_runs;
}

void TweenState::Finish() {
    if (_phase == Phase::InSequence || HasEnded() || _isDone) return;
    _phase = Phase::Playing;
    ++_runs;
    // Must come before Length, which is Endless while Loops is negative.
    EndLoops();
    AdvanceTo(Length());
}

void TweenState::EndLoops() {
    // Makes the current cycle the last: with two cycles finished, Loops becomes 3.
    if (Loops < 0) Loops = _cycle + 1;
}

// BeginAnew sets the phase to Playing, so InSequence must be set after it. The list then drops the
// state, and only the sequence moves it.
void TweenState::PutIntoSequence() {
    BeginAnew();
    _phase = Phase::InSequence;
}

TweenTime TweenState::Length() const {
    // Compared as doubles, since the product of whole numbers could overflow.
    if (Loops < 0 || static_cast<double>(Duration) * Loops >= static_cast<double>(Endless)) return Endless;
    return std::min(Delay + Duration * Loops, Endless);
}

// The next time after the given one at which MoveTo has to be called, or Endless if there is none.
TweenTime TweenState::NextMoment(TweenTime after) const {
    if (after < Delay) return Delay;
    if (_isDone || Duration == 0) return Endless;
    TweenTime begin = Delay + _cycle * Duration;
    TweenTime next = begin + (IsWayBack() ? Duration : NextMomentWithin(after - begin));
    // A step whose object is destroyed must not hold up the others.
    return next > after ? next : Endless;
}

void TweenState::MoveTo(TweenTime time, const Run& run) {
    if (_isDone || time < Delay || IsOrphaned()) return;
    if (!_hasBegun) {
        _hasBegun = true;
        // Read only once the delay is over, so changes made to the value during the delay count.
        ReadStart();
        if (!RunCalls(TweenMoment::Start, run)) return;
    }
    // The end of a cycle is also the start of the next, so one call can show both.
    do {
        TweenTime position = std::min(time - Delay - _cycle * Duration, Duration);
        // On the way back the position is mirrored: 30000 of 100000 is shown as 70000.
        Show(IsWayBack() ? Duration - position : position, run);
        if (run.IsStopped()) return;
        if (position < Duration && run.IsInPassing) return;
        if (!RunCalls(TweenMoment::Update, run) || position < Duration) return;
        if (++_cycle == Loops) {
            // Set before the callbacks, so a Finish called from one of them returns at once.
            _isDone = true;
            RunCalls(TweenMoment::Complete, run);
            return;
        }
        if (Looping == Looping::Restart) ShowStart();
    } while (Duration > 0 || Loops > 0);
}

// Takes a step of a sequence from a later to an earlier time, both counted from the step's start.
// Steps that never began have nothing to undo.
void TweenState::MoveBack(TweenTime from, TweenTime to, const Run& run) {
    if (!_hasBegun || IsOrphaned()) return;
    if (Duration == 0) {
        if (to > Delay) return;
        _isDone = to == Delay;
        _cycle = 0;
        if (from <= Delay) return;
        ShowStart();
        // Without a duration there is just one moment, so its callbacks also run when it is passed
        // backwards.
        RunCalls(TweenMoment::Complete, run);
    } else if (from > Delay && to < Length()) {
        TweenTime played = std::max<TweenTime>(to - Delay, 0);
        _isDone = false;
        // 250000 played at a duration of 100000 gives cycle 2 at position 50000. The cycle must be
        // set before IsWayBack is asked.
        _cycle = static_cast<int>(played / Duration);
        TweenTime position = played % Duration;
        Show(IsWayBack() ? Duration - position : position, run);
        if (!run.IsStopped()) RunCalls(TweenMoment::Update, run);
    }
}

void TweenState::Rewind() {
    _isDone = false;
    _cycle = 0;
    if (_hasBegun && !IsOrphaned()) ShowStart();
}

void TweenState::Forget() {
    _phase = Phase::Ended;
    IsKept = false;
    _calls.clear();
}

// Value tweens.

ValueTween::ValueTween(Tweens::Getter get, Tweens::Setter set, const TweenValue& end, TweenTime duration,
                       Tweens::Mix mix)
    : TweenState(duration), _get(std::move(get)), _set(std::move(set)), _mix(mix), _end(end) {}

void ValueTween::Advance(TweenTime span) {
    TweenTime position = PassQuietly(span);
    if (position >= 0)
        ShowPart(position);
    else
        TweenState::Advance(span);
}

void ValueTween::BeginWith(const TweenValue& start) {
    _start = start;
    // Keeps ReadStart from replacing this value when the delay is over.
    _hasOwnStart = true;
    Write(start);
}

void ValueTween::Retarget(const TweenValue& end, TweenTime duration) {
    if (!CanRestart()) return;
    _end = end;
    _hasOwnStart = false;
    Duration = duration;
    BeginAnew();
}

void ValueTween::Forget() {
    TweenState::Forget();
    _get = nullptr;
    _set = nullptr;
}

void ValueTween::ReadStart() {
    // After a failure the tween writes nothing more, but its time and callbacks go on.
    if (!_hasOwnStart && !_hasFailed) _hasFailed = !Guarded("tween getter", [this] { _start = _get(); });
}

void ValueTween::Show(TweenTime position, const Run&) {
    // Writes the exact end without easing, and keeps a zero duration out of the division in
    // ShowPart.
    if (position == Duration)
        Write(_end);
    else
        ShowPart(position);
}

void ValueTween::ShowPart(TweenTime position) {
    double part = static_cast<double>(position) / static_cast<double>(Duration);
    double t = Eased(Ease, static_cast<float>(part));
    Write(_mix ? _mix(_start, _end, t) : LerpUnclamped(_start, _end, t));
}

void ValueTween::ShowStart() { Write(_start); }

void ValueTween::Write(const TweenValue& value) {
    if (!_hasFailed) _hasFailed = !Guarded("tween setter", [&] { _set(value); });
}

// Steps.

void SequenceState::Append(const std::shared_ptr<TweenState>& step) {
    _lastStart = Duration;
    Insert(Duration, step);
}

void SequenceState::Insert(TweenTime start, const std::shared_ptr<TweenState>& step) {
    // A step belongs to one sequence at most, and adding it twice has no effect.
    if (!step || step->HasEnded() || step->GetPhase() == Phase::InSequence || step.get() == this) return;
    step->PutIntoSequence();
    Duration = std::min(std::max(Duration, start + step->Length()), Endless);
    // Keeps the steps sorted by start, and equal starts in the order of insertion. NextStepMoment
    // and Show rely on this to stop early.
    auto place = std::ranges::upper_bound(_steps, start, {}, &Step::Start);
    _steps.insert(place, {start, step});
}

void SequenceState::Wait(TweenTime span) {
    _lastStart = Duration;
    Duration = std::min(Duration + span, Endless);
}

TweenTime SequenceState::NextStepMoment(TweenTime position) const {
    TweenTime next = Duration;
    for (const Step& step : _steps) {
        if (step.Start > position) return std::min(next, step.Start);
        next = std::min(next, step.Start + step.What->NextMoment(position - step.Start));
    }
    return next;
}

// Depends on the order of the Ease values: whatever lies between Linear and Flash is taken to bend
// the sequence's time.
static bool RunsEvenly(Ease ease) { return ease <= Ease::Linear || ease >= Ease::Flash; }

TweenTime SequenceState::NextMomentWithin(TweenTime position) const {
    // With a bending ease the steps' moments don't match the outer time, so only the cycle's end
    // is reported and Show finds the moments between.
    return RunsEvenly(Ease) ? NextStepMoment(position) : Duration;
}

void SequenceState::Show(TweenTime position, const Run& run) {
    if (!RunsEvenly(Ease) && position < Duration) {
        auto length = static_cast<double>(Duration);
        auto part = Eased(Ease, static_cast<float>(static_cast<double>(position) / length));
        position = Clamp(ToInt<TweenTime>(part * length), 0, Duration);
    }
    // Going forwards, stops at each moment of a step, so that one step finishes before the next
    // reads its start value.
    while (_position < position) {
        TweenTime next = std::min(position, NextStepMoment(_position));
        _position = next - 1;
        for (std::size_t i = 0; i < _steps.size() && _steps[i].Start <= next; ++i) {
            _steps[i].What->MoveTo(next - _steps[i].Start, run);
            if (run.IsStopped()) return;
        }
        _position = next;
    }
    // After the loop above, from exceeds position only when the sequence goes back. The steps are
    // then undone from last to first.
    TweenTime from = _position;
    _position = position;
    for (std::size_t i = _steps.size(); from > position && i-- > 0 && !run.IsStopped();)
        _steps[i].What->MoveBack(from - _steps[i].Start, position - _steps[i].Start, run);
}

void SequenceState::ShowStart() {
    _position = -1;
    // In reverse, so that of several steps on one value the earliest writes its start last.
    for (auto step = _steps.rbegin(); step != _steps.rend(); ++step) step->What->Rewind();
}

void SequenceState::EndLoops() {
    TweenState::EndLoops();
    for (Step& step : _steps) step.What->EndLoops();
    // An endless Duration came from an endless step or a very long wait. Now that the steps are
    // finite, it is measured again.
    if (Duration < Endless) return;
    Duration = 0;
    for (Step& step : _steps) Duration = std::max(Duration, step.Start + step.What->Length());
}

void SequenceState::Forget() {
    TweenState::Forget();
    // Steps aren't in the list for long, so the sequence has to release them.
    for (Step& step : _steps) step.What->Forget();
}

// The frame.

TweenList& AllTweens() {
    static StaticState list(std::function([] { return std::make_unique<TweenList>(); }));
    return **list;
}

TweenTime TweenList::Ticker::Take(float delta) {
    Seconds += delta;
    TweenTime before = std::exchange(Ticks, ToInt<TweenTime>(Round(Seconds * 1e6)));
    return Ticks - before;
}

TweenList::~TweenList() {
    // Handles can keep states alive beyond the list, so callbacks are released here.
    for (auto& state : _all) state->Forget();
}

void TweenList::Add(std::shared_ptr<TweenState> state) {
    state->_isListed = true;
    _all.push_back(std::move(state));
}

void TweenList::Step(float delta, float unscaledDelta) {
    TweenTime scaled = _scaled.Take(delta), unscaled = _unscaled.Take(unscaledDelta);
    bool hasEnded = false;
    // Tweens created in this loop start in the next frame.
    for (std::size_t i = 0, count = _all.size(); i < count; ++i) {
        // Refers to the state and not to its slot, since callbacks may add tweens and move the
        // vector's contents.
        TweenState& state = *_all[i];
        TweenTime span = state.IsUnscaled ? unscaled : scaled;
        if (state.IsOrphaned()) state.End();
        if (span > 0 && state._phase == Phase::Playing) state.Advance(span);
        hasEnded |= state._phase == Phase::Ended || state._phase == Phase::InSequence;
    }
    if (hasEnded) DropEnded();
}

void TweenList::DropEnded() {
    std::vector<std::shared_ptr<TweenState>> going;
    std::size_t count = 0;
    // Closes the gaps in place and keeps the order of creation, in which Step advances.
    for (auto& state : _all) {
        if (state->_phase == Phase::Ended || state->_phase == Phase::InSequence) {
            state->_isListed = false;
            going.push_back(std::move(state));
        } else {
            std::swap(_all[count++], state);
        }
    }
    _all.resize(count);
    // Last, since destroying the callbacks' captures may end more tweens.
    for (auto& state : going)
        if (state->_phase == Phase::Ended && (!state->IsKept || state->IsOrphaned())) state->Forget();
}

void TweenList::ForEach(const TweenId& id, void (TweenState::*operation)()) {
    // An empty id must not reach tweens that have no id either.
    if (!id) return;
    for (std::size_t i = 0; i < _all.size(); ++i)
        if (_all[i]->_phase != Phase::InSequence && _all[i]->Matches(id)) (*_all[i].*operation)();
}

}  // namespace engine

#pragma once

#include "engine/tween/Tween.h"

#include <algorithm>
#include <limits>
#include <memory>
#include <vector>

namespace engine {

/// Microseconds, whole ones: three frames of 0.1 s end a tween of 0.3 s.
using TweenTime = std::int64_t;
/// Leaves room for sums.
inline constexpr TweenTime Endless = std::numeric_limits<TweenTime>::max() / 16;
/// Negative times count as 0.
TweenTime ToTweenTime(float seconds);

/// The state behind a handle: a timeline of a delay and one or more cycles. By itself it is a timer; derived classes
/// fill the cycle with a value or with steps.
///
/// All times are relative to the tween's own start, since a sequence drives its steps with its own time. MoveTo is
/// called for every moment at which something happens, however long the frame.
class TweenState : public std::enable_shared_from_this<TweenState> {
public:
    enum class Phase { Playing, Paused, InSequence, Ended };

    /// One pass over a timeline. Any callback may stop it, and then nothing else may happen.
    class Run {
    public:
        explicit Run(const TweenState& root) : _root(root), _number(root._runs) {}
        bool IsStopped() const { return _root._runs != _number || _root.IsOrphaned(); }

        /// The frame continues past this moment, so its values will never be drawn.
        bool IsInPassing = false;

    private:
        const TweenState& _root;
        int _number;
    };

    explicit TweenState(TweenTime duration = 0) : Duration(duration) {}
    virtual ~TweenState() = default;

    TweenTime Delay = 0;
    TweenTime Duration;  ///< of one cycle
    int Loops = 1;       ///< negative for endless
    Looping Looping = Looping::Restart;
    Ease Ease = Ease::Default;
    bool IsUnscaled = false;
    bool IsKept = false;
    TweenId Id;
    TweenId Target;             ///< set when it differs from the subject
    Ref<const Object> Subject;  ///< the animated object
    Ref<const Object> Link;

    Phase GetPhase() const { return _phase; }
    bool IsPlaying() const { return _phase == Phase::Playing && !_isDone; }
    bool Matches(const TweenId& id) const { return Id == id || (Target ? Target == id : TweenId(Subject) == id); }
    void AddCall(TweenMoment moment, Callback call);

    /// Whether it is completed or killed.
    bool HasEnded() const { return _phase == Phase::Ended || IsOrphaned(); }

    // For a tween outside any sequence.
    virtual void Advance(TweenTime span);
    void Pause();
    void Resume();
    void Restart();
    void End();
    void Finish();

    // For a step of a sequence.
    void PutIntoSequence();
    /// With the delay and all cycles.
    TweenTime Length() const;
    /// The next moment at which something begins or ends.
    TweenTime NextMoment(TweenTime after) const;
    void MoveTo(TweenTime time, const Run& run);
    void MoveBack(TweenTime from, TweenTime to, const Run& run);
    /// Resets the time and the values to before the start, without callbacks.
    void Rewind();
    /// Makes an endless loop stop at the end of its current cycle.
    virtual void EndLoops();
    /// Releases all callbacks and their captures, which may hold a handle to this tween.
    virtual void Forget();

protected:
    /// Within a cycle.
    virtual TweenTime NextMomentWithin(TweenTime) const { return Duration; }
    virtual void ReadStart() {}
    virtual void Show(TweenTime, const Run&) {}
    virtual void ShowStart() {}

    /// Fast path: advances and returns the position in the cycle if no moment falls into the span; otherwise returns
    /// -1.
    TweenTime PassQuietly(TweenTime span);
    /// Restarts from the very beginning, outside any sequence.
    void BeginAnew();
    bool CanRestart() const {
        return (_phase != Phase::Ended || IsKept) && _phase != Phase::InSequence && !IsOrphaned();
    }

private:
    friend class TweenList;

    struct Call {
        TweenMoment When;
        Callback Code;
    };
    /// Its object was destroyed.
    bool IsOrphaned() const { return Subject.IsGone() || Link.IsGone() || Target.IsGone(); }
    bool IsWayBack() const { return Looping == Looping::BackAndForth && _cycle % 2 == 1; }
    void Play();
    void AdvanceTo(TweenTime end);
    /// False when one of them stopped the run.
    bool RunCalls(TweenMoment moment, const Run& run);

    Phase _phase = Phase::Playing;
    bool _isListed = false;  ///< in the frame loop's list
    bool _hasBegun = false;
    bool _isDone = false;
    int _cycle = 0;
    int _runs = 0;
    TweenTime _time = -1;                       ///< before the beginning, so that 0 is a moment like all others
    std::vector<std::unique_ptr<Call>> _calls;  ///< each may add others while it runs
};

/// Changes one value.
class ValueTween final : public TweenState {
public:
    ValueTween(Tweens::Getter get, Tweens::Setter set, const TweenValue& end, TweenTime duration, Tweens::Mix mix);

    void Advance(TweenTime span) override;
    void BeginWith(const TweenValue& start);
    void Retarget(const TweenValue& end, TweenTime duration);
    void Forget() override;

protected:
    void ReadStart() override;
    void Show(TweenTime position, const Run& run) override;
    void ShowStart() override;

private:
    void ShowPart(TweenTime position);
    void Write(const TweenValue& value);

    Tweens::Getter _get;
    Tweens::Setter _set;
    Tweens::Mix _mix;
    TweenValue _start, _end;
    bool _hasOwnStart = false;
    bool _hasFailed = false;  ///< getter or setter threw, and would again in every frame
};

/// Plays steps, each from its own time on.
class SequenceState final : public TweenState {
public:
    // The sequence takes over a step that was playing by itself. A step that has ended or is already in a sequence is
    // ignored.
    void Append(const std::shared_ptr<TweenState>& step);
    void Join(const std::shared_ptr<TweenState>& step) { Insert(_lastStart, step); }
    void Insert(TweenTime start, const std::shared_ptr<TweenState>& step);
    void Wait(TweenTime span);

    void EndLoops() override;
    void Forget() override;

protected:
    TweenTime NextMomentWithin(TweenTime position) const override;
    void Show(TweenTime position, const Run& run) override;
    void ShowStart() override;

private:
    struct Step {
        TweenTime Start;
        std::shared_ptr<TweenState> What;
    };
    TweenTime NextStepMoment(TweenTime position) const;

    std::vector<Step> _steps;  ///< by their start
    TweenTime _lastStart = 0;  ///< of the step appended last
    TweenTime _position = -1;
};

/// All tweens that aren't part of a sequence, in order of creation.
class TweenList {
public:
    TweenList() = default;
    TweenList(const TweenList&) = delete;
    TweenList& operator=(const TweenList&) = delete;
    ~TweenList();

    void Add(std::shared_ptr<TweenState> state);
    void Step(float delta, float unscaledDelta);
    /// Calls an operation of each with that id or target.
    void ForEach(const TweenId& id, void (TweenState::*operation)());

private:
    using Phase = TweenState::Phase;
    /// Accumulates frame times and hands them out in whole microseconds, so that rounding errors don't add up.
    struct Ticker {
        double Seconds = 0;
        TweenTime Ticks = 0;
        TweenTime Take(float delta);
    };
    void DropEnded();

    std::vector<std::shared_ptr<TweenState>> _all;
    Ticker _scaled, _unscaled;
};
TweenList& AllTweens();

}  // namespace engine

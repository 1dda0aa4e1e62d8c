#pragma once

#include "engine/core/Callback.h"
#include "engine/tween/Ease.h"
#include "engine/tween/TweenId.h"
#include "engine/tween/TweenValue.h"

#include <concepts>
#include <functional>
#include <memory>

namespace engine {

class TweenState;

/// The moments at which a tween runs callbacks.
enum class TweenMoment { Start, Update, Complete };

/// How a looping tween repeats.
enum class Looping {
    Restart,
    BackAndForth  ///< each way takes the full duration
};

/// A handle to a running tween, or an empty one. Copies refer to the same tween. Every call is harmless on an empty
/// handle, on an ended tween, and on one that belongs to a sequence.
class TweenHandle {
public:
    explicit operator bool() const { return _state != nullptr; }
    bool IsPlaying() const;
    /// Also true when it was killed, or when there never was one.
    bool HasEnded() const;

    void Pause();
    void Resume();
    /// Plays again from the start value.
    void Restart();
    /// Stops at the current value, without callbacks.
    void Kill();
    /// Writes the end values and completes, inside the call.
    void Finish();

protected:
    TweenHandle() = default;
    explicit TweenHandle(std::shared_ptr<TweenState> state) : _state(std::move(state)) {}

    void PutDelay(float seconds);
    void PutEase(Ease ease);
    void PutUnscaled();
    void PutId(TweenId id);
    void PutTarget(TweenId target);
    void PutLink(const Object* object);
    void PutLoops(int count, Looping looping);
    void PutKeep();
    void PutCall(TweenMoment moment, Callback call);

    friend class Tween;
    friend class Sequence;
    std::shared_ptr<TweenState> _state;
};

/// The options shared by tweens and sequences. Each returns the handle, for chaining.
template <class Self>
class TweenOptions : public TweenHandle {
public:
    Self& SetDelay(float seconds) { return PutDelay(seconds), Me(); }
    Self& SetEase(Ease ease) { return PutEase(ease), Me(); }
    /// Ignores the time scale, so it also runs while the game is paused.
    Self& SetUnscaled() { return PutUnscaled(), Me(); }
    /// Tweens::Kill, Pause and Resume find it by its id and by its target, which is the animated object unless set.
    Self& SetId(TweenId id) { return PutId(std::move(id)), Me(); }
    Self& SetTarget(TweenId target) { return PutTarget(std::move(target)), Me(); }
    /// Kills the tween, without callbacks, when the object is destroyed.
    Self& LinkTo(const Object* object) { return PutLink(object), Me(); }
    /// -1 for endless.
    Self& SetLoops(int count, Looping looping = Looping::Restart) { return PutLoops(count, looping), Me(); }
    /// Can be started again after its end, with Restart or Retarget.
    Self& Keep() { return PutKeep(), Me(); }

    /// Each takes a method, `OnComplete(this, &Box::Hide)`, an owner and a function, or a function without an owner,
    /// which always runs.
    template <class... Call>
    Self& OnStart(Call&&... call) {
        return Put(TweenMoment::Start, std::forward<Call>(call)...);
    }
    template <class... Call>
    Self& OnUpdate(Call&&... call) {
        return Put(TweenMoment::Update, std::forward<Call>(call)...);
    }
    template <class... Call>
    Self& OnComplete(Call&&... call) {
        return Put(TweenMoment::Complete, std::forward<Call>(call)...);
    }

private:
    friend Self;
    TweenOptions() = default;
    explicit TweenOptions(std::shared_ptr<TweenState> state) : TweenHandle(std::move(state)) {}

    Self& Me() { return static_cast<Self&>(*this); }
    template <class... Call>
        requires std::constructible_from<Callback, Call...>
    Self& Put(TweenMoment moment, Call&&... call) {
        return PutCall(moment, Callback(std::forward<Call>(call)...)), Me();
    }
};

/// Animates one value. The start value is read when the delay is over.
///
///     Tweens::Scale(transform, 1.2f, 0.3f).SetEase(Ease::OutBack).OnComplete(this, &Box::Hide);
class Tween : public TweenOptions<Tween> {
public:
    Tween() = default;
    Tween(const TweenHandle& other) : TweenOptions(other._state) {}
    explicit Tween(std::shared_ptr<TweenState> state) : TweenOptions(std::move(state)) {}

    /// Begins with this value, which is written at once.
    Tween& From(const TweenValue& start);
    /// Starts a kept tween again, from the present value to another end. Pause it while the value is set by other
    /// means.
    void Retarget(const TweenValue& end, float seconds);
};

/// Creates and controls tweens. Those for transforms are in TransformTweens.h, those for looks in LookTweens.h.
namespace Tweens {

using Getter = std::function<TweenValue()>;
using Setter = std::function<void(const TweenValue&)>;
/// Interpolates at t, which an ease may put outside 0 to 1. Null means linear.
using Mix = TweenValue (*)(const TweenValue& from, const TweenValue& to, double t);

/// The general form; `target` is what getter and setter touch.
Tween New(const Object* target, Getter get, Setter set, const TweenValue& end, float seconds, Mix mix = nullptr);

/// A property of an object: `To<&Lamp::Glow, &Lamp::SetGlow>(lamp, 1, 0.3f)`.
template <auto Get, auto Set, class T>
Tween To(T& target, const std::decay_t<std::invoke_result_t<decltype(Get), T&>>& end, float seconds,
         Mix mix = nullptr) {
    using Value = std::decay_t<std::invoke_result_t<decltype(Get), T&>>;
    return New(
        &target, [target = &target] { return TweenValue(std::invoke(Get, *target)); },
        [target = &target](const TweenValue& value) { std::invoke(Set, *target, static_cast<Value>(value)); }, end,
        seconds, mix);
}

/// Any number, vector or colour through two functions. It ends with its owner, but the owner isn't its target.
///
///     Tweens::To(this, [this] { return _width; }, [this](float width) { Draw(width); }, 2, 0.3f);
template <std::invocable Get, class Set>
Tween To(const Object* owner, Get get, Set set, const std::decay_t<std::invoke_result_t<Get>>& end, float seconds) {
    using Value = std::decay_t<std::invoke_result_t<Get>>;
    return New(
               nullptr, [get = std::move(get)] { return TweenValue(get()); },
               [set = std::move(set)](const TweenValue& value) { set(static_cast<Value>(value)); }, end, seconds)
        .LinkTo(owner);
}

/// A timer without a value, for its callbacks.
Tween Wait(float seconds);
Tween CallAfter(float seconds, const Callback& call);

/// Kills every tween and sequence with this id or target.
void Kill(const TweenId& id);
void Pause(const TweenId& id);
void Resume(const TweenId& id);

/// Advances all tweens in order of creation; called by the frame loop.
void Step(float delta, float unscaledDelta);

}  // namespace Tweens

/// `co_yield tween` in a routine waits for its end, whatever ends it.
inline std::function<bool()> EndOf(const TweenHandle& tween) {
    return [tween] { return tween.HasEnded(); };
}

/// Runs a piece of code later, as OnComplete takes it; at once when there is nothing to wait for.
///
///     DelayedCall(0.5f, this, &Box::Hide);
template <class... Call>
    requires std::constructible_from<Callback, Call...>
Tween DelayedCall(float seconds, Call&&... call) {
    return Tweens::CallAfter(seconds, Callback(std::forward<Call>(call)...));
}

}  // namespace engine

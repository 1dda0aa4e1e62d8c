#pragma once

#include "engine/animation/AnimationClip.h"
#include "engine/animation/Playback.h"
#include "engine/core/Callback.h"
#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"

#include <memory>
#include <vector>

namespace engine {

class Pose;

/// The playback state of one clip in a player: its time and blend weight.
class ClipState {
public:
    explicit ClipState(Asset<AnimationClip> clip) : _clip(std::move(clip)) {}

    float Speed = 1;
    const Asset<AnimationClip>& Clip() const { return _clip; }
    float Weight() const { return _weight; }
    float Time() const { return _playback.Time(); }
    void SetTime(float seconds) { _playback.Start(seconds); }

    /// Calls back once, when the clip next reaches its end, looped or not; playing another clip drops the callback.
    /// Takes a method, `OnEnd(this, &Cat::Idle)`, or an owner and a function.
    template <class... Call>
    ClipState& OnEnd(Call&&... call) {
        _ends.emplace_back(std::forward<Call>(call)...);
        return *this;
    }

private:
    friend class ClipPlayer;
    Asset<AnimationClip> _clip;
    Playback _playback;
    double _end = 0;  ///< the time at which it is next at its end
    float _weight = 0;
    float _fade = 0;  ///< change of the weight per second
    std::vector<Callback> _ends;
};

/// Plays clips on its object and those below it, fading from one to the next.
class ClipPlayer final : public Component {
public:
    static constexpr bool OnePerObject = true;

    /// Played whenever it is enabled with nothing else to play.
    Asset<AnimationClip> Clip;

    ClipPlayer();
    ~ClipPlayer() override;

    /// Cross-fades to the clip. A clip that still has weight continues from its time; one that has ended restarts. A
    /// null clip changes nothing.
    ClipState& Play(const Ref<AnimationClip>& clip, float fade = 0.25f);
    /// Stops all clips and leaves the objects in their current pose.
    void Stop();
    /// Also true while the last pose of a clip is held.
    bool IsPlaying() const;

    /// Advances and applies the pose at once, even while disabled.
    void Step(float seconds);
    /// Advances all working players; called by the frame loop.
    static void StepAll(float seconds);

protected:
    void OnEnable() override;
    void OnPresenceChanged() override;

private:
    std::vector<std::unique_ptr<ClipState>> _states;
    std::unique_ptr<Pose> _pose;

    FIELDS(ClipPlayer, Clip)
};

}  // namespace engine

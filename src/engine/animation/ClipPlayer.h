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

/// One clip of a player: how far it is, and how much it shows.
class ClipState {
public:
    explicit ClipState(Asset<AnimationClip> clip) : _clip(std::move(clip)) {}

    float Speed = 1;
    const Asset<AnimationClip>& Clip() const { return _clip; }
    float Weight() const { return _weight; }
    float Time() const { return _playback.Time(); }
    void SetTime(float seconds) { _playback.Start(seconds); }

    /// Once, when the clip next reaches its end, looped or not; never when another clip is played before. Takes a
    /// method, `OnEnd(this, &Cat::Idle)`, or a function and what it dies with.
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
    float _fade = 0;  ///< what the weight gains in a second, or loses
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

    /// The others fade out at the same speed. A clip that still shows goes on from where it is, one that has ended
    /// begins anew. Without a clip nothing changes.
    ClipState& Play(const Ref<AnimationClip>& clip, float fade = 0.25f);
    /// Leaves everything as it is, and free for others to move.
    void Stop();
    /// Also true while the last pose of a clip is held.
    bool IsPlaying() const;

    /// Moves on and shows the pose at once, also while it is disabled.
    void Step(float seconds);
    /// One frame of all that are working; a step of the frame.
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

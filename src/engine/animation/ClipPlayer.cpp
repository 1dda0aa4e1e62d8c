/*
 * Cross-fades the clips of one player, with one state per clip that is kept for later plays.
 * Playing a clip turns its state towards full weight and the others towards zero. A step then
 * advances times and weights, hands them to the pose and writes it. Event functions and end
 * callbacks are collected on the way and run after the write, when the loop over the states is
 * done, since they may play other clips and so add states.
 */
#include "engine/animation/ClipPlayer.h"

#include "engine/animation/AnimationCall.h"
#include "engine/animation/Pose.h"
#include "engine/data/Types.h"
#include "engine/scene/WorkingList.h"

#include <algorithm>
#include <cmath>

namespace engine {

ClipPlayer::ClipPlayer() = default;
ClipPlayer::~ClipPlayer() = default;

ClipState& ClipPlayer::Play(const Ref<AnimationClip>& clip, float fade) {
    auto known = std::ranges::find_if(_states, [&clip](const auto& state) { return state->_clip == clip; });
    if (known == _states.end()) known = _states.insert(known, std::make_unique<ClipState>(Asset<AnimationClip>(clip)));
    ClipState& played = **known;
    // A null clip has a state too, so there is something to return, but the fades in progress stay
    // as they are.
    if (!clip) return played;

    const bool isAlone = !IsPlaying();
    const float pace = fade > 0 ? 1 / fade : std::numeric_limits<float>::infinity();
    for (const auto& state : _states) {
        state->_ends.clear();
        state->_fade = -pace;
        // This includes the state being played, so without a fade its clip starts over.
        if (fade <= 0) state->_weight = 0;
    }
    if (played._weight == 0 || played._playback.HasEnded(*clip)) played._playback.Start();
    // With nothing to fade from, it shows at once.
    if (isAlone || fade <= 0) played._weight = 1;
    played._fade = pace;
    const double length = clip->Length();
    // The end of the pass now running: at time 3 in a clip of length 2 it is 2 * (1 + 1) = 4.
    played._end = length > 0 ? length * (1 + std::floor(played._playback.Time() / length)) : 0;
    return played;
}

void ClipPlayer::Stop() {
    for (const auto& state : _states) {
        state->_ends.clear();
        state->_weight = state->_fade = 0;
    }
}

bool ClipPlayer::IsPlaying() const {
    return std::ranges::any_of(_states, [](const auto& state) { return state->_weight > 0 && state->_clip; });
}

void ClipPlayer::Step(float seconds) {
    if (!IsPlaying()) return;
    if (!_pose) _pose = std::make_unique<Pose>(Owner());
    std::vector<std::string> calls;
    std::vector<Callback> ends;
    for (const auto& state : _states) {
        if (!state->_clip || (state->_weight == 0 && state->_fade <= 0)) continue;
        const AnimationClip& clip = *state->_clip;
        state->_playback.Advance(clip, seconds * state->Speed, calls);
        // Without a fade the rate is infinite, and infinity times 0 seconds would give NaN.
        if (seconds > 0) state->_weight = Clamp01(state->_weight + state->_fade * seconds);
        if (seconds > 0 && state->_playback.Time() >= state->_end)
            std::ranges::move(std::exchange(state->_ends, {}), std::back_inserter(ends));
        _pose->Mix(clip, state->_playback.ClipTime(clip), state->_weight);
    }
    _pose->EndLayer();
    _pose->Write();

    // A called function may destroy this player; the hold keeps the memory valid for the
    // IsDestroyed checks.
    const ObjectHold memory(this);
    for (const std::string& call : calls)
        if (!IsDestroyed()) AnimationCalls::Run(Owner(), call);
    for (const Callback& end : ends) end("the end of a clip");
}

void ClipPlayer::StepAll(float seconds) {
    if (seconds <= 0) return;
    const auto& working = WorkingList<ClipPlayer>::All();
    // A copy, because code run by a step can change the working list.
    const std::vector<Ref<ClipPlayer>> players(working.begin(), working.end());
    for (const Ref<ClipPlayer>& player : players)
        if (player && player->IsWorking()) player->Step(seconds);
}

void ClipPlayer::OnEnable() {
    if (Clip && !IsPlaying()) Play(Clip);
}
void ClipPlayer::OnPresenceChanged() { WorkingList<ClipPlayer>::Note(*this); }

REGISTER_TYPE(ClipPlayer)

}  // namespace engine

/*
 * Turns level counts into a fill width and into marker positions along a bar. Both use Share, so a
 * marker sits exactly where the fill ends once its level is completed. Initialize places the
 * markers and keeps them by level index, and UpdateProgress later goes through that map in
 * ascending order.
 */
#include "meta/events/location/EventScreenProgress.h"

#include "engine/data/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/tween/Tween.h"

namespace events {

using engine::Ease;
using engine::Sequence;
namespace Tweens = engine::Tweens;

static float Share(int levels, int segmentsCount) {
    // Without segments the share is 0, which avoids a division by zero.
    return segmentsCount > 0 ? static_cast<float>(levels) / static_cast<float>(segmentsCount) : 0;
}

EventScreenRewardStateType EventScreenProgress::GetRewardState(int rewardLevelIndex, int activeLevelIndex) {
    return rewardLevelIndex < activeLevelIndex ? EventScreenRewardStateType::Received
                                               : EventScreenRewardStateType::Default;
}

void EventScreenProgress::Initialize(int activeLevel, int segmentsCount,
                                     const SpecialEventLocation::RewardMap& rewards) {
    SetProgress(Share(activeLevel, segmentsCount));
    for (const auto& [level, reward] : rewards) {
        if (level < 0) continue;  // more rewards than levels
        EventScreenReward& marker = engine::Clone(*_rewardTemplate, &_rewardsRoot->Owner());
        // The index is zero-based, so level + 1 gives the segment's end: level 2 of 6 on a root
        // 600 wide lands at 300.
        engine::RectOf(marker).SetAnchoredPosition({_rewardsRoot->Width() * Share(level + 1, segmentsCount), 0});
        marker.SetState(GetRewardState(level, activeLevel));
        _rewards[level] = &marker;
    }
}

void EventScreenProgress::SetProgress(float progress) {
    _progress = progress;
    // The right edge is pulled in by the unfilled part: a bar 400 wide at 0.25 gets a right offset
    // of -300. The vertical offsets stay as they are.
    _progressBarFill->SetOffsets({0, _progressBarFill->OffsetMin().y},
                                 {-_progressBar->Width() * (1 - progress), _progressBarFill->OffsetMax().y});
}

Sequence EventScreenProgress::UpdateProgress(int activeLevel, int segmentsCount) {
    Sequence update =
        Sequence::New().Append(Tweens::To<&EventScreenProgress::Progress, &EventScreenProgress::SetProgress>(
                                   *this, Share(activeLevel, segmentsCount), 0.6f)
                                   .SetEase(Ease::InOutSine));
    for (const auto& [level, marker] : _rewards)
        if (const Sequence transition = marker->TrySetStateAnimated(GetRewardState(level, activeLevel)))
            update.Append(transition);
    return update.SetUnscaled().SetId(this).LinkTo(this);
}

REGISTER_TYPE(EventScreenProgress)

}  // namespace events

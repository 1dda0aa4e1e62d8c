#pragma once

#include "engine/assets/Asset.h"
#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "engine/tween/Sequence.h"
#include "engine/ui/layout/RectTransform.h"
#include "meta/events/elements/EventScreenReward.h"
#include "meta/events/location/SpecialEventLocation.h"

#include <map>

namespace events {

/// A bar with one segment for each level, and a marker at the end of each rewarded level's segment.
class EventScreenProgress final : public engine::Component {  ///< unused
public:
    static EventScreenRewardStateType GetRewardState(int rewardLevelIndex, int activeLevelIndex);

    /// Call once, when the bar has its size.
    void Initialize(int activeLevel, int segmentsCount, const SpecialEventLocation::RewardMap& rewards);
    /// Fills the bar, then changes the markers one after another.
    engine::Sequence UpdateProgress(int activeLevel, int segmentsCount);  ///< unused

    /// From 0 to 1.
    float Progress() const { return _progress; }
    void SetProgress(float progress);

private:
    engine::Ref<engine::RectTransform> _progressBar;
    engine::Ref<engine::RectTransform> _progressBarFill;  ///< stretched across the bar
    engine::Ref<engine::RectTransform> _rewardsRoot;
    engine::Asset<EventScreenReward> _rewardTemplate;  ///< anchored at the left
    float _progress = 0;
    std::map<int, engine::Ref<EventScreenReward>> _rewards;  ///< by level index

    FIELDS(EventScreenProgress, _progressBar, _progressBarFill, _rewardsRoot, _rewardTemplate)
};

}  // namespace events

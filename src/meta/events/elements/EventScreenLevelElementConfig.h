#pragma once

#include "engine/assets/Asset.h"
#include "engine/data/EnumNames.h"
#include "engine/images/Sprite.h"
#include "engine/time/DateTime.h"
#include "meta/events/data/SpecialEventsSettings.h"

#include <functional>
#include <memory>
#include <string>

namespace events {

enum class EventScreenElementStateType { None, Completed, Unlocked, LockedByTime, Locked };
ENUM_NAMES(EventScreenElementStateType, None, Completed, Unlocked, LockedByTime, Locked)

using RewardCallback = std::function<void(const SpecialEventReward&)>;

/// What one cell of the level strip shows.
struct EventScreenLevelElementConfig {
    int level = 0;  ///< the number shown, from 1
    std::string levelId;
    int starsCount = 0;
    engine::DateTime nextLevelUnlockDateTime;
    engine::Asset<engine::Sprite> levelPreview;        ///< optional
    std::shared_ptr<const SpecialEventReward> reward;  ///< optional
    RewardCallback rewardCallback;                     ///< optional; called when a rewarded level's completion is shown
};

}  // namespace events

#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/time/DateTime.h"
#include "meta/events/data/SpecialEventsSettings.h"

#include <string>
#include <vector>

namespace events {

struct SpecialEventLocationSaveData {
    engine::DateTime lastCompletedLevelDateTime;  ///< in UTC
    int completedLevelsCount = 0;

    FIELDS(SpecialEventLocationSaveData, lastCompletedLevelDateTime, completedLevelsCount)
};

/// The event that is running.
struct SpecialEventSaveData {
    std::string id;
    engine::DateTime activationDateTime;  ///< in UTC
    SpecialEventLocationSaveData locationSaveData;

    FIELDS(SpecialEventSaveData, id, activationDateTime, locationSaveData)
};

/// A reward whose level was won but which the player has not collected yet. It is a full copy, so it can be granted
/// after its event has ended or left the settings.
struct OwedRewardData {
    std::string eventId;
    SpecialEventReward reward;

    FIELDS(OwedRewardData, eventId, reward)
};

struct OwedRewardsData {
    std::vector<OwedRewardData> rewards;  ///< oldest first

    FIELDS(OwedRewardsData, rewards)
};

}  // namespace events

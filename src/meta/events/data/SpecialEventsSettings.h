#pragma once

#include "engine/data/FieldMacros.h"
#include "game/core/data/LevelSettings.h"
#include "meta/home/data/Conversation.h"

#include <memory>
#include <string>
#include <vector>

namespace events {

/// An object of a home that must have been furnished.
struct SpecialEventUnlockCondition {
    std::string HomeId;
    std::string ObjectId;

    SETTINGS(SpecialEventUnlockCondition, HomeId, ObjectId)
};

struct SpecialEventLevelSettings {
    std::shared_ptr<game::LevelSettings> Level = std::make_shared<game::LevelSettings>();

    SETTINGS(SpecialEventLevelSettings, Level)
};

/// The strip of levels of an event. Its lists go by the number of completed levels.
struct SpecialEventLocationSettings {
    std::vector<float> LevelLockDurations;    ///< seconds until the next level opens
    std::vector<float> LevelUnlockIntervals;  ///< seconds that one video takes off
    std::vector<int> LevelUnlockPrices;       ///< tickets to open it at once
    int LevelEnergyPrice = 0;
    std::vector<SpecialEventLevelSettings> EventLevels;

    SETTINGS(SpecialEventLocationSettings, LevelLockDurations, LevelUnlockIntervals, LevelUnlockPrices,
             LevelEnergyPrice, EventLevels)
};

struct SpecialEventReward {
    std::string RewardSkinId;  ///< a look of an object at home
    std::string RewardGuid;    ///< the item
    std::string RewardName;    ///< for analytics

    SETTINGS(SpecialEventReward, RewardSkinId, RewardGuid, RewardName)
};

/// A campaign beside the game that runs for a limited time.
struct SpecialEventSettings {
    std::string Id;
    std::string CharacterId;                                    ///< who invites
    float Duration = 0;                                         ///< seconds
    std::vector<SpecialEventUnlockCondition> UnlockConditions;  ///< all must hold
    std::vector<SpecialEventReward> Rewards;
    home::Conversation Conversation;
    SpecialEventLocationSettings LocationSettings;

    // What analytics call its start, its end and a gift, where {0} is the gift's name.
    std::string StartEventName;
    std::string FinishEventName;
    std::string ReceiveGiftEventName;

    SETTINGS(SpecialEventSettings, Id, CharacterId, Duration, UnlockConditions, Rewards, Conversation, LocationSettings,
             StartEventName, FinishEventName, ReceiveGiftEventName)
};

struct SpecialEventsSettings {
    bool IsLevelUnlockWithAdsEnabled = false;
    std::vector<std::shared_ptr<SpecialEventSettings>> EventsSettings;
    std::vector<home::Conversation> EventVipConversations;

    SETTINGS(SpecialEventsSettings, IsLevelUnlockWithAdsEnabled, EventsSettings, EventVipConversations)
};

}  // namespace events

#pragma once

#include "engine/core/Guid.h"
#include "engine/data/FieldMacros.h"
#include "game/core/data/LevelSettings.h"
#include "meta/home/data/Conversation.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace events {

/// Holds once this object of this home has a selected skin.
struct SpecialEventUnlockCondition {
    std::string HomeId;
    std::string ObjectId;

    SETTINGS(SpecialEventUnlockCondition, HomeId, ObjectId)
};

struct SpecialEventLevelSettings {
    std::shared_ptr<game::LevelSettings> Level = std::make_shared<game::LevelSettings>();

    SETTINGS(SpecialEventLevelSettings, Level)
};

/// The strip of levels of an event. Entry j of each list governs the unlocking of level j + 1, and the last entry
/// also serves all later levels.
struct SpecialEventLocationSettings {
    std::vector<float> LevelLockDurations;    ///< seconds until the next level opens
    std::vector<float> LevelUnlockIntervals;  ///< seconds that one video takes off
    std::vector<int> LevelUnlockPrices;       ///< tickets to open it at once
    int LevelEnergyPrice = 0;
    std::vector<SpecialEventLevelSettings> EventLevels;

    // Each gives 0 when its list is empty.
    float GetLevelLockDuration(int completedLevels) const;
    float GetLevelUnlockInterval(int completedLevels) const;
    int GetLevelUnlockPrice(int completedLevels) const;
    float LevelLockDuration() const { return GetLevelLockDuration(0); }  ///< unused

    int GetLevelsCount() const { return static_cast<int>(EventLevels.size()); }
    /// -1 for a level that is not part of the event.
    int IndexOfLevel(std::string_view levelId) const;
    bool IsContainsLevel(std::string_view levelId) const { return IndexOfLevel(levelId) >= 0; }
    // Null when there is no such level.
    const SpecialEventLevelSettings* FindLevelSettings(int index) const;
    const SpecialEventLevelSettings* FindLevelSettings(std::string_view levelId) const;  ///< unused

    SETTINGS(SpecialEventLocationSettings, LevelLockDurations, LevelUnlockIntervals, LevelUnlockPrices,
             LevelEnergyPrice, EventLevels)
};

struct SpecialEventReward {
    std::string RewardSkinId;    ///< the skin of a home object that becomes available
    std::string RewardGuidText;  ///< the GUID of the item that is given
    std::string RewardName;      ///< for analytics

    /// Throws FormatError when the text is not a GUID.
    engine::Guid RewardGuid() const { return engine::Guid::Parse(RewardGuidText); }  ///< unused
    bool operator==(const SpecialEventReward&) const = default;

    static void FieldRules(engine::FieldTable& fields);
    SETTINGS(SpecialEventReward, RewardSkinId, RewardGuidText, RewardName)
};

/// A side campaign that runs for a limited time.
struct SpecialEventSettings {
    std::string Id;
    std::string CharacterId;                                    ///< the host
    float Duration = 0;                                         ///< seconds
    std::vector<SpecialEventUnlockCondition> UnlockConditions;  ///< all must hold
    std::vector<SpecialEventReward> Rewards;
    home::Conversation Conversation;
    SpecialEventLocationSettings LocationSettings;

    // Names of analytics events. In the last one, {0} stands for the reward's name.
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

    /// Null for an unknown id.
    std::shared_ptr<SpecialEventSettings> FindEventSettings(std::string_view id) const;
    /// An empty conversation when the list is empty.
    home::Conversation GetRandomEventVipConversation() const;

    SETTINGS(SpecialEventsSettings, IsLevelUnlockWithAdsEnabled, EventsSettings, EventVipConversations)
};

}  // namespace events

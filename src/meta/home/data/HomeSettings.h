#pragma once

#include "engine/data/FieldMacros.h"
#include "meta/home/data/Conversation.h"

#include <array>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace home {

/// A piece of the story that is told when a zone is open.
struct StoryProgressionStep {
    std::string ActionId;  ///< the script that runs
    std::vector<Conversation> ActionConversations;

    SETTINGS(StoryProgressionStep, ActionId, ActionConversations)
};

/// A room of the home.
struct MapZoneSettings {
    std::string ZoneId;
    std::string OpenZoneActionId;  ///< the script that opens it
    bool IsExtraZone = false;      ///< stands on the map, but has no turn in the progression
    std::vector<Conversation> OpenZoneConversations;
    std::vector<StoryProgressionStep> StoryProgressionSteps;

    SETTINGS(MapZoneSettings, ZoneId, OpenZoneActionId, IsExtraZone, OpenZoneConversations, StoryProgressionSteps)
};

/// One step on the way to a finished home: an object to buy, a script to run, or both.
struct ProgressionStep {
    std::string ObjectId;
    std::string ActionId;
    std::vector<Conversation> Conversations;

    int ExperiencePoints() const { return ObjectId.empty() ? 0 : 10; }
    /// The object id up to its first slash; empty when there is no slash.
    std::string_view ZoneId() const;

    SETTINGS(ProgressionStep, ObjectId, ActionId, Conversations)
};

/// The price increase of each of the next objects.
struct MetaObjectPriceStep {
    int Count = 0;
    int PriceStep = 0;

    SETTINGS(MetaObjectPriceStep, Count, PriceStep)
};

/// The increase of the pins' price, and the number of steps between increases.
struct PinUnlockPriceSteps {
    int PriceStep = 0;
    int Period = 0;  ///< below 1 counts as 1

    static constexpr bool IsValueRecord = true;
    SETTINGS(PinUnlockPriceSteps, PriceStep, Period)
};

/// One home: its rooms, what is done in which order, and what it costs.
struct HomeSettings {
    std::string Id;
    std::string SceneName;
    std::vector<int> MapObjectPrices;  ///< gems, by step; never empty
    std::vector<MetaObjectPriceStep> MapObjectPriceSteps;
    float SecondTier = 1;              ///< price factor of the second look of an object
    float ThirdTier = 1;               ///< of all further ones
    std::vector<int> PinUnlockPrices;  ///< stars, by step; never empty
    std::vector<home::PinUnlockPriceSteps> PinUnlockPriceSteps;
    std::vector<MapZoneSettings> MainMapZones;
    std::vector<ProgressionStep> Progression;
    std::vector<std::string> ManualRunningActions;  ///< scripts that wait for a character's pin

    // The prices of a progression step; they keep growing beyond the end of their lists. In gems, for the first, the
    // second and each further skin of its object.
    std::array<int, 3> GetMapObjectPrices(int progressionIndex) const;
    /// In stars.
    int GetPinUnlockPrice(int progressionIndex) const;

    // Home levels count from 1. Each run of object steps in one zone is a level; the last level's size repeats.
    /// The experience points of each level.
    std::vector<int> GetLevelScoreDelta() const;
    int GetLevel(int points) const;
    /// The first and the last experience point of a level. Without object steps the range is empty: (0, -1).
    std::pair<int, int> GetExperiencePointsRange(int level) const;

    // Look-ups answer null, or -1, for an unknown id, and throw DuplicateKey for one that two steps name.
    const MapZoneSettings* GetMapZoneSettings(std::string_view zoneId) const;
    /// The zones in the order in which the progression first names them; others are left out.
    std::vector<const MapZoneSettings*> GetMapZoneSettingsInOrder() const;
    int GetObjectProgressionStepIndex(std::string_view objectId) const;
    const ProgressionStep* GetObjectProgressionStep(std::string_view objectId) const;
    bool IsManualRunningAction(std::string_view actionId) const;
    const ProgressionStep* TryGetManualRunningProgressionStep(std::string_view actionId) const;

    static void FieldRules(engine::FieldTable& fields);
    SETTINGS(HomeSettings, Id, SceneName, MapObjectPrices, MapObjectPriceSteps, SecondTier, ThirdTier, PinUnlockPrices,
             PinUnlockPriceSteps, MainMapZones, Progression, ManualRunningActions)
};

/// The settings that all homes share.
struct HomeGeneralSettings {
    bool MessageAutoHide = false;
    float MessageAutoHideTime = 5;  ///< seconds

    // The gems for a watched video, which grow with what the player has bought.
    int AdsBaseReward = 360;
    float AdsRewardMultiplierStep = 0.03f;  ///< not above 0: no growth
    int AdsRewardMultiplierPeriod = 10;     ///< purchases for one step; not above 0: no growth
    int AdsRewardMax = 0;                   ///< not above 0: no limit
    int AdsCooldownInner = 60;              ///< seconds after a whole chain of videos
    int AdsCooldownGlobal = 120;            ///< seconds after a purchase
    int AdsChain = 3;                       ///< videos in a row

    int HomeRoundPrice = 2;        ///< prices and rewards are multiples of this; below 2: of 1
    int HomeAfterLevel = 3;        ///< the city shows the way home above this level
    float ScrollSpeed = 10;        ///< of the map, while something is dragged near the screen's edge
    float VfxHoldDuration = 0.5f;  ///< unused

    /// HomeRoundPrice as it is used: at least 1.
    int RoundingStep() const { return HomeRoundPrice < 2 ? 1 : HomeRoundPrice; }

    static void FieldRules(engine::FieldTable& fields);
    SETTINGS(HomeGeneralSettings, MessageAutoHide, MessageAutoHideTime, AdsBaseReward, AdsRewardMultiplierStep,
             AdsRewardMultiplierPeriod, AdsRewardMax, AdsCooldownInner, AdsCooldownGlobal, AdsChain, HomeRoundPrice,
             HomeAfterLevel, ScrollSpeed, VfxHoldDuration)
};

}  // namespace home

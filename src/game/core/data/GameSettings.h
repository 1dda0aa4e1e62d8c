#pragma once

#include "cloud/data/CloudSaveSettings.h"
#include "engine/core/Guid.h"
#include "game/core/data/GiftType.h"
#include "game/core/data/LevelReward.h"
#include "game/core/data/LevelSettings.h"
#include "game/core/data/LocalizationRecords.h"
#include "game/core/data/MotionSettings.h"
#include "game/economy/data/EnergyConfig.h"
#include "game/economy/data/IAPStoreSettings.h"
#include "game/economy/data/NoAdsScreenSettings.h"
#include "meta/city/data/CitySettings.h"
#include "meta/events/data/SpecialEventsSettings.h"
#include "meta/home/data/HomeSettings.h"

#include <array>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

namespace city {
struct BuildingSettings;
}

namespace game {

struct DatingSettings;

/// A predefined gift for a zone of the home.
struct ZoneStuff {
    int zoneIdx = 0;
    std::string guid;

    engine::Guid RealGuid() const { return engine::Guid::Parse(guid); }  ///< unused

    static constexpr bool IsValueRecord = true;
    FIELDS(ZoneStuff, zoneIdx, guid)
};

/// All balance values: the defaults below, overridden by the asset "GameSettings" and then by remote config, also while
/// the game runs. Read a value when it is needed; hold a record by its shared pointer if it must not change.
class GameSettings : public MotionSettings {
public:
    static GameSettings& Instance();

    GameSettings();
    ~GameSettings() override;

    // The first start.
    int StartingMoney = 0;
    int StartingStars = 0;
    int ShowRateAppAfterLevel = 0;
    bool ShowWatchAdIcon = true;
    bool EnableStartGameWithStars = false;  ///< the home's opening story doesn't push the player on to a level
    cloud::CloudSaveSettings CloudSaveSettings;
    game::NoAdsScreenSettings NoAdsScreenSettings;
    game::LocalizationServiceSettings LocalizationServiceSettings;

    // Levels, in playing order.
    std::vector<std::shared_ptr<LevelSettings>> MainLevels;
    std::vector<std::shared_ptr<LevelSettings>> VipLevels;
    std::vector<std::shared_ptr<LevelSettings>> SortingLevels;
    std::vector<std::shared_ptr<LevelSettings>> BuildingLevels;
    std::vector<std::string> LevelsExcludedFromReplay;

    // Level rewards.
    int DefaultLevelReward = 100;  ///< for levels that are started on their own, for testing
    int DefaultLevelRewardMultiplier = 3;
    std::vector<LevelReward> LevelsReward;  ///< by size; see GetLevelReward
    LevelReward FirstLevelReward;
    bool EnableFirstLevelReward = false;
    LevelReward LevelReplayAdditionalReward;

    // When the city offers VIP and sorting levels. A recharge is the number of levels between two offers.
    int VipLevelsStart = 3;
    int VipLevelsRecharge = 3;
    int SortingLevelsStart = 3;
    int SortingLevelsRecharge = 3;
    int PlaySortingAfterLevel = -1;  ///< from then on the play button prefers them; below 0: never
    bool PlaySortingAfterMeeting = false;
    int PlayFreeSortingBeforeLevel = -1;
    int PaidSortingLevelRecharge = 1;  ///< free ones after a paid one
    bool IsSortingLevelAvailableForADs = true;
    bool EnableSkipTrashStage = false;

    // Gifts.
    bool IsGiftRequiresRewardedVideo = true;
    std::vector<GiftType> GiftsUnlockingOrder;
    std::vector<int> GiftsUnlockingProgression;  ///< levels to complete for each gift
    int StuffBoxesForAds = 1;
    std::vector<ZoneStuff> PredefinedZoneStuff;
    std::vector<ZoneStuff> PredefinedZonePremiumStuff;

    // Dragging items. Distances are screen pixels.
    float LookForStuffRadius = 100;
    float FingerStuffOffset = 150;  ///< above the finger
    float StuffBounceScale = 1.3f;
    float StuffBounceTime = 0.2f;
    engine::Ease StuffBounceEasing = engine::Ease::InOutCubic;
    float OpenBoxJumpTime = 0.4f;                           ///< unused
    engine::Ease OpenBoxJumpEasing = engine::Ease::Linear;  ///< unused
    float ShowStuffTime = 0.4f;
    float ShowStuffBoxBounceTime = 0.4f;
    float ShowStuffBoxBounceScale = 1.3f;
    engine::Ease ShowStuffBoxBounceEasing = engine::Ease::OutCubic;

    // Adverts and help.
    bool EnableBanner = true;
    int FreeHintsCount = 1;
    int FreeSkipsCount = 2;
    int MinimumSnapsBeforeAds = 5;

    // Camera and gestures.
    float ScrollSpeed = 2;
    float ScrollArea = 0.15f;  ///< fraction of the screen at each edge in which a drag scrolls
    float DoubleTapInterval = 0.4f;
    float DoubleTapRadius = 20;

    // Boxes and stages. Exclusions are "level/name", levels are named by their scenes.
    float BoxCoverOpenTime = 0.4f;
    engine::Ease BoxCoverOpenEasing = engine::Ease::Linear;  ///< unused
    bool EnablePartnerGiftAds = true;
    std::vector<std::string> ExcludedStuff;
    std::vector<std::string> ExcludedBoxes;
    std::vector<std::string> ExcludedStages;
    bool DisablePremiumBoxes = false;
    bool EnablePremiumBoxPreview = true;
    bool MergePremiumBoxes = false;
    bool EnableBoxesNewPositions = false;
    std::vector<std::string> ExcludedBoxesNewPositionsLevels;
    bool EnableBoxRewardedV2 = false;
    std::vector<std::string> BoxRewardedV2Levels;
    bool EnableBoxRewardedV3 = true;
    std::vector<std::string> ReorderVariants;  ///< "object:312"; see GetNewVariantsOrder
    bool EnableAutoReorderBox = true;
    std::vector<std::string> AutoReorderBoxLevels;
    bool DisablePackingStage = false;
    bool DisableFurnitureBoxes = false;
    bool ShowPinForFurnitureBoxes = true;
    bool OnlyUnpackingMode = false;
    bool EnableQualityStars = false;
    bool UseEmoji = true;
    int QualityPercentStars3 = 100;
    int QualityPercentStars2 = 70;
    float BoxHideFXDelay = 0.45f;
    float BoxHideDelay = 0.45f;
    engine::Ease PremiumBoxPopupOpenEasing = engine::Ease::Linear;   ///< unused
    engine::Ease PremiumBoxPopupCloseEasing = engine::Ease::Linear;  ///< unused
    float PremiumBoxPopupCloseTime = 0.5f;                           ///< unused
    float PremiumBoxPopupOpenTime = 0.5f;                            ///< unused

    // Subscription benefits.
    int VipStarsFactor = 2;
    int VipGemsFactor = 2;
    int VipDailyTickets = 5;
    int VipDailyTicketsIntervalInMinutes = 1440;  ///< unused
    int VipEnergyCapacity = 10;                   ///< unused

    // Events, homes and the city.
    events::SpecialEventsSettings SpecialEventsSettings;
    city::CitySettings CitySettings;
    int OpenCityAfterLevel = 2;  ///< levels after which a new home leads back to the city
    std::vector<std::shared_ptr<city::BuildingSettings>> BuildingsSettings;  ///< in unlock order
    home::HomeGeneralSettings HomeGeneralSettings;
    std::vector<std::shared_ptr<home::HomeSettings>> HomeSettings;
    std::vector<std::string> PartnerIds;

    // The store.
    bool IsVipAvailable = false;
    bool UseTicketsInStoreWhileVipActive = false;
    bool UseTicketsInStoreWithAvailableVip = false;
    bool IsNoAdsAvailable = true;
    std::string NoAdsNoSalePrice = "$9.99";
    std::vector<int> NoAdsScreenLevels;
    std::vector<int> VipStoreScreenLevels;
    std::vector<std::string> RemoveAdsProductIds;
    game::IAPStoreSettings IAPStoreSettings;
    int NoAdsTickets = 30;
    bool UseNoAds2 = false;

    bool IsEnergyAvailable = true;
    game::EnergyConfig EnergyConfig;

    // Dates. Intervals and times are seconds.
    std::vector<std::shared_ptr<DatingSettings>> DatingLevels;
    std::vector<home::Conversation> DatingConversations;
    int DatingReactionIntervalMin = 3;
    int DatingReactionIntervalMax = 7;
    float DatingBubbleTimeMin = 2;
    float DatingBubbleTimeMax = 4;
    int DatingHeartsMax = 4;
    std::vector<home::ProgressionStep> TestProgression;  ///< unused

    /// Call after the settings have changed: marks the levels of the VIP list as VIP, sorts the buildings by unlock
    /// order, and adds new levels to the index. A level that is there already may be running, and keeps its record.
    void UpdateLevelQueues();
    /// Builds the index for the look-ups below anew, from all levels that the settings have now, including those of
    /// special events.
    void InitializeLevelDictionaries();

    /// None for an unknown level.
    std::shared_ptr<LevelSettings> GetLevelSettings(const std::string& id) const;
    bool ContainsLevelSettings(const std::string& id) const { return _levelsById.contains(id); }       ///< unused
    bool IsVipLevel(const std::string& id) const { return GetLevelIds(LevelType::Vip).contains(id); }  ///< unused
    const std::set<std::string>& GetLevelIds(LevelType type) const;

    // Table look-ups. The last row also applies to all higher indices; an empty table is an error.
    LevelReward GetLevelReward(int levelSize) const;
    GiftType GetGiftType(int index) const;
    int GetGiftsProgressionTotalSteps(int index) const;

    bool IsSortingLevelFree() const;
    std::vector<std::string> GetLevelExcludedStuff(std::string_view level) const;
    std::vector<std::string> GetLevelExcludedBoxes(std::string_view level) const;
    std::vector<std::string> GetLevelExcludedStages(std::string_view level) const;
    bool IsAutoReorderEnabled(std::string_view level) const;
    bool IsBoxRewardedV2Enabled(std::string_view level) const;
    /// The order in which an object shows its variants 1, 2 and 3; empty: the authored order.
    std::optional<std::array<int, 3>> GetNewVariantsOrder(std::string_view objectId) const;

    bool NeedShowNoAdsScreen(int level) const;
    bool NeedShowVipStoreScreen(int level) const;
    bool IsProductRemoveAds(std::string_view productId) const;

    // None when there is no such building.
    std::shared_ptr<city::BuildingSettings> FindBuildingSettings(std::string_view id) const;
    std::shared_ptr<city::BuildingSettings> FindBuildingSettingsForEvent(std::string_view eventId) const;  ///< unused
    std::shared_ptr<city::BuildingSettings> FindBuildingSettingsForLevel(std::string_view levelId) const;
    /// Throws KeyNotFound for an unknown home.
    std::shared_ptr<home::HomeSettings> GetHomeSettings(std::string_view id) const;
    /// Null for a level without a date.
    std::shared_ptr<DatingSettings> GetLevelDatingSettings(std::string_view level) const;
    home::Conversation GetRandomDatingConversation() const;

private:
    std::map<std::string, std::shared_ptr<LevelSettings>> _levelsById;
    std::map<LevelType, std::set<std::string>> _levelIdsByType;

    static void FieldRules(engine::FieldTable& fields);
    SETTINGS(GameSettings, StartingMoney, StartingStars, ShowRateAppAfterLevel, ShowWatchAdIcon,
             EnableStartGameWithStars, CloudSaveSettings, NoAdsScreenSettings, LocalizationServiceSettings, MainLevels,
             VipLevels, SortingLevels, BuildingLevels, LevelsExcludedFromReplay, DefaultLevelReward,
             DefaultLevelRewardMultiplier, LevelsReward, FirstLevelReward, EnableFirstLevelReward,
             LevelReplayAdditionalReward, VipLevelsStart, VipLevelsRecharge, SortingLevelsStart, SortingLevelsRecharge,
             PlaySortingAfterLevel, PlaySortingAfterMeeting, PlayFreeSortingBeforeLevel, PaidSortingLevelRecharge,
             IsSortingLevelAvailableForADs, EnableSkipTrashStage, IsGiftRequiresRewardedVideo, GiftsUnlockingOrder,
             GiftsUnlockingProgression, StuffBoxesForAds, PredefinedZoneStuff, PredefinedZonePremiumStuff,
             LookForStuffRadius, FingerStuffOffset, StuffBounceScale, StuffBounceTime, StuffBounceEasing,
             OpenBoxJumpTime, OpenBoxJumpEasing, ShowStuffTime, ShowStuffBoxBounceTime, ShowStuffBoxBounceScale,
             ShowStuffBoxBounceEasing, EnableBanner, FreeHintsCount, FreeSkipsCount, MinimumSnapsBeforeAds, ScrollSpeed,
             ScrollArea, DoubleTapInterval, DoubleTapRadius, BoxCoverOpenTime, BoxCoverOpenEasing, EnablePartnerGiftAds,
             ExcludedStuff, ExcludedBoxes, ExcludedStages, DisablePremiumBoxes, EnablePremiumBoxPreview,
             MergePremiumBoxes, EnableBoxesNewPositions, ExcludedBoxesNewPositionsLevels, EnableBoxRewardedV2,
             BoxRewardedV2Levels, EnableBoxRewardedV3, ReorderVariants, EnableAutoReorderBox, AutoReorderBoxLevels,
             DisablePackingStage, DisableFurnitureBoxes, ShowPinForFurnitureBoxes, OnlyUnpackingMode,
             EnableQualityStars, UseEmoji, QualityPercentStars3, QualityPercentStars2, BoxHideFXDelay, BoxHideDelay,
             PremiumBoxPopupOpenEasing, PremiumBoxPopupCloseEasing, PremiumBoxPopupCloseTime, PremiumBoxPopupOpenTime,
             VipStarsFactor, VipGemsFactor, VipDailyTickets, VipDailyTicketsIntervalInMinutes, VipEnergyCapacity,
             SpecialEventsSettings, CitySettings, OpenCityAfterLevel, BuildingsSettings, HomeGeneralSettings,
             HomeSettings, PartnerIds, IsVipAvailable, UseTicketsInStoreWhileVipActive,
             UseTicketsInStoreWithAvailableVip, IsNoAdsAvailable, NoAdsNoSalePrice, NoAdsScreenLevels,
             VipStoreScreenLevels, RemoveAdsProductIds, IAPStoreSettings, NoAdsTickets, UseNoAds2, IsEnergyAvailable,
             EnergyConfig, DatingLevels, DatingConversations, DatingReactionIntervalMin, DatingReactionIntervalMax,
             DatingBubbleTimeMin, DatingBubbleTimeMax, DatingHeartsMax, TestProgression)
};

}  // namespace game

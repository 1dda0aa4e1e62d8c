#pragma once

#include "engine/core/Guid.h"
#include "engine/time/DateTime.h"
#include "framework/storage/ZephraGameSaveData.h"
#include "game/core/data/Currency.h"
#include "game/core/data/GiftType.h"
#include "game/core/data/LevelReward.h"
#include "game/core/data/LevelSettings.h"
#include "game/core/data/LocalizationRecords.h"

#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

namespace city {
struct CityData;
}
namespace events {
struct OwedRewardsData;
struct SpecialEventSaveData;
}  // namespace events
namespace home {
class HomeData;
}

namespace game {

struct LevelData;

/// Which tutorials are still to be shown.
struct TutorialsData {
    bool TapToPin = true;
    bool TapToStart = true;
    bool TapToHome = true;
    bool EarnStars = true;
    bool HomeTapToPin = true;
    bool HomeTapToStart = true;
    bool HomeTapToCharacterPin = true;
    bool TapToBuilding = true;
    bool SpecialEventTapToStart = true;
    bool SpecialEventTapToBuilding = true;
    bool SpecialEventLevelTutorial = true;
    bool SkipTrashButton = true;
    bool ShowNewHomePopup = false;
    int PackBoxCount = 0;
    int TapToPinCount = 0;

    FIELDS(TutorialsData, TapToPin, TapToStart, TapToHome, EarnStars, HomeTapToPin, HomeTapToStart,
           HomeTapToCharacterPin, TapToBuilding, SpecialEventTapToStart, SpecialEventTapToBuilding,
           SpecialEventLevelTutorial, SkipTrashButton, ShowNewHomePopup, PackBoxCount, TapToPinCount)
};

/// All of the player's progress: the file "gamesave.json". It is written when the game pauses or ends, and after
/// changes that must not be lost. Sub-records are shared pointers, because a cloud save can replace the whole record at
/// any time.
class GameSaveData : public framework::ZephraGameSaveData {
public:
    /// Loads the save from its file, or begins a new one. A save that an older version left in the preferences is moved
    /// into the file first.
    static void Open();
    /// A new provider for the save file. It holds no data yet, and is not the one in use.
    static std::shared_ptr<Provider> CreateDataProvider();
    /// Null before `Open`.
    static GameSaveData* Instance();

    GameSaveData();
    ~GameSaveData() override;

    // Currencies. A placement says where in the game the change comes from.
    int Get(Currency currency) const { return GetCurrency(static_cast<int>(currency)); }
    void Set(Currency currency, int amount, const std::string& placement);
    /// Returns the new amount.
    int Change(Currency currency, int difference, const std::string& placement);

    // Levels, by their Id. Numbers "in general order" are values that LevelNumber had.
    int LevelNumber = 1;  ///< of the next level of the main queue
    int LastVipLevelNumber = 0;
    int LastVipLevelNumberInGeneralOrder = 0;
    int SortingLevelNumber = 0;  ///< how many were completed
    int FreeSortingLevelsNumber = 0;
    int LastSortingLevelNumberInGeneralOrder = 0;
    std::string LevelName;  ///< of the level in play; empty: none
    game::LevelType LevelType = game::LevelType::Default;
    bool LevelReplay = false;
    LevelReward LevelAdditionalReward;
    bool LevelIsPaid = false;        ///< the level in play has ended, and its reward is in this save
    bool LevelStartsAgain = false;   ///< after its result
    std::string LastCompletedLevel;  ///< in this run

    const std::shared_ptr<LevelData>& CurrentLevel() const { return _currentLevel; }
    /// The level was started and not completed, and goes on where it was left.
    bool IsUnfinishedLevel(const std::string& id) const;
    /// Clears `CurrentLevel`, unless it is the record of another level.
    void ClearCurrentLevel(const std::string& id);
    void SaveCompletedLevel(const std::string& id);
    bool IsCompletedLevel(const std::string& id) const { return _completedLevels.contains(id); }
    int CompletedLevelsCount() const { return static_cast<int>(_completedLevels.size()); }
    int GetCompletedLevelsCount(game::LevelType type) const;
    /// Offers a completed level once more.
    void ReuseLevel(const std::string& id) { _reusedLevels.insert(id); }
    const std::set<std::string>& ReusedLevels() const { return _reusedLevels; }
    int GetLevelStars(const std::string& id) const;
    void SaveLevelStars(const std::string& id, int stars) { _levelsStars[id] = stars; }

    // Help and offers.
    int FreeHintsUsed = 0;
    int FreeSkipsUsed = 0;
    int SubscriptionTimestamp = 0;      ///< when it ends, in seconds since 1970
    int LastLevelStoreGemsForAds = -1;  ///< completed levels when the store last gave gems; below 0: never
    int NoAdsOfferImpressions = 0;
    bool NoAdsTicketsWasAdded = false;
    bool VantorKitIsPremium = false;
    std::int64_t LastDailyTicketsGiftTime = 0;

    bool NoAdsScreenWasShown(int level) const { return _noAdsScreenLevels.contains(level); }
    void AddNoAdsScreenLevel(int level) { _noAdsScreenLevels.insert(level); }
    bool VipStoreScreenWasShown(int level) const { return _vipStoreScreenLevels.contains(level); }
    void AddVipStoreScreenLevel(int level) { _vipStoreScreenLevels.insert(level); }
    bool IsCustomizeRewardedWasShown(const std::string& key) const { return _customizeRewardedWasShown.contains(key); }
    void SaveCustomizeRewardedWasShown(const std::string& key) { _customizeRewardedWasShown.insert(key); }
    /// Whether the goods of a store transaction are in this save. Only the latest transactions are kept.
    bool WasTransactionGranted(const std::string& transaction) const;
    void AddGrantedTransaction(const std::string& transaction, const std::string& productId);
    /// The products of those transactions, by transaction. Older saves have none.
    const std::map<std::string, std::string>& GrantedProducts() const { return _grantedProducts; }
    /// The player has been asked to rate the game, or is past the level where that happens.
    bool HasRateAppImpressions() const;

    // Cloud saves.
    bool IsCloudSaveActivated = false;
    engine::DateTime CloudSaveTime;  ///< of the last upload, or of the cloud save that the player chose
    /// By account: ids of its cloud saves that hold an earlier state of this game. These are the one that the last
    /// check found, and all uploads since. Older versions of the game stored none.
    std::map<std::string, std::set<std::string>> KnownCloudSaves;
    bool KnowsCloudSave(const std::string& id) const;
    /// Identifies this game among cloud saves. Created on first use, and never changed.
    const std::string& CloudSaveInstanceId();

    // Gifts. An index refers to the settings' `GiftsUnlockingOrder`.
    int GiftProgressionIndex = 0;
    int GiftProgressionStep = 0;
    int FreeGiftBoxes = 0;  ///< earned by the last level, and not opened yet
    const std::set<GiftType>& UnlockedGifts() const { return _unlockedGifts; }
    const std::set<GiftType>& ReachedGifts() const { return _reachedGifts; }
    void SetGiftUnlocked(GiftType gift);
    void SetGiftUnlocked(int index);  ///< unused
    void SetGiftReached(GiftType gift);
    void SetGiftReached(int index);  ///< unused

    // The city.
    std::string PartnerID;
    std::string PartnerCandidate1ID;
    std::string PartnerCandidate2ID;
    std::set<std::string> UnlockedBuildings;
    const std::shared_ptr<city::CityData>& CityData();
    /// The number of completed levels at the time when buildings were introduced to this save.
    int CompletedLevelsStartCountForBuildings();

    // The homes.
    bool CollectedStuffChanged = false;  ///< since the player last looked
    bool Home1WasMigratedToHome2 = false;
    bool IsHomeUnlocked() const { return !_homeData.empty(); }
    /// Null for a home that the player hasn't visited, unless the record is to be created.
    std::shared_ptr<home::HomeData> GetHomeData(const std::string& id, bool createIfNotExists = false);
    const std::set<engine::Guid>& CollectedStuff() const { return _collectedStuff; }
    void AddCollectedStuff(const engine::Guid& guid);
    const std::set<engine::Guid>& HomePremiumStuff() const { return _homePremiumStuff; }
    void AddHomePremiumStuff(const engine::Guid& guid) { _homePremiumStuff.insert(guid); }

    // Energy.
    /// In UTC, the moment from which the next unit is counted.
    engine::DateTime EnergyRestoredTime() const { return _energyRestoredTime.ToUtc(); }
    /// A new save holds the maximum date. The file rounds it, so any date in that year counts as not started.
    bool IsEnergyClockStarted() const { return _energyRestoredTime.Year() < engine::DateTime::Max.Year(); }
    void UpdateEnergyRestoredTime();
    void UpdateEnergyRestoredTime(double offsetSeconds);
    int GetEnergyPurchaseLevel(const std::string& purchaseId) const;
    void IncreaseEnergyPurchaseLevel(const std::string& purchaseId);

    // Special events.
    std::set<std::string> CompletedEvents;
    std::set<std::string> ProposedEvents;
    /// The running event. One that has ended stays until its room in play is won or left. Otherwise null.
    std::shared_ptr<events::SpecialEventSaveData> SpecialEvent;
    std::shared_ptr<events::OwedRewardsData> OwedEventRewards;  ///< null while nothing is owed
    /// Each event level has a record of its own, created on first use.
    std::shared_ptr<LevelData> GetSpecialEventData(const std::string& levelSceneName);
    void ClearSpecialEventData(const std::string& levelSceneName) { _specialEventsData.erase(levelSceneName); }

    TutorialsData& Tutorials();
    game::LocalizationServiceData LocalizationServiceData;

    void AfterRead() override;

private:
    static constexpr int StructureVersion = 1;

    std::string _cloudSaveInstanceId;
    std::set<GiftType> _unlockedGifts;
    std::set<GiftType> _reachedGifts;
    std::shared_ptr<LevelData> _currentLevel;
    std::set<std::string> _completedLevels;
    std::set<std::string> _reusedLevels;
    std::set<int> _noAdsScreenLevels;
    std::set<int> _vipStoreScreenLevels;
    std::set<std::string> _customizeRewardedWasShown;
    std::vector<std::string> _grantedTransactions;  ///< oldest first
    std::map<std::string, std::string> _grantedProducts;
    std::map<std::string, int> _levelsStars;
    std::map<std::string, std::shared_ptr<LevelData>> _specialEventsData;
    std::shared_ptr<city::CityData> _cityData;
    std::shared_ptr<city::CityData> _metaGameData;  ///< where older saves have the city
    int _completedLevelsStartCountForBuildings = -1;
    std::vector<std::shared_ptr<home::HomeData>> _homeData;
    std::set<engine::Guid> _collectedStuff;
    std::set<engine::Guid> _homePremiumStuff;
    std::shared_ptr<TutorialsData> _tutorials;
    engine::DateTime _energyRestoredTime = engine::DateTime::Max;
    std::map<std::string, int> _energyPurchaseLevels;
    int DataVersion = StructureVersion;

    static void FieldRules(engine::FieldTable& fields);
    FIELDS(GameSaveData, LevelNumber, LastVipLevelNumber, LastVipLevelNumberInGeneralOrder, SortingLevelNumber,
           FreeSortingLevelsNumber, LastSortingLevelNumberInGeneralOrder, LevelName, LevelType, LevelReplay,
           LevelAdditionalReward, LevelIsPaid, LevelStartsAgain, FreeGiftBoxes, FreeHintsUsed, FreeSkipsUsed,
           SubscriptionTimestamp, LastLevelStoreGemsForAds, NoAdsOfferImpressions, _cloudSaveInstanceId,
           IsCloudSaveActivated, CloudSaveTime, VantorKitIsPremium, GiftProgressionIndex, GiftProgressionStep,
           _unlockedGifts, _reachedGifts, LastDailyTicketsGiftTime, _currentLevel, _completedLevels, _reusedLevels,
           _noAdsScreenLevels, _vipStoreScreenLevels, _customizeRewardedWasShown, _levelsStars, _specialEventsData,
           PartnerID, PartnerCandidate1ID, PartnerCandidate2ID, _cityData, _metaGameData,
           _completedLevelsStartCountForBuildings, UnlockedBuildings, _homeData, _collectedStuff, _homePremiumStuff,
           CollectedStuffChanged, Home1WasMigratedToHome2, _tutorials, NoAdsTicketsWasAdded, _energyRestoredTime,
           _energyPurchaseLevels, CompletedEvents, ProposedEvents, SpecialEvent, OwedEventRewards, _grantedTransactions,
           _grantedProducts, KnownCloudSaves, DataVersion, LocalizationServiceData)
};

}  // namespace game

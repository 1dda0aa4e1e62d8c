/*
 * Moves the player's progress between the save file and memory, and answers the questions about it
 * that take more than one field. Open chooses the provider, after bringing over an older record
 * from the preferences, and Instance then reaches the record through the base class. FieldRules
 * adjusts how fields are stored, and AfterRead repairs a record once it is read, which the lookups
 * below rely on. Several getters, such as those for the city, the tutorials and event levels,
 * create their part on first use and so change the record.
 */
#include "game/core/data/GameSaveData.h"

#include "engine/core/Callback.h"
#include "engine/core/Log.h"
#include "engine/data/Types.h"
#include "engine/time/Clock.h"
#include "framework/device/AppReviewService.h"
#include "framework/storage/DataProvider.h"
#include "framework/storage/FileStore.h"
#include "framework/storage/PreferencesStore.h"
#include "game/core/data/GameSettings.h"
#include "game/level/stages/data/LevelData.h"
#include "meta/city/data/CityData.h"
#include "meta/events/data/SpecialEventSaveData.h"
#include "meta/home/data/HomeData.h"

#include <algorithm>

namespace game {

REGISTER_TYPE(GameSaveData)

GameSaveData::GameSaveData() : _currentLevel(std::make_shared<LevelData>()) {}
GameSaveData::~GameSaveData() = default;

std::shared_ptr<GameSaveData::Provider> GameSaveData::CreateDataProvider() {
    return std::make_shared<Provider>(std::make_unique<framework::FileStore>("gamesave.json"),
                                      [] { return std::make_shared<GameSaveData>(); });
}

void GameSaveData::Open() {
    auto provider = CreateDataProvider();
    framework::PreferencesStore older("GameSaveData");
    // If the file exists, the record was migrated before, and only its removal failed on a full disk.
    if (older.Exists() && !provider->Exists())
        engine::Guarded("moving the save of an older version", [&] {
            older.Load([&](const engine::DataValue& document) {
                auto save = std::make_shared<GameSaveData>();
                engine::LoadRecord(*save, document, older.Name());
                // Handed over only when the whole document has been read, so an exception halfway
                // leaves the provider without a half-filled record.
                provider->SetData(std::move(save));
            });
            provider->Save();
            // Comes last because an exception from loading or saving leaves the lambda before this
            // line, and the old record then stays in the preferences.
            older.Delete();
        });
    // The provider goes into use only now, with the move behind it.
    SetDataProvider(std::move(provider));
}

// The cast gives null both for a missing record and for one of another type, so callers have a
// single case to check.
GameSaveData* GameSaveData::Instance() {
    return dynamic_cast<GameSaveData*>(framework::ZephraGameSaveData::Instance());
}

void GameSaveData::FieldRules(engine::FieldTable& fields) {
    fields["LevelAdditionalReward"].Named("LevelAdditionalReward1");
    fields["SubscriptionTimestamp"].Named("sbts");
    fields["NoAdsTicketsWasAdded"].Named("_noAdsTicketsWasAdded");
    fields["Home1WasMigratedToHome2"].Named("_home1WasMigratedToHome2");
    // CityData moves this record out and leaves the field null, after which it has nothing to
    // store.
    fields["_metaGameData"].OmitWhenNone();
    fields["OwedEventRewards"].OmitWhenNone();
    fields["LocalizationServiceData"].FillOnly();
    // There is no member behind this name; the number is the size of _completedLevels.
    fields.AddComputed<&GameSaveData::CompletedLevelsCount>("CompletedLevelsCount");
}

// Restores what other methods use without a check: a current level, amounts of at least zero, and
// homes and event records that aren't null.
void GameSaveData::AfterRead() {
    ZephraGameSaveData::AfterRead();
    // A damaged or foreign file may have set these to null.
    if (!_currentLevel) _currentLevel = std::make_shared<LevelData>();
    for (const Currency currency : {Currency::Gems, Currency::Stars, Currency::Tickets, Currency::Energy})
        if (Get(currency) < 0) Set(currency, 0, "damaged_save");
    std::erase(_homeData, nullptr);
    std::erase_if(_specialEventsData, [](const auto& entry) { return !entry.second; });

    if (DataVersion > StructureVersion)
        engine::Log::Warning("Version of saved data is more than version of class. It may cause unexpected behaviour.");
    // The version is only ever raised. With a structure version of 1, a save of version 0 becomes
    // 1, while one of version 2 stays 2 and gives the warning on each read.
    DataVersion = std::max(DataVersion, StructureVersion);
}

void GameSaveData::Set(Currency currency, int amount, const std::string& placement) {
    SetCurrency(static_cast<int>(currency), amount, placement);
}
int GameSaveData::Change(Currency currency, int difference, const std::string& placement) {
    return ChangeCurrency(static_cast<int>(currency), difference, placement);
}

// Looks at the level in play, then the shared record, then the level's own event record, and the
// first match on an id decides. For the level in play only LevelReplay counts, so a replay is
// never unfinished here.
bool GameSaveData::IsUnfinishedLevel(const std::string& id) const {
    if (LevelName == id) return !LevelReplay;
    // A level that keeps a record of its own, or has failed to load, leaves that of the level before it.
    if (_currentLevel->LevelSceneName == id) return !IsCompletedLevel(id) || _reusedLevels.contains(id);
    // A record without a scene name counts as not started, because GetSpecialEventData can create
    // a record merely by being asked for it.
    const auto own = _specialEventsData.find(id);
    return own != _specialEventsData.end() && !own->second->LevelSceneName.empty() && !IsCompletedLevel(id);
}

void GameSaveData::ClearCurrentLevel(const std::string& id) {
    // Clears the record in place, so whoever holds the pointer from CurrentLevel sees the change
    // too.
    if (_currentLevel->LevelSceneName == id) _currentLevel->Clear();
}

// Also ends a reuse: the level stays completed until ReuseLevel offers it again. Completing an id
// twice counts once, because the ids form a set.
void GameSaveData::SaveCompletedLevel(const std::string& id) {
    LastCompletedLevel = id;
    _completedLevels.insert(id);
    _reusedLevels.erase(id);
}

// Counts from the ids in the settings, so a completed level that they don't list under this type
// is left out.
int GameSaveData::GetCompletedLevelsCount(game::LevelType type) const {
    const std::set<std::string>& ids = GameSettings::Instance().GetLevelIds(type);
    return static_cast<int>(
        std::count_if(ids.begin(), ids.end(), [this](const std::string& id) { return IsCompletedLevel(id); }));
}

int GameSaveData::GetLevelStars(const std::string& id) const {
    auto found = _levelsStars.find(id);
    return found == _levelsStars.end() ? 0 : found->second;
}

bool GameSaveData::WasTransactionGranted(const std::string& transaction) const {
    return std::ranges::find(_grantedTransactions, transaction) != _grantedTransactions.end();
}
// Doesn't look for the id first; WasTransactionGranted is there for that.
void GameSaveData::AddGrantedTransaction(const std::string& transaction, const std::string& productId) {
    // A purchase that drops off the list is granted again when this save replaces one that still lists it.
    constexpr std::size_t kept = 1000;
    if (_grantedTransactions.size() >= kept) {
        // The product goes first, because its key is the front id that the next line removes. An
        // older save may have no product for it, and then nothing is erased.
        _grantedProducts.erase(_grantedTransactions.front());
        _grantedTransactions.erase(_grantedTransactions.begin());
    }
    _grantedTransactions.push_back(transaction);
    _grantedProducts[transaction] = productId;
}

bool GameSaveData::HasRateAppImpressions() const {
    return framework::AppReviewService::Instance().HasImpressions() ||
           GameSettings::Instance().ShowRateAppAfterLevel < LevelNumber;
}

const std::string& GameSaveData::CloudSaveInstanceId() {
    // The id is part of the record, so a new one lasts only once the record has been saved.
    if (_cloudSaveInstanceId.empty()) _cloudSaveInstanceId = engine::Guid::New().ToString();
    return _cloudSaveInstanceId;
}

bool GameSaveData::KnowsCloudSave(const std::string& id) const {
    return std::ranges::any_of(KnownCloudSaves, [&](const auto& account) { return account.second.contains(id); });
}

// Together with SetGiftReached, this keeps a gift out of both sets at once: unlocking removes it
// from the reached ones, and an unlocked gift can't become reached.
void GameSaveData::SetGiftUnlocked(GiftType gift) {
    _reachedGifts.erase(gift);
    _unlockedGifts.insert(gift);
}
void GameSaveData::SetGiftUnlocked(int index) { SetGiftUnlocked(GameSettings::Instance().GetGiftType(index)); }

void GameSaveData::SetGiftReached(GiftType gift) {
    if (_unlockedGifts.contains(gift))
        engine::Log::Warning("Gift '" + engine::NameOf(gift) + "' is already unlocked.");
    else
        _reachedGifts.insert(gift);
}
void GameSaveData::SetGiftReached(int index) { SetGiftReached(GameSettings::Instance().GetGiftType(index)); }

const std::shared_ptr<city::CityData>& GameSaveData::CityData() {
    // Moving empties the older field, so the city has one owner and later calls return it at once.
    if (!_cityData) _cityData = std::move(_metaGameData);
    if (!_cityData) _cityData = std::make_shared<city::CityData>();
    return _cityData;
}

// The first call fixes the number, with -1 meaning not yet fixed. If 12 levels are completed then,
// the answer is still 12 when 20 are.
int GameSaveData::CompletedLevelsStartCountForBuildings() {
    if (_completedLevelsStartCountForBuildings < 0) _completedLevelsStartCountForBuildings = CompletedLevelsCount();
    return _completedLevelsStartCountForBuildings;
}

std::shared_ptr<home::HomeData> GameSaveData::GetHomeData(const std::string& id, bool createIfNotExists) {
    auto found = std::find_if(_homeData.begin(), _homeData.end(), [&](const auto& home) { return home->Id() == id; });
    if (found != _homeData.end()) return *found;
    // Adding the first home also makes IsHomeUnlocked true, so ask for creation only when the
    // player really gets the home.
    return createIfNotExists ? _homeData.emplace_back(std::make_shared<home::HomeData>(id)) : nullptr;
}

void GameSaveData::AddCollectedStuff(const engine::Guid& guid) {
    CollectedStuffChanged = true;
    _collectedStuff.insert(guid);
}

void GameSaveData::UpdateEnergyRestoredTime() { _energyRestoredTime = engine::Clock::UtcNow(); }
// Counts from the stored moment and not from now, so repeated steps add up without drift: 10:00
// with an offset of 600 becomes 10:10 at whatever time it is called.
void GameSaveData::UpdateEnergyRestoredTime(double offsetSeconds) {
    _energyRestoredTime = EnergyRestoredTime().AddSeconds(offsetSeconds);
}

int GameSaveData::GetEnergyPurchaseLevel(const std::string& purchaseId) const {
    auto found = _energyPurchaseLevels.find(purchaseId);
    return found == _energyPurchaseLevels.end() ? 0 : found->second;
}
// A missing purchase starts at 0, so its first increase gives level 1.
void GameSaveData::IncreaseEnergyPurchaseLevel(const std::string& purchaseId) { ++_energyPurchaseLevels[purchaseId]; }

std::shared_ptr<LevelData> GameSaveData::GetSpecialEventData(const std::string& levelSceneName) {
    // The reference points into the map, so the record created below is stored there. After
    // ClearSpecialEventData a holder of the old pointer keeps the old record, and the next call
    // here makes a new one.
    std::shared_ptr<LevelData>& data = _specialEventsData[levelSceneName];
    if (!data) data = std::make_shared<LevelData>();
    return data;
}

// The reference doesn't keep the tutorials alive. Ask again rather than store it, since the whole
// record can be replaced.
TutorialsData& GameSaveData::Tutorials() {
    if (!_tutorials) _tutorials = std::make_shared<TutorialsData>();
    return *_tutorials;
}

}  // namespace game

/*
 * Prepares the level queues and tables of the settings, and answers lookups in them.
 * UpdateLevelQueues drops unusable entries, sorts the buildings and fills the indexes by id and by
 * type that GetLevelSettings and GetLevelIds read, so it has to run before them.
 * InitializeLevelDictionaries builds those indexes from nothing, while UpdateLevelQueues alone
 * adds to them. The other lookups search the tables directly, mostly through small helpers that
 * decide what an index out of range or a missing record means.
 */
#include "game/core/data/GameSettings.h"

#include "engine/assets/Resources.h"
#include "engine/core/Errors.h"
#include "engine/data/Types.h"
#include "engine/maths/Random.h"
#include "game/core/data/GameSaveData.h"
#include "game/level/stages/data/DatingSettings.h"
#include "meta/city/data/BuildingSettings.h"

#include <algorithm>

namespace game {

REGISTER_TYPE(GameSettings)

namespace {

// Clamps the index instead of failing: with 3 rows, -1 gives row 0 and 7 gives row 2. An empty
// table has no row to fall back on, so it throws with the table's name.
template <class T>
const T& RowOf(const std::vector<T>& table, int index, const char* name) {
    if (table.empty()) throw engine::OutOfRange(name);
    return table[static_cast<std::size_t>(engine::Clamp(index, 0, static_cast<int>(table.size()) - 1))];
}

template <class List, class Value>
bool Contains(const List& list, const Value& value) {
    return std::find(list.begin(), list.end(), value) != list.end();
}

// Returns the first match, or null. Each record is dereferenced, which is why UpdateLevelQueues
// removes null entries from these tables. An empty value matches a record whose key is empty.
template <class Record>
std::shared_ptr<Record> FindBy(std::string Record::* key, std::string_view value,
                               const std::vector<std::shared_ptr<Record>>& records) {
    auto found =
        std::find_if(records.begin(), records.end(), [&](const auto& record) { return *record.*key == value; });
    return found == records.end() ? nullptr : *found;
}

/// The names that a list of "level/name" entries excludes for a level. An entry also applies to every level whose name
/// is a prefix of the entry's level.
std::vector<std::string> ExcludedFrom(std::string_view level, const std::vector<std::string>& entries) {
    std::vector<std::string> names;
    for (const std::string& entry : entries) {
        auto slash = entry.find('/');
        // Requires exactly one slash. For the level "Room1", both "Room1/Box" and "Room12/Box"
        // exclude "Box", while "Room1/a/b" is skipped.
        if (entry.starts_with(level) && slash != std::string::npos && entry.rfind('/') == slash)
            names.push_back(entry.substr(slash + 1));
    }
    return names;
}

}  // namespace

GameSettings::GameSettings() = default;
GameSettings::~GameSettings() = default;

GameSettings& GameSettings::Instance() { return engine::Settings<GameSettings>(); }

void GameSettings::FieldRules(engine::FieldTable& fields) {
    fields["_predefinedZoneStuff"].AssetOnly();
    fields["_predefinedZonePremiumStuff"].AssetOnly();
    fields["_testProgression"].Named("testProgresssion").AssetOnly();
    fields["_citySettings"].Former("_metaGameSettings");
}

// The order matters: null entries go first because sorting and indexing dereference what is left,
// and types are set before levels are filed by them. Levels that have left the queues stay in the
// index.
void GameSettings::UpdateLevelQueues() {
    // A null entry from remote config is dropped.
    for (auto* levels : {&MainLevels, &VipLevels, &SortingLevels, &BuildingLevels})
        std::erase_if(*levels, [](const auto& level) { return !level || level->Id.empty(); });
    std::erase(BuildingsSettings, nullptr);
    std::erase(HomeSettings, nullptr);
    std::erase(DatingLevels, nullptr);
    std::erase(SpecialEventsSettings.EventsSettings, nullptr);
    for (const auto& event : SpecialEventsSettings.EventsSettings)
        std::erase_if(event->LocationSettings.EventLevels, [](const auto& level) { return !level.Level; });

    // Has to precede the indexing, or a vip level could be filed under another type and be missing
    // from GetLevelIds for Vip.
    for (const auto& level : VipLevels) level->Type = LevelType::Vip;
    // Buildings with the same count keep their configured order. FindBy therefore meets the
    // building that unlocks earliest first.
    std::stable_sort(BuildingsSettings.begin(), BuildingsSettings.end(), [](const auto& a, const auto& b) {
        return a->CompletedLevelsCountToUnlock < b->CompletedLevelsCountToUnlock;
    });

    // A level that the index has already may be running, and keeps its record.
    const auto known = _levelsById;
    // Compares with the copy taken before the loops, not with the growing index. An id from an
    // earlier call is skipped, but if two new levels share an id, the later one replaces the
    // first, in the order main, vip, sorting, building, events.
    auto add = [&](const std::shared_ptr<LevelSettings>& level) {
        if (known.contains(level->Id)) return;
        _levelsById[level->Id] = level;
        _levelIdsByType[level->Type].insert(level->Id);
    };
    for (auto* levels : {&MainLevels, &VipLevels, &SortingLevels, &BuildingLevels})
        for (const auto& level : *levels) add(level);
    for (const auto& event : SpecialEventsSettings.EventsSettings)
        for (const auto& level : event->LocationSettings.EventLevels)
            if (level.Level) add(level.Level);
}

// With empty indexes no level counts as known, so all are filed anew and ids that left the queues
// vanish. Pointers handed out earlier keep their old records alive.
void GameSettings::InitializeLevelDictionaries() {
    _levelsById.clear();
    _levelIdsByType.clear();
    UpdateLevelQueues();
}

std::shared_ptr<LevelSettings> GameSettings::GetLevelSettings(const std::string& id) const {
    auto found = _levelsById.find(id);
    return found == _levelsById.end() ? nullptr : found->second;
}

const std::set<std::string>& GameSettings::GetLevelIds(LevelType type) const {
    // Gives a type without levels something to refer to, without adding an entry to the index.
    // References to the other sets end when InitializeLevelDictionaries clears them.
    static const std::set<std::string> none;
    auto found = _levelIdsByType.find(type);
    return found == _levelIdsByType.end() ? none : found->second;
}

LevelReward GameSettings::GetLevelReward(int levelSize) const {
    // Sizes count from 1, rows from 0: size 3 reads row 2. Sizes of 0 or less read row 0, and
    // those beyond the table read its last row.
    return RowOf(LevelsReward, levelSize <= 0 ? 0 : levelSize - 1, "_levelsReward");
}
GiftType GameSettings::GetGiftType(int index) const {
    // An index past the end keeps giving the last gift, also for the overloads in GameSaveData
    // that take an index.
    return RowOf(GiftsUnlockingOrder, index, "_giftsUnlockingOrder");
}
int GameSettings::GetGiftsProgressionTotalSteps(int index) const {
    return RowOf(GiftsUnlockingProgression, index, "_giftsUnlockingProgression");
}

bool GameSettings::IsSortingLevelFree() const {
    if (!IsSortingLevelAvailableForADs) return true;
    const GameSaveData* save = GameSaveData::Instance();
    // With a limit of 3, players who have completed 0, 1 or 2 sorting levels play free; from 3 on
    // they need a free level in stock. Without a save the answer is no.
    return save && (save->SortingLevelNumber < PlayFreeSortingBeforeLevel || save->FreeSortingLevelsNumber > 0);
}

std::vector<std::string> GameSettings::GetLevelExcludedStuff(std::string_view level) const {
    return ExcludedFrom(level, ExcludedStuff);
}
std::vector<std::string> GameSettings::GetLevelExcludedBoxes(std::string_view level) const {
    return ExcludedFrom(level, ExcludedBoxes);
}
std::vector<std::string> GameSettings::GetLevelExcludedStages(std::string_view level) const {
    return ExcludedFrom(level, ExcludedStages);
}

// Needs both the switch and the exact level name; unlike in the exclusion lists, a prefix isn't
// enough.
bool GameSettings::IsAutoReorderEnabled(std::string_view level) const {
    return EnableAutoReorderBox && Contains(AutoReorderBoxLevels, level);
}
bool GameSettings::IsBoxRewardedV2Enabled(std::string_view level) const {
    return EnableBoxRewardedV2 && Contains(BoxRewardedV2Levels, level);
}

// An entry is the object's id, a colon and three digits, hence the 4 extra characters: "vase:312"
// gives {3, 1, 2} for "vase".
std::optional<std::array<int, 3>> GameSettings::GetNewVariantsOrder(std::string_view objectId) const {
    for (std::string_view entry : ReorderVariants) {
        // The length is compared first, which keeps the index of the colon and of the digits
        // inside the entry.
        if (entry.size() != objectId.size() + 4 || !entry.starts_with(objectId) || entry[objectId.size()] != ':')
            continue;
        std::array<int, 3> order{};
        for (std::size_t i = 0; i < 3; ++i) order[i] = entry[objectId.size() + 1 + i] - '0';
        // Accepts each of 1, 2 and 3 exactly once, so "112" or a letter is refused. That ends the
        // search, and a later entry for the same object isn't tried.
        if (std::is_permutation(order.begin(), order.end(), std::array{1, 2, 3}.begin())) return order;
        return std::nullopt;
    }
    return std::nullopt;
}

bool GameSettings::NeedShowNoAdsScreen(int level) const { return Contains(NoAdsScreenLevels, level); }
bool GameSettings::NeedShowVipStoreScreen(int level) const { return Contains(VipStoreScreenLevels, level); }
bool GameSettings::IsProductRemoveAds(std::string_view productId) const {
    return Contains(RemoveAdsProductIds, productId);
}

std::shared_ptr<city::BuildingSettings> GameSettings::FindBuildingSettings(std::string_view id) const {
    return FindBy(&city::BuildingSettings::Id, id, BuildingsSettings);
}
std::shared_ptr<city::BuildingSettings> GameSettings::FindBuildingSettingsForEvent(std::string_view eventId) const {
    return FindBy(&city::BuildingSettings::SpecialEventId, eventId, BuildingsSettings);
}
std::shared_ptr<city::BuildingSettings> GameSettings::FindBuildingSettingsForLevel(std::string_view levelId) const {
    return FindBy(&city::BuildingSettings::UnlockLevelId, levelId, BuildingsSettings);
}

// Throws for an unknown id, where the building and dating lookups return null, so callers can use
// the result unchecked.
std::shared_ptr<home::HomeSettings> GameSettings::GetHomeSettings(std::string_view id) const {
    if (auto home = FindBy(&home::HomeSettings::Id, id, HomeSettings)) return home;
    throw engine::KeyNotFound("Missing HomeSettings with id '" + std::string(id) + "'");
}

std::shared_ptr<DatingSettings> GameSettings::GetLevelDatingSettings(std::string_view level) const {
    return FindBy(&DatingSettings::Level, level, DatingLevels);
}

// RowOf holds the drawn index within the list, and throws if there are no conversations to choose
// from.
home::Conversation GameSettings::GetRandomDatingConversation() const {
    return RowOf(DatingConversations, engine::Random::Int(0, static_cast<int>(DatingConversations.size())),
                 "_datingConversations");
}

}  // namespace game

/*
 * Answers questions about the event settings: durations, intervals and prices by the number of
 * completed levels, levels by id or position, and events by id. Lookups that find nothing give
 * null or -1, and callers have to test for that.
 */
#include "meta/events/data/SpecialEventsSettings.h"

#include "engine/data/Fields.h"
#include "framework/extensions/Chance.h"

#include <algorithm>

namespace events {

// Entry n belongs to n completed levels, and the ends of the list cover the rest. With {10, 20,
// 30}, 0 and 1 give 10, 2 gives 20 and 5 gives 30. The empty list is handled first, as
// `std::clamp` needs an upper bound not below the lower one.
template <class T>
static T EntryFor(const std::vector<T>& list, int completedLevels) {
    if (list.empty()) return 0;
    return list[static_cast<std::size_t>(std::clamp(completedLevels, 1, static_cast<int>(list.size())) - 1)];
}

float SpecialEventLocationSettings::GetLevelLockDuration(int completedLevels) const {
    return EntryFor(LevelLockDurations, completedLevels);
}
float SpecialEventLocationSettings::GetLevelUnlockInterval(int completedLevels) const {
    return EntryFor(LevelUnlockIntervals, completedLevels);
}
int SpecialEventLocationSettings::GetLevelUnlockPrice(int completedLevels) const {
    return EntryFor(LevelUnlockPrices, completedLevels);
}

int SpecialEventLocationSettings::IndexOfLevel(std::string_view levelId) const {
    const auto found = std::ranges::find_if(EventLevels, [&](const auto& level) { return level.Level->Id == levelId; });
    return found == EventLevels.end() ? -1 : static_cast<int>(found - EventLevels.begin());
}
const SpecialEventLevelSettings* SpecialEventLocationSettings::FindLevelSettings(int index) const {
    // The range test also turns the -1 of IndexOfLevel into null.
    return index >= 0 && index < GetLevelsCount() ? &EventLevels[static_cast<std::size_t>(index)] : nullptr;
}
const SpecialEventLevelSettings* SpecialEventLocationSettings::FindLevelSettings(std::string_view levelId) const {
    return FindLevelSettings(IndexOfLevel(levelId));
}

void SpecialEventReward::FieldRules(engine::FieldTable& fields) { fields["_rewardGuidText"].Named("_rewardGuid"); }

std::shared_ptr<SpecialEventSettings> SpecialEventsSettings::FindEventSettings(std::string_view id) const {
    const auto found = std::ranges::find_if(EventsSettings, [&](const auto& event) { return event->Id == id; });
    return found == EventsSettings.end() ? nullptr : *found;
}
home::Conversation SpecialEventsSettings::GetRandomEventVipConversation() const {
    return framework::RandomOrDefault(EventVipConversations);
}

}  // namespace events

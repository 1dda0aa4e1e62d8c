/*
 * Derives locks, rewards and the end of an event from two shared records: the planned settings and
 * the player's save data. The event and its location hold the same save record, so a level
 * completed through the location counts for the event at once. CreateSpecialEvent joins the saved
 * id to its settings.
 */
#include "meta/events/location/SpecialEvent.h"

#include "engine/core/Clock.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"
#include "meta/events/data/SpecialEventSaveData.h"

#include <algorithm>

namespace events {

// ---- The levels

SpecialEventLocation::SpecialEventLocation(std::shared_ptr<const SpecialEventSettings> settings,
                                           std::shared_ptr<SpecialEventSaveData> data)
    : _settings(std::move(settings)), _data(std::move(data)) {}

bool SpecialEventLocation::IsContainsLevel(const std::string& levelId) const {
    return std::ranges::any_of(_settings->LocationSettings.EventLevels,
                               [&](const auto& level) { return level.Level->Id == levelId; });
}
bool SpecialEventLocation::IsAllLevelCompleted() const {
    return _data->locationSaveData.completedLevelsCount >=
           static_cast<int>(_settings->LocationSettings.EventLevels.size());
}
void SpecialEventLocation::CompleteActiveLevel() {
    ++_data->locationSaveData.completedLevelsCount;
    // This moment is the base from which the next level's lock is measured.
    _data->locationSaveData.lastCompletedLevelDateTime = engine::Clock::UtcNow();
}

engine::DateTime SpecialEventLocation::NextLevelUnlockDateTime() const {
    const int completed = _data->locationSaveData.completedLevelsCount;
    const std::vector<float>& durations = _settings->LocationSettings.LevelLockDurations;
    // The first level has no predecessor to wait for, and without durations nothing is locked, so
    // the default time is returned.
    if (completed == 0 || durations.empty()) return {};
    // The first duration follows the first completed level, and the last one repeats when the list
    // is shorter: with 3 durations and 5 completed levels, index 4 becomes 2.
    const auto index = std::min<std::size_t>(static_cast<std::size_t>(completed) - 1, durations.size() - 1);
    return _data->locationSaveData.lastCompletedLevelDateTime.AddSeconds(durations[index]);
}

std::shared_ptr<const SpecialEventReward> SpecialEventLocation::GetCurrentReward() const {
    // The last reward waits on the last level, the others evenly before it.
    const std::vector<SpecialEventReward>& rewards = _settings->Rewards;
    const int levels = static_cast<int>(_settings->LocationSettings.EventLevels.size());
    if (levels == 0) return nullptr;
    const int levelsLeft = levels - _data->locationSaveData.completedLevelsCount;
    // With 10 levels and 4 rewards the step is 2.5, so going backwards the places are 0, 2, 5 and
    // 7 levels before the end. Those rewards come up after 10, 8, 5 and 3 completed levels.
    const float step = static_cast<float>(levels) / static_cast<float>(rewards.size());
    float sum = 0;
    int place = 0;
    for (std::size_t i = rewards.size(); i-- > 0;) {
        // The returned pointer shares ownership of the settings, so the reward inside them stays
        // valid as long as the caller holds it.
        if (place == levelsLeft) return {_settings, &rewards[i]};
        while (static_cast<int>(sum) == place) sum += step;
        place = static_cast<int>(sum);
    }
    return nullptr;
}

// ---- The event

SpecialEvent::SpecialEvent(std::shared_ptr<const SpecialEventSettings> settings,
                           std::shared_ptr<SpecialEventSaveData> data)
    : SpecialEventLocation(settings, data), _settings(std::move(settings)), _data(std::move(data)) {}

std::shared_ptr<SpecialEvent> SpecialEvent::CreateSpecialEvent() {
    const std::shared_ptr<SpecialEventSaveData>& data = game::GameSaveData::Instance()->SpecialEvent;
    // A save without an event gives null, as does an id that is not found below; callers must
    // check for it.
    if (!data) return nullptr;
    const auto& all = game::GameSettings::Instance().SpecialEventsSettings.EventsSettings;
    const auto settings = std::ranges::find_if(all, [&](const auto& one) { return one->Id == data->id; });
    return settings == all.end() ? nullptr : std::make_shared<SpecialEvent>(*settings, data);
}

const std::string& SpecialEvent::Id() const { return _data->id; }
bool SpecialEvent::IsOver() const {
    // The event is over from the exact end time on, even with levels left.
    return engine::Clock::UtcNow() >= _data->activationDateTime.AddSeconds(_settings->Duration) ||
           SpecialEventLocation.IsAllLevelCompleted();
}

}  // namespace events

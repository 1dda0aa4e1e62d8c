/*
 * Keeps a player's progress along the levels in the save record and derives the active level's
 * lock from it. Changes go to the record first, then through SetNextLevelUnlockDateTime, which
 * starts a wait if the time is still ahead; the wait ends by raising LevelUnlocked. The snapshot
 * for the screens stays behind on purpose: changes only mark it dirty until UpdateStateData is
 * called. Rewards are placed once, at construction.
 */
#include "meta/events/location/SpecialEventLocation.h"

#include "engine/time/Clock.h"

#include <algorithm>
#include <ranges>

namespace events {

using engine::Clock;
using engine::DateTime;

/// Puts the last reward on the last level and spreads the others evenly before it. Surplus rewards get negative
/// indices.
static SpecialEventLocation::RewardMap PlaceRewards(const std::vector<SpecialEventReward>& rewards, int levelsCount) {
    SpecialEventLocation::RewardMap byLevel;
    // Without levels the step would be 0 and the inner loop below would never end.
    if (levelsCount == 0 || rewards.empty()) return byLevel;
    const float step = static_cast<float>(levelsCount) / static_cast<float>(rewards.size());
    float sum = 0;
    for (const SpecialEventReward& reward : std::views::reverse(rewards)) {
        const int levelsFromEnd = static_cast<int>(sum);
        // With 10 levels and 4 rewards the step is 2.5 and the indices are 9, 7, 4 and 2. With 2
        // levels and 4 rewards the step is 0.5; the inner loop still gives each reward its own
        // index: 1, 0, -1, -2.
        byLevel[levelsCount - 1 - levelsFromEnd] = std::make_shared<SpecialEventReward>(reward);
        while (static_cast<int>(sum) == levelsFromEnd) sum += step;
    }
    return byLevel;
}

SpecialEventLocation::SpecialEventLocation(std::shared_ptr<const SpecialEventSettings> event,
                                           std::shared_ptr<SpecialEventLocationSaveData> saveData)
    : _event(std::move(event)),
      _saveData(std::move(saveData)),
      _rewardsByLevel(PlaceRewards(_event->Rewards, Settings().GetLevelsCount())) {
    // Resumes the wait for a level that was still locked when the progress was saved.
    SetNextLevelUnlockDateTime(GetNextLevelUnlockDateTime());
    UpdateStateData();
}

void SpecialEventLocation::Release() {
    // Subscribers go first, so that nothing is left to notify if cancelling resumes a wait.
    LevelUnlocked.Clear();
    _cancellationTokenSource.Cancel();
}

// Progress.

std::shared_ptr<game::LevelSettings> SpecialEventLocation::ActiveLevelSettings() const {
    const SpecialEventLevelSettings* level = Settings().FindLevelSettings(ActiveLevelIdx());
    return level ? level->Level : nullptr;
}
std::string SpecialEventLocation::GetLevelId(int levelIndex) const {
    const SpecialEventLevelSettings* level = Settings().FindLevelSettings(levelIndex);
    return level ? level->Level->Id : std::string();
}
float SpecialEventLocation::Progress() const {
    // Also covers a strip without levels, where the division below would be by zero.
    if (IsAllLevelCompleted()) return 1;
    return static_cast<float>(CompletedLevelsCount()) / static_cast<float>(Settings().GetLevelsCount());
}
bool SpecialEventLocation::IsLevelCompleted(const game::LevelSettings& level) const {
    return Settings().IndexOfLevel(level.Id) < CompletedLevelsCount();
}

void SpecialEventLocation::CompleteActiveLevel() {
    ++_saveData->completedLevelsCount;
    _saveData->lastCompletedLevelDateTime = Clock::UtcNow();
    // The count and the completion time must both be written before this, as the new unlock time
    // is calculated from them.
    SetNextLevelUnlockDateTime(GetNextLevelUnlockDateTime());
    _isDirty = true;
}

void SpecialEventLocation::UpdateStateData() {
    // The earlier time agrees with IsLevelUnlocked when the clock is set back after a paid unlock.
    _stateData = {.activeLevelIdx = ActiveLevelIdx(),
                  .nextLevelUnlockDateTime = std::min(_nextLevelUnlockDateTime, GetNextLevelUnlockDateTime())};
    _isDirty = false;
}

// The lock.

bool SpecialEventLocation::IsLevelUnlocked() const {
    // The second test keeps a paid unlock valid when the clock is set back.
    const DateTime now = Clock::UtcNow();
    return _nextLevelUnlockDateTime < now || GetNextLevelUnlockDateTime() < now;
}

DateTime SpecialEventLocation::GetNextLevelUnlockDateTime() const {
    // The first level has no predecessor, so it is open from the start.
    if (CompletedLevelsCount() <= 0) return DateTime::Min;
    return _saveData->lastCompletedLevelDateTime.AddSeconds(Settings().GetLevelLockDuration(CompletedLevelsCount()));
}

void SpecialEventLocation::SetNextLevelUnlockDateTime(DateTime time) {
    // Setting the same time again must not start a second wait, which would raise LevelUnlocked
    // twice.
    if (time == _nextLevelUnlockDateTime) return;
    _nextLevelUnlockDateTime = time;
    // A time that has already passed starts no wait and therefore raises no event.
    if (time > Clock::UtcNow()) _syncTask = SyncLocationLevelLockState(_cancellationTokenSource.Token());
}

void SpecialEventLocation::UnlockLevel() {
    // Puts the time derived from the record far in the past, so the level stays open after the
    // save is loaded again. It also opens the level at once, although the time set next is not yet
    // strictly before now.
    _saveData->lastCompletedLevelDateTime = DateTime::Min;
    SetNextLevelUnlockDateTime(Clock::UtcNow());
    _isDirty = true;
}

void SpecialEventLocation::ChangeNextLevelUnlockDateTime(float seconds) {
    // Moves the completion time rather than the lock's length, so the change is kept in the save
    // record. A level completed at 12:00 with a 300-second lock opens at 12:04 after a change of
    // -60.
    _saveData->lastCompletedLevelDateTime = _saveData->lastCompletedLevelDateTime.AddSeconds(seconds);
    SetNextLevelUnlockDateTime(GetNextLevelUnlockDateTime());
    _isDirty = true;
}

void SpecialEventLocation::ResumeUnlockWaitIfNeeded() {
    const bool isWaiting = _syncTask && !_syncTask.IsOver();
    // The check for a running wait keeps repeated calls from stacking up waits for the same level.
    if (!isWaiting && !IsLevelUnlocked()) _syncTask = SyncLocationLevelLockState(_cancellationTokenSource.Token());
}

engine::Task<> SpecialEventLocation::SyncLocationLevelLockState(engine::CancellationToken token) {
    co_await engine::DelayUntil(_nextLevelUnlockDateTime, token);
    // A cancelled token means that this location may no longer exist.
    if (!token.IsCancelled()) LevelUnlocked(*this);
}

// Rewards.

std::shared_ptr<const SpecialEventReward> SpecialEventLocation::GetReward(int levelIndex) const {
    const auto found = _rewardsByLevel.find(levelIndex);
    return found == _rewardsByLevel.end() ? nullptr : found->second;
}
std::shared_ptr<const SpecialEventReward> SpecialEventLocation::GetReward(const game::LevelSettings& level) const {
    return GetReward(Settings().IndexOfLevel(level.Id));
}

}  // namespace events

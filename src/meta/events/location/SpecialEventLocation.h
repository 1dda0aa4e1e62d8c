#pragma once

#include "engine/core/Event.h"
#include "engine/tasks/Cancellation.h"
#include "engine/tasks/Task.h"
#include "engine/time/DateTime.h"
#include "meta/events/data/SpecialEventSaveData.h"
#include "meta/events/data/SpecialEventsSettings.h"

#include <map>
#include <memory>
#include <string>

namespace events {

/// The model of an event's strip of levels. They are played strictly in order, each stays locked for a while after the
/// one before it, and some carry a reward. All times are UTC.
class SpecialEventLocation {
public:
    /// Whether the player is in the location or on the way. Not saved.
    enum class State { None, Opening, Opened, Closing, Closed };
    /// What the screens last showed. They animate from it to the model's present state.
    struct Data {
        int activeLevelIdx = 0;
        engine::DateTime nextLevelUnlockDateTime;
    };
    using RewardMap = std::map<int, std::shared_ptr<const SpecialEventReward>>;

    /// Writes directly into `saveData`.
    SpecialEventLocation(std::shared_ptr<const SpecialEventSettings> event,
                         std::shared_ptr<SpecialEventLocationSaveData> saveData);
    ~SpecialEventLocation() { Release(); }
    /// Cancels the pending unlock waits and drops the subscribers.
    void Release();

    State ActiveState = State::None;
    const SpecialEventLocationSettings& Settings() const { return _event->LocationSettings; }
    /// The host, who is the customer of every level.
    const std::string& CharacterId() const { return _event->CharacterId; }

    // Progress.
    int CompletedLevelsCount() const { return _saveData->completedLevelsCount; }
    int ActiveLevelIdx() const { return CompletedLevelsCount(); }
    /// The level to play next; null when none remains.
    std::shared_ptr<game::LevelSettings> ActiveLevelSettings() const;
    std::string ActiveLevelId() const { return GetLevelId(ActiveLevelIdx()); }
    /// Empty for an index outside the strip.
    std::string GetLevelId(int levelIndex) const;
    /// From 0 to 1.
    float Progress() const;
    bool IsAllLevelCompleted() const { return CompletedLevelsCount() >= Settings().GetLevelsCount(); }
    /// A level that is not part of the event counts as completed.
    bool IsLevelCompleted(const game::LevelSettings& level) const;
    void CompleteActiveLevel();

    // The lock of the active level.
    /// Raised once an awaited unlock time has passed. A wait is not withdrawn when the time changes, so subscribers
    /// check `IsLevelUnlocked` themselves.
    engine::Event<SpecialEventLocation&> LevelUnlocked;
    bool IsLevelUnlocked() const;
    engine::DateTime NextLevelUnlockDateTime() const { return _nextLevelUnlockDateTime; }
    void SetNextLevelUnlockDateTime(engine::DateTime time);
    /// The unlock time that follows from the save record.
    engine::DateTime GetNextLevelUnlockDateTime() const;
    void UnlockLevel();
    /// Negative seconds shorten the wait.
    void ChangeNextLevelUnlockDateTime(float seconds);
    /// Waits again for a level that a clock set back has locked a second time.
    void ResumeUnlockWaitIfNeeded();

    // Rewards, by level index. Each lookup gives null for a level without one.
    const RewardMap& Rewards() const { return _rewardsByLevel; }  ///< unused
    std::shared_ptr<const SpecialEventReward> GetReward(int levelIndex) const;
    std::shared_ptr<const SpecialEventReward> GetReward(const game::LevelSettings& level) const;  ///< unused
    /// The reward of the level completed last.
    std::shared_ptr<const SpecialEventReward> GetCurrentReward() const { return GetReward(CompletedLevelsCount() - 1); }

    // The screens' snapshot.
    const Data& StateData() const { return _stateData; }
    /// Progress or unlock time has changed since the snapshot was taken.
    bool IsDirty() const { return _isDirty; }
    void UpdateStateData();

private:
    engine::Task<> SyncLocationLevelLockState(engine::CancellationToken token);

    std::shared_ptr<const SpecialEventSettings> _event;
    std::shared_ptr<SpecialEventLocationSaveData> _saveData;
    RewardMap _rewardsByLevel;
    engine::DateTime _nextLevelUnlockDateTime;
    engine::CancellationSource _cancellationTokenSource;
    engine::Task<> _syncTask;  ///< the unlock wait started last
    Data _stateData;
    bool _isDirty = false;
};

}  // namespace events

#pragma once

#include "engine/core/DateTime.h"

#include <memory>
#include <string>

namespace events {

struct SpecialEventReward;
struct SpecialEventSaveData;
struct SpecialEventSettings;

/// A strip of levels that the player goes along in order. On some of them waits a reward.
class SpecialEventLocation {
public:
    /// How the player stands to it.
    enum class State { None, Opening, Opened, Closing, Closed };

    SpecialEventLocation(std::shared_ptr<const SpecialEventSettings> settings,
                         std::shared_ptr<SpecialEventSaveData> data);

    State ActiveState = State::None;

    bool IsContainsLevel(const std::string& levelId) const;
    bool IsAllLevelCompleted() const;
    void CompleteActiveLevel();
    /// In UTC, when the next level can be played.
    engine::DateTime NextLevelUnlockDateTime() const;
    /// That of the level completed last, or none.
    std::shared_ptr<const SpecialEventReward> GetCurrentReward() const;

private:
    std::shared_ptr<const SpecialEventSettings> _settings;
    std::shared_ptr<SpecialEventSaveData> _data;
};

/// An event that the player takes part in: what is planned, and how far he is.
class SpecialEvent {
public:
    SpecialEvent(std::shared_ptr<const SpecialEventSettings> settings, std::shared_ptr<SpecialEventSaveData> data);
    /// The one that the save tells of. None when it tells of none, or of one that the settings no longer know.
    static std::shared_ptr<SpecialEvent> CreateSpecialEvent();

    events::SpecialEventLocation SpecialEventLocation;

    const std::string& Id() const;
    /// Its time is up, or all its levels are completed.
    bool IsOver() const;

private:
    std::shared_ptr<const SpecialEventSettings> _settings;
    std::shared_ptr<SpecialEventSaveData> _data;
};

}  // namespace events

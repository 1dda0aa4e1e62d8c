#pragma once

#include "engine/time/DateTime.h"
#include "meta/events/data/SpecialEventSaveData.h"
#include "meta/events/data/SpecialEventsSettings.h"
#include "meta/events/location/SpecialEventLocation.h"

#include <memory>
#include <string>

namespace events {

/// A running event: its settings, its save record and the model of its location.
class SpecialEvent : public std::enable_shared_from_this<SpecialEvent> {
public:
    /// Rebuilds the event of the save. Null when the save has none. A saved event that has left the settings is
    /// removed from the save.
    static std::shared_ptr<SpecialEvent> CreateSpecialEvent();
    /// Starts an event now and puts its record into the save. Null for an unknown id.
    static std::shared_ptr<SpecialEvent> CreateSpecialEvent(const std::string& eventId);

    SpecialEvent(std::shared_ptr<const SpecialEventSettings> settings, std::shared_ptr<SpecialEventSaveData> saveData);
    void Release() { SpecialEventLocation.Release(); }

    events::SpecialEventLocation SpecialEventLocation;
    /// Shared ownership for screens, which can outlive the controller's reference to the event.
    std::shared_ptr<events::SpecialEventLocation> ShareLocation() {
        return {shared_from_this(), &SpecialEventLocation};
    }

    const std::string& Id() const { return _settings->Id; }
    const SpecialEventSettings& Settings() const { return *_settings; }
    const SpecialEventSaveData& SaveData() const { return *_saveData; }  ///< unused
    /// In UTC.
    engine::DateTime ExpirationDate() const { return _saveData->activationDateTime.AddSeconds(_settings->Duration); }
    /// In seconds; negative once the event is over.
    float RemainingTime() const;

private:
    std::shared_ptr<const SpecialEventSettings> _settings;
    std::shared_ptr<SpecialEventSaveData> _saveData;
};

}  // namespace events

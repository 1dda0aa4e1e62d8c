/*
 * Builds the model of a running event from its settings, found by id, and its record in the save.
 * Starting an event writes a fresh record and then takes the same path as resuming one, so both
 * give an object that shares the save's own record.
 */
#include "meta/events/SpecialEvent.h"

#include "engine/core/Log.h"
#include "engine/time/Clock.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"

namespace events {

static std::shared_ptr<SpecialEventSettings> FindSettings(const std::string& eventId) {
    return game::GameSettings::Instance().SpecialEventsSettings.FindEventSettings(eventId);
}

std::shared_ptr<SpecialEvent> SpecialEvent::CreateSpecialEvent() {
    std::shared_ptr<SpecialEventSaveData>& saved = game::GameSaveData::Instance()->SpecialEvent;
    if (!saved) return nullptr;
    if (auto settings = FindSettings(saved->id)) return std::make_shared<SpecialEvent>(std::move(settings), saved);
    engine::Log::Warning("The saved special event '" + saved->id + "' is no longer in the settings.");
    // `saved` refers to the save's own pointer, so this removes the record there.
    saved = nullptr;
    return nullptr;
}

std::shared_ptr<SpecialEvent> SpecialEvent::CreateSpecialEvent(const std::string& eventId) {
    if (eventId.empty() || !FindSettings(eventId)) return nullptr;
    game::GameSaveData::Instance()->SpecialEvent = std::make_shared<SpecialEventSaveData>(
        SpecialEventSaveData{.id = eventId, .activationDateTime = engine::Clock::UtcNow()});
    return CreateSpecialEvent();
}

// The location is declared first and so is built before the moves empty both parameters. Its
// pointer to `locationSaveData` shares ownership of the whole record.
SpecialEvent::SpecialEvent(std::shared_ptr<const SpecialEventSettings> settings,
                           std::shared_ptr<SpecialEventSaveData> saveData)
    : SpecialEventLocation(settings, {saveData, &saveData->locationSaveData}),
      _settings(std::move(settings)),
      _saveData(std::move(saveData)) {}

float SpecialEvent::RemainingTime() const {
    return static_cast<float>((ExpirationDate() - engine::Clock::UtcNow()).TotalSeconds());
}

}  // namespace events

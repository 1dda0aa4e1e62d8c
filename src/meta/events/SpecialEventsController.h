#pragma once

#include "engine/assets/Asset.h"
#include "engine/core/Event.h"
#include "engine/tasks/Routine.h"
#include "engine/tasks/Task.h"
#include "engine/time/DateTime.h"
#include "framework/config/Singleton.h"
#include "meta/events/SpecialEvent.h"
#include "meta/events/data/SpecialEventViewContent.h"

#include <memory>
#include <set>
#include <string>
#include <vector>

namespace events {

class SpecialEventViewSettings;

/// Decides which special events are unlocked, which one runs and when it ends.
///
/// - An event is *unlocked* when its conditions hold and it has never run. The first unlocked one is offered.
/// - The *active* event is the one that runs. It ends when its time is up or its last level is won.
/// - An event that ends while its location is open stays *cached* until the player leaves, so its screens keep working.
/// - The *current* event is the active one, or else the cached one. No other event starts while there is one.
/// - The *view content* holds the downloaded pictures of the current event, or else of the one to be offered: the first
///   unlocked one in the city, and the host's in a building.
/// - A reward is *owed* from the moment its level is won until the player has received it. The save remembers that.
///
/// The game manager initializes the controller and reports won levels and loaded locations. The home map asks for a new
/// unlock scan. The screens and the HUD listen to its events and set the location's state.
class SpecialEventsController final : public framework::Singleton<SpecialEventsController> {
public:
    engine::Event<SpecialEvent*> ActiveEventChanged;
    engine::Event<SpecialEventViewContent*> EventContentStateChanged;
    engine::Event<SpecialEventLocation::State> EventLocationStateChanged;
    engine::Event<const std::vector<std::string>&> UnlockedEventsChanged;

    /// Resumes the save's event, ends it if it is over, and otherwise looks for unlocked ones.
    void Initialize();
    /// Forgets everything about the present save, before another one replaces it. Completes nothing.
    void Deinit();
    bool IsSpecialEventsAvailable() const { return _isInitialized; }  ///< unused

    // Unlocking and activation.
    /// In development builds, an event that heads the unlocked list whatever its conditions.
    std::string DebugUnlockedEvent;
    const std::vector<std::string>& UnlockedEvents() const { return _unlockedEvents; }
    bool IsUnlockSpecialEventAvailable() const { return !_unlockedEvents.empty(); }
    bool IsUnlocked(const std::string& eventId) const;
    /// The event is unlocked, and there is no current event.
    bool CanBeOffered(const std::string& eventId) const { return IsUnlocked(eventId) && !ActualActiveEvent(); }
    /// The event may be offered now: its view content has arrived, too.
    bool IsSpecialEventAvailable(const std::string& eventId) const;
    /// Downloads the view content of an unlocked event that is about to be offered, in place of another event's.
    /// EventContentStateChanged tells when it has arrived.
    void PrepareOffer(const std::string& eventId);
    /// Runs the unlock scan unless there is a current event.
    void UnlockNextSpecialEventIfNeededAndPossible();
    /// Does nothing while there is a current event, or for an unknown id.
    void ActivateSpecialEvent(std::string id, bool openLocation, bool loadLocation);

    // The current event. Each may be null.
    SpecialEvent* ActiveEvent() const { return _activeEvent.get(); }
    SpecialEvent* CachedActiveEvent() const { return _cachedActiveEvent.get(); }
    SpecialEvent* ActualActiveEvent() const { return _activeEvent ? ActiveEvent() : CachedActiveEvent(); }
    SpecialEventViewContent* ActiveEventViewContent() const { return _activeEventViewContent.Get(); }
    /// The view content, if it is that event's.
    SpecialEventViewContent* ViewContentOf(const std::string& eventId) const {
        return eventId == _contentEventId ? ActiveEventViewContent() : nullptr;
    }
    std::shared_ptr<SpecialEventViewSettings> GetActiveEventViewSettings() const;
    void ClearCachedSpecialEventIfNeeded();

    // Its levels and rewards.
    bool IsSpecialEventLevel(const std::string& levelId) const;
    void CompleteEventLocationLevel();
    /// The oldest owed reward, or null.
    std::shared_ptr<const SpecialEventReward> NextOwedReward() const;
    /// The player has collected the reward's item: makes its skin available at home and settles the debt.
    void EventRewardReceived(const SpecialEventReward& reward);
    /// Gives item and skin without a gift screen, unless the reward has been received already.
    void GrantRewardIfOwed(const SpecialEventReward& reward);

    // Its location.
    void SetEventLocationState(SpecialEventLocation::State state);
    /// A city screen has been shown; `screenName` is the name of its scene.
    void LocationLoaded(const std::string& screenName);
    /// The location is open or opening.
    bool IsSpecialEventLocationActive() const;
    /// The location is open, opening or closing.
    bool IsSpecialEventTransitionActive() const;

    // Events that are offered inside a building.
    /// Empty when the level is not a building's unlock level.
    static std::string FindSpecialEventIdForLevel(const std::string& levelId);
    static std::shared_ptr<SpecialEventSettings> FindSpecialEventSettingsForLevel(const std::string& levelId);
    bool IsAnyUnlockedEventLinkedWithBuilding(const std::string& buildingId) const;

    /// "30:04:05" with total hours for a positive span, otherwise minutes and seconds only.
    static std::string GetFormattedTime(engine::TimeSpan span);

private:
    void TryFindAvailableSpecialEventIds();
    void SetActiveEvent(std::shared_ptr<SpecialEvent> event);
    engine::Routine EventUpdate();
    void CheckActiveEvent();
    void CompleteEvent();
    SpecialEventLocation::State LocationState() const;

    void TryDownloadEventContent(const std::string& eventId);
    void OnDownloadEnded(const std::string& eventId, const engine::Task<engine::Ref<SpecialEventViewContent>>& task);
    void SetViewContent(SpecialEventViewContent* content);
    void DropViewContent();

    std::shared_ptr<SpecialEvent> _activeEvent;
    std::shared_ptr<SpecialEvent> _cachedActiveEvent;
    std::vector<std::string> _unlockedEvents;
    engine::Asset<SpecialEventViewContent> _activeEventViewContent;
    std::string _contentEventId;       ///< the event whose view content is here or wanted; other downloads are ignored
    std::set<std::string> _downloads;  ///< events whose content is in flight
    engine::RoutineHandle _eventUpdateRoutine;
    bool _isInitialized = false;
};

}  // namespace events

/*
 * Takes special events through their life: a scan finds unlocked ones, activation writes one to
 * the save, a routine watches its time, and completion leads to the next scan. SetActiveEvent and
 * CompleteEvent can call each other within one call, so code after them has to look at the current
 * event again. Completion depends on the location's state, which is stored in the event itself and
 * must be read before the event is let go. Downloads run alongside and are matched to the wanted
 * event by id when they end.
 */
#include "meta/events/SpecialEventsController.h"

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/data/Types.h"
#include "engine/text/Culture.h"
#include "game/core/analytics/AnalyticsHelper.h"
#include "game/core/content/AddressableHelper.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"
#include "game/core/flow/GameManager.h"
#include "meta/city/data/BuildingSettings.h"
#include "meta/city/screen/MainCityScreen.h"
#include "meta/events/SpecialEventsViewLibrary.h"
#include "meta/home/HomeUtils.h"
#include "meta/home/data/HomeData.h"

#include <algorithm>
#include <optional>

namespace events {

using game::GameSaveData;
using game::GameSettings;
using State = SpecialEventLocation::State;
using ContentTask = engine::Task<engine::Ref<SpecialEventViewContent>>;

void SpecialEventsController::Initialize() {
    const std::shared_ptr<SpecialEvent> event = SpecialEvent::CreateSpecialEvent();
    // The game goes on in a room of the event, which leads back to the event's own screen. This comes first, because an
    // event that is over ends as soon as it is set, and is then kept only if its location is open.
    const GameSaveData& save = *GameSaveData::Instance();
    if (event && !save.LevelName.empty() && save.LevelType == game::LevelType::SpecialEvent)
        event->SpecialEventLocation.ActiveState = State::Opened;
    SetActiveEvent(event);
    // The routine started above looks only at the time. This catches an event whose levels are all
    // won while time is left.
    CheckActiveEvent();
    if (ActualActiveEvent()) TryDownloadEventContent(ActualActiveEvent()->Id());
    UnlockNextSpecialEventIfNeededAndPossible();
    _isInitialized = true;
}

void SpecialEventsController::Deinit() {
    // The fields are cleared directly, not through SetActiveEvent, so nothing moves to the cache
    // and ActiveEventChanged is not raised. Downloads in flight go on, but their results are
    // ignored unless the same event is wanted again by then.
    engine::StopRoutine(_eventUpdateRoutine);
    _activeEvent = nullptr;
    _cachedActiveEvent = nullptr;
    DropViewContent();
}

// Unlocking and activation.

static bool Holds(const SpecialEventUnlockCondition& condition) {
    // The condition holds once the object has a selected skin. A missing home or object counts as
    // not met.
    const std::shared_ptr<const home::HomeData> home = GameSaveData::Instance()->GetHomeData(condition.HomeId);
    const home::MapObjectData* object = home ? home->GetObjectData(condition.ObjectId) : nullptr;
    return object && !object->SelectedSkinId.empty();
}

bool SpecialEventsController::IsUnlocked(const std::string& eventId) const {
    return std::ranges::find(_unlockedEvents, eventId) != _unlockedEvents.end();
}

bool SpecialEventsController::IsSpecialEventAvailable(const std::string& eventId) const {
    return CanBeOffered(eventId) && ViewContentOf(eventId);
}

void SpecialEventsController::PrepareOffer(const std::string& eventId) {
    // A download request replaces the wanted event, so without this test an offer could drop the
    // content of the current event.
    if (CanBeOffered(eventId)) TryDownloadEventContent(eventId);
}

void SpecialEventsController::UnlockNextSpecialEventIfNeededAndPossible() {
    if (!ActualActiveEvent()) TryFindAvailableSpecialEventIds();
}

// Rebuilds the list in the order of the settings, which therefore decides what is offered first.
// An event without conditions qualifies at once, as `all_of` is true for an empty list.
void SpecialEventsController::TryFindAvailableSpecialEventIds() {
    const GameSettings& settings = GameSettings::Instance();
    _unlockedEvents.clear();
    if (settings.IsDevelopmentBuild && !DebugUnlockedEvent.empty()) _unlockedEvents.push_back(DebugUnlockedEvent);
    // Remote config may bring events that only newer versions of the game can show.
    for (const auto& event : settings.SpecialEventsSettings.EventsSettings)
        if (!GameSaveData::Instance()->CompletedEvents.contains(event->Id) &&
            SpecialEventsViewLibrary::Instance().GetViewSettings(event->Id) &&
            std::ranges::all_of(event->UnlockConditions, Holds))
            _unlockedEvents.push_back(event->Id);
    // Requested before the listeners are told, so that the first event is already the wanted one
    // when they ask for its content.
    if (!_unlockedEvents.empty()) TryDownloadEventContent(_unlockedEvents.front());
    UnlockedEventsChanged(_unlockedEvents);
}

// `id` is a copy, so it stays valid even if the caller passes an element of the unlocked list,
// which the erase below would change.
void SpecialEventsController::ActivateSpecialEvent(std::string id, bool openLocation, bool loadLocation) {
    if (ActualActiveEvent()) return;
    // This also writes the new record to the save. An unknown id leaves the save and the unlocked
    // list as they were.
    const std::shared_ptr<SpecialEvent> event = SpecialEvent::CreateSpecialEvent(id);
    if (!event) return;
    if (const auto found = std::ranges::find(_unlockedEvents, id); found != _unlockedEvents.end())
        _unlockedEvents.erase(found);
    UnlockedEventsChanged(_unlockedEvents);
    // A building can offer an event other than the first unlocked one, whose content is the one at hand.
    if (id != _contentEventId) TryDownloadEventContent(id);
    // An event with a duration of 0 is completed inside this call. `event` keeps it alive for the
    // analytics, and `_activeEvent` is tested again before the location is opened.
    SetActiveEvent(event);
    game::AnalyticsHelper::TrackSpecialEventStart(event->Settings().StartEventName);
    if (!openLocation || !_activeEvent) return;
    // Set before loading, because Opening already counts as active: an event that runs out during
    // the load is then cached instead of dropped.
    SetEventLocationState(State::Opening);
    if (loadLocation) game::GameManager::Instance()->LoadLocation(true);
}

// The running event.

void SpecialEventsController::SetActiveEvent(std::shared_ptr<SpecialEvent> event) {
    if (event == _activeEvent) return;
    // The state is read from the current event, so this has to come before `_activeEvent` is
    // replaced.
    if (_activeEvent && IsSpecialEventLocationActive()) _cachedActiveEvent = _activeEvent;
    _activeEvent = std::move(event);
    // This can run within the routine's own last step, since EventUpdate reaches it through
    // CompleteEvent.
    engine::StopRoutine(_eventUpdateRoutine);
    // The routine's first step runs here, and completes an event whose time is up already.
    if (_activeEvent) _eventUpdateRoutine = engine::StartRoutine(this, EventUpdate());
    // The argument has been moved from, and the routine's first step may have ended the event. In
    // that case the nested call has announced null already, and listeners normally get null a
    // second time here.
    ActiveEventChanged(ActiveEvent());
}

engine::Routine SpecialEventsController::EventUpdate() {
    // The event is used without a null test, which relies on SetActiveEvent and Deinit stopping
    // the routine when they replace or clear it. The time left is worked out anew on each pass: an
    // event of 3600 seconds started at 12:00 ends on the first pass at or after 13:00.
    while (_activeEvent->RemainingTime() > 0) {
        _activeEvent->SpecialEventLocation.ResumeUnlockWaitIfNeeded();
        co_yield engine::NextFrame{};
    }
    CompleteEvent();
}

void SpecialEventsController::CheckActiveEvent() {
    // Null is normal here: the last rooms of a cached event can still be won, and that event has
    // been completed before.
    if (_activeEvent &&
        (_activeEvent->RemainingTime() <= 0 || _activeEvent->SpecialEventLocation.IsAllLevelCompleted()))
        CompleteEvent();
}

void SpecialEventsController::CompleteEvent() {
    const SpecialEventLocation& location = _activeEvent->SpecialEventLocation;
    GameSaveData& save = *GameSaveData::Instance();
    // After a restart inside an open location the id is in the set already. `insert` then reports
    // false, and the finish is not tracked twice.
    if (save.CompletedEvents.insert(_activeEvent->Id()).second)
        game::AnalyticsHelper::TrackSpecialEventFinish(_activeEvent->Settings().FinishEventName,
                                                       location.CompletedLevelsCount());
    // While the location is open, its last rooms can still be won, also after a restart of the game.
    if (location.IsAllLevelCompleted() || !IsSpecialEventLocationActive()) save.SpecialEvent = nullptr;
    _activeEvent->Release();
    // Asked while the event is still current. The next call either moves it to the cache, where
    // its screens still need the content, or releases it.
    if (!IsSpecialEventLocationActive()) DropViewContent();
    SetActiveEvent(nullptr);
    UnlockNextSpecialEventIfNeededAndPossible();
}

void SpecialEventsController::ClearCachedSpecialEventIfNeeded() {
    if (!_cachedActiveEvent) return;
    // The cache must be empty before the last call, which scans only when there is no current
    // event. The record is removed so that the next start does not resume an ended event.
    _cachedActiveEvent = nullptr;
    GameSaveData::Instance()->SpecialEvent = nullptr;
    DropViewContent();
    UnlockNextSpecialEventIfNeededAndPossible();
}

// Levels and rewards.

bool SpecialEventsController::IsSpecialEventLevel(const std::string& levelId) const {
    const SpecialEvent* event = ActualActiveEvent();
    return event && event->SpecialEventLocation.Settings().IsContainsLevel(levelId);
}

void SpecialEventsController::CompleteEventLocationLevel() {
    SpecialEvent* event = ActualActiveEvent();
    if (!event) return;
    event->SpecialEventLocation.CompleteActiveLevel();
    if (const auto reward = event->SpecialEventLocation.GetCurrentReward()) {
        std::shared_ptr<OwedRewardsData>& owed = GameSaveData::Instance()->OwedEventRewards;
        if (!owed) owed = std::make_shared<OwedRewardsData>();
        owed->rewards.push_back({.eventId = event->Id(), .reward = *reward});
    }
    // Comes last, because it can end the event and leave `event` dangling. The reward is in the
    // save by then and does not depend on the event any more.
    CheckActiveEvent();
}

std::shared_ptr<const SpecialEventReward> SpecialEventsController::NextOwedReward() const {
    const std::shared_ptr<OwedRewardsData>& owed = GameSaveData::Instance()->OwedEventRewards;
    if (!owed || owed->rewards.empty()) return nullptr;
    // A copy, because settling the reward erases the list's entry while the caller may still hold
    // the result.
    return std::make_shared<SpecialEventReward>(owed->rewards.front().reward);
}

/// Takes the reward off the save's list and gives the id of its event, or nothing when the reward was not owed.
static std::optional<std::string> SettleOwedReward(const SpecialEventReward& reward) {
    std::shared_ptr<OwedRewardsData>& owed = GameSaveData::Instance()->OwedEventRewards;
    if (!owed) return {};
    // Rewards are compared as a whole. Of two equal ones the older is settled, and the other stays
    // owed.
    const auto found = std::ranges::find(owed->rewards, reward, &OwedRewardData::reward);
    if (found == owed->rewards.end()) return {};
    std::string eventId = found->eventId;
    owed->rewards.erase(found);
    // An emptied list is stored as null; CompleteEventLocationLevel creates a new one when needed.
    if (owed->rewards.empty()) owed = nullptr;
    return eventId;
}

static void GrantSkinAndReport(const SpecialEventReward& reward, const std::string& eventId) {
    const std::shared_ptr<home::HomeSettings> home = home::HomeUtils::GetCurrentHomeSettings();
    // A reward without a skin skips this part but is still reported below.
    if (home && !reward.RewardSkinId.empty()) {
        const std::shared_ptr<home::HomeData> data = GameSaveData::Instance()->GetHomeData(home->Id, true);
        data->HighlightedSpecialEventSkins().insert(reward.RewardSkinId);
        data->GetObjectSkinData(reward.RewardSkinId, true)->IsAvailable = true;
    }
    if (const auto event = GameSettings::Instance().SpecialEventsSettings.FindEventSettings(eventId))
        game::AnalyticsHelper::TrackSpecialEventRewardReceived(event->ReceiveGiftEventName, reward.RewardName);
}

void SpecialEventsController::EventRewardReceived(const SpecialEventReward& reward) {
    const SpecialEvent* current = ActualActiveEvent();
    // Unlike GrantRewardIfOwed, this goes on when the reward was not owed, and then reports it
    // under the current event.
    GrantSkinAndReport(reward, SettleOwedReward(reward).value_or(current ? current->Id() : std::string()));
}

void SpecialEventsController::GrantRewardIfOwed(const SpecialEventReward& reward) {
    // Settling comes first, so a repeated call finds no entry and gives nothing, unless an equal
    // reward is still owed.
    const std::optional<std::string> eventId = SettleOwedReward(reward);
    if (!eventId) return;
    // When the text is not a valid Guid, no item is added, but the skin is still granted.
    if (engine::Guid item; engine::Guid::TryParse(reward.RewardGuidText, item))
        GameSaveData::Instance()->AddCollectedStuff(item);
    GrantSkinAndReport(reward, *eventId);
}

// The location.

void SpecialEventsController::SetEventLocationState(State state) {
    SpecialEvent* event = ActualActiveEvent();
    if (!event) return;
    event->SpecialEventLocation.ActiveState = state;
    EventLocationStateChanged(state);
}

void SpecialEventsController::LocationLoaded(const std::string& screenName) {
    const bool isMainCity = screenName == city::MainCityScreen::ScreenName;
    // Any screen but the main city counts as the event's location. Closed is set before the cache
    // is cleared, as there would be no cached event left to set it on and listeners would not be
    // told.
    SetEventLocationState(isMainCity ? State::Closed : State::Opened);
    // An ended event is kept only for its own screens, and would block the next one.
    if (isMainCity) ClearCachedSpecialEventIfNeeded();
    // The game may have been started without a connection.
    if (_activeEvent) TryDownloadEventContent(_activeEvent->Id());
}

State SpecialEventsController::LocationState() const {
    const SpecialEvent* event = ActualActiveEvent();
    return event ? event->SpecialEventLocation.ActiveState : State::None;
}
bool SpecialEventsController::IsSpecialEventLocationActive() const {
    // Closing is left out, so an event that ends during the way back is not cached.
    return LocationState() == State::Opened || LocationState() == State::Opening;
}
bool SpecialEventsController::IsSpecialEventTransitionActive() const {
    return IsSpecialEventLocationActive() || LocationState() == State::Closing;
}

// View content.

std::shared_ptr<SpecialEventViewSettings> SpecialEventsController::GetActiveEventViewSettings() const {
    const SpecialEvent* event = ActualActiveEvent();
    return event ? SpecialEventsViewLibrary::Instance().GetViewSettings(event->Id()) : nullptr;
}

// The id is taken by value because the coroutine can outlive the caller's string. The offer screen
// is fetched first, and without it the event's content is not tried.
static ContentTask DownloadEventContentAsync(std::string eventId, engine::CancellationToken token) {
    if (!co_await game::AddressableHelper::TryDownloadInBackgroundIfRequiredAsync("EventOfferScreen", token))
        co_return nullptr;
    const std::shared_ptr<SpecialEventViewSettings> view =
        SpecialEventsViewLibrary::Instance().GetViewSettings(eventId);
    if (!view) co_return nullptr;
    co_return co_await view->GetContentAsync(token);
}

void SpecialEventsController::TryDownloadEventContent(const std::string& eventId) {
    // Content of another event goes at once, before the new one arrives. If A is in flight, B is
    // requested and then A again, no second download of A starts: the first is accepted when it
    // ends, and B's result is ignored.
    if (eventId != _contentEventId) DropViewContent();
    _contentEventId = eventId;
    if (_activeEventViewContent || !_downloads.insert(eventId).second) return;
    engine::Log::Info("Event Content download starting");
    (void)DownloadEventContentAsync(eventId, engine::CancellationSource::Global().Token())
        .Then([self = engine::Ref(this), eventId](const ContentTask& task) {
            // The controller may be gone when the task ends, so the reference is tested before
            // use.
            if (self) self->OnDownloadEnded(eventId, task);
        });
}

void SpecialEventsController::OnDownloadEnded(const std::string& eventId, const ContentTask& task) {
    // Removed even when the result is ignored or the download failed, so that a later request can
    // start it again.
    _downloads.erase(eventId);
    if (eventId != _contentEventId) return;
    // A task that finishes with null counts as failed, too. It carries no error, so the log line
    // then ends without a reason.
    if (task.IsDone() && task.Result()) {
        engine::Log::Info("Event Content download completed");
        SetViewContent(task.Result().Get());
    } else {
        engine::Log::Info("Event Content download failed: " + (task.IsFaulted() ? engine::Describe(task.Error()) : ""));
    }
}

void SpecialEventsController::SetViewContent(SpecialEventViewContent* content) {
    if (content == ActiveEventViewContent()) return;
    _activeEventViewContent = content;
    EventContentStateChanged(content);
}

void SpecialEventsController::DropViewContent() {
    // Cleared before listeners are called, so that ViewContentOf no longer matches the old event
    // and its late downloads are ignored.
    _contentEventId.clear();
    SetViewContent(nullptr);
}

// Buildings.

std::string SpecialEventsController::FindSpecialEventIdForLevel(const std::string& levelId) {
    const auto building = GameSettings::Instance().FindBuildingSettingsForLevel(levelId);
    return building ? building->SpecialEventId : std::string();
}

std::shared_ptr<SpecialEventSettings> SpecialEventsController::FindSpecialEventSettingsForLevel(
    const std::string& levelId) {
    const std::string eventId = FindSpecialEventIdForLevel(levelId);
    // Also null when the building names an event that the settings do not contain.
    return eventId.empty() ? nullptr : GameSettings::Instance().SpecialEventsSettings.FindEventSettings(eventId);
}

bool SpecialEventsController::IsAnyUnlockedEventLinkedWithBuilding(const std::string& buildingId) const {
    const auto building = GameSettings::Instance().FindBuildingSettings(buildingId);
    return building && IsUnlocked(building->SpecialEventId);
}

std::string SpecialEventsController::GetFormattedTime(engine::TimeSpan span) {
    const engine::Culture& culture = engine::Culture::Invariant();
    std::string minutesAndSeconds = culture.Padded(span.Minutes(), 2) + ":" + culture.Padded(span.Seconds(), 2);
    // Hours are counted in total, not per day: 2 days, 3 hours, 7 minutes and 9 seconds give 2 *
    // 24 + 3 = 51, so "51:07:09". A span of 45 seconds gives "00:00:45", and zero gives "00:00".
    if (span.Ticks() <= 0) return minutesAndSeconds;
    return culture.Padded(span.Ticks() / engine::TimeSpan::TicksPerHour, 2) + ":" + minutesAndSeconds;
}

REGISTER_TYPE(SpecialEventsController)

}  // namespace events

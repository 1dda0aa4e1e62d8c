/*
 * Turns what happens in the game into calls to the current analytics publisher. The shared
 * `progress` remembers the level and stage being played: `TrackLevelStarted` sets the level, and
 * stage calls and events within a level are dropped while none is set, so the start has to be
 * tracked first. Completing or failing a level ends its open stage before the level's own event
 * goes out. Currency changes are reported as an amount and the balance before it. Extra levels,
 * purchases, videos and items don't depend on `progress`.
 */
#include "game/core/analytics/AnalyticsHelper.h"

#include "engine/core/Log.h"
#include "engine/core/StaticState.h"
#include "engine/data/Json.h"
#include "engine/services/Analytics.h"
#include "engine/text/Text.h"
#include "game/core/data/GameSaveData.h"
#include "game/level/items/stuff/Stuff.h"
#include "ui/controls/buttons/RewardedVideoButtonModule.h"

#include <cstdlib>
#include <utility>

namespace game {

namespace {

struct Progress {
    int Level = -1;  ///< below 0: none is open
    int Stage = -1;  ///< below 0: none has started yet
    bool IsStageOpen = false;
};
engine::StaticState<Progress> progress;

engine::Analytics& Publisher() { return engine::Analytics::Current(); }
// An empty string becomes a default-constructed tag instead of a tag with empty text.
engine::Analytics::Tag TagOf(const std::string& tag) {
    return tag.empty() ? engine::Analytics::Tag{} : engine::Analytics::Tag{tag};
}
bool IsInLevel() { return progress->Level >= 0; }
// Reads the number from the save, not from `progress`, so it also works for events sent outside a
// level. Without a save it is 0.
int LevelNumber() {
    const GameSaveData* save = GameSaveData::Instance();
    return save ? save->LevelNumber : 0;
}

}  // namespace

// Levels and their stages.

void AnalyticsHelper::TrackLevelStarted(int level, const std::string& tag) {
    if (IsInLevel()) {
        if (level < progress->Level)
            Publisher().LevelCompleted(progress->Level, 0);
        else
            Publisher().LevelFailed(progress->Level, 0);
    }
    progress->Level = level;
    // Forgetting the last stage makes automatic numbering begin at 1 again in the new level.
    progress->Stage = -1;
    Publisher().LevelStarted(level, TagOf(tag));
}

void AnalyticsHelper::TrackLevelCompleted(int score, const std::string& tag) {
    if (!IsInLevel()) return;
    // The stage has to be ended before the reset, because `ResetLevelStageTracking` leaves the
    // number alone while a stage is open.
    TrackLevelStageCompleted();
    ResetLevelStageTracking();
    // The exchange passes the old level to the publisher and clears it in the same step, so a
    // second call for the same level returns at the check above.
    Publisher().LevelCompleted(std::exchange(progress->Level, -1), score, TagOf(tag));
}

void AnalyticsHelper::TrackLevelFailed(int score, const std::string& tag) {
    if (!IsInLevel()) return;
    TrackLevelStageFailed();
    ResetLevelStageTracking();
    Publisher().LevelFailed(progress->Level, score, TagOf(tag));
}

// Forgets the level without sending an event. Stage calls and events within a level are then
// ignored until the next `TrackLevelStarted`.
void AnalyticsHelper::ResetLevelTracking() { progress->Level = -1; }

// Extra levels are identified by their tag alone. They neither read nor change `progress`, so they
// can't end an ordinary level.
void AnalyticsHelper::TrackExtraLevelStarted(const std::string& tag) { Publisher().ExtraLevelStarted(tag); }
void AnalyticsHelper::TrackExtraLevelCompleted(int score, const std::string& tag) {
    Publisher().ExtraLevelCompleted(tag, score);
}
void AnalyticsHelper::TrackExtraLevelFailed(int score, const std::string& tag) {
    Publisher().ExtraLevelFailed(tag, score);
}

void AnalyticsHelper::TrackLevelStageStarted(const std::string& name, int stage) {
    if (!IsInLevel()) return;
    // A stage without a name is refused before anything is changed, so it doesn't use up a number.
    if (name.empty()) {
        engine::Log::Error("Trying to log level chunk start without NAME!");
        return;
    }
    progress->IsStageOpen = true;
    // A negative stage asks for the next number: the first one in a level is 1, and after an
    // explicit 5 comes 6. A number from the caller is taken as it is.
    if (stage < 0) stage = progress->Stage < 0 ? 1 : progress->Stage + 1;
    progress->Stage = stage;
    Publisher().ChunkStarted(name, stage);
}
void AnalyticsHelper::TrackLevelStageCompleted() {
    // The flag is cleared as it is read, so one started stage sends at most one end event, and a
    // level without stages sends none.
    if (std::exchange(progress->IsStageOpen, false)) Publisher().ChunkCompleted();
}
void AnalyticsHelper::TrackLevelStageFailed() {
    if (std::exchange(progress->IsStageOpen, false)) Publisher().ChunkFailed();
}
void AnalyticsHelper::ResetLevelStageTracking() {
    if (!progress->IsStageOpen) progress->Stage = -1;
}

// Currencies and items.

void AnalyticsHelper::OnCurrencyChanged(int currency, int total, int difference, const std::string& placement) {
    // An empty placement keeps a change out of the analytics, as does a difference of 0.
    if (difference == 0 || placement.empty()) return;
    const bool isIncome = difference > 0;
    // `back` undoes the change. With a total of 70 after a difference of -30 it is 30, so the
    // amount is 30 and the balance before is 100; with 150 after +50 it is -50, which gives 50 and
    // 100. The clamped helpers matter at the limits, since the lowest int has no positive
    // counterpart.
    const int back = engine::MulClamped(difference, -1);
    const int amount = isIncome ? difference : back, before = engine::AddClamped(total, back);
    // Takes two member functions of the publisher and calls the one that fits the direction. Both
    // need the same signature, as the conditional operator must give them one type.
    const auto tell = [&](auto income, auto outcome) {
        (Publisher().*(isIncome ? income : outcome))(amount, before, placement);
    };
    using engine::Analytics;
    // A currency without a case here sends nothing.
    switch (static_cast<Currency>(currency)) {
        case Currency::Gems: return tell(&Analytics::SoftCurrencyIncome, &Analytics::SoftCurrencyOutcome);
        case Currency::Stars: return tell(&Analytics::HardCurrencyIncome, &Analytics::HardCurrencyOutcome);
        // Tickets and energy go out as named events, with the same three values in the same order
        // as the calls above.
        case Currency::Tickets:
            return Publisher().Event(isIncome ? "tickets_income" : "tickets_outcome", {amount, before, placement});
        case Currency::Energy:
            return Publisher().Event(isIncome ? "energy_income" : "energy_outcome", {amount, before, placement});
    }
}

// Events within a level.

static void TellInLevel(const std::string& name, const std::vector<engine::Analytics::Parameter>& parameters) {
    // The events below share this check, so a call made outside a level is silently dropped.
    if (IsInLevel()) Publisher().Event(name, parameters);
}

void AnalyticsHelper::TrackRoomComplete(const std::string& room) {
    TellInLevel("complete_room", {progress->Level, 0, room});
}
void AnalyticsHelper::TrackBoxUnpacked(int validItems, int items, const std::string& level, const std::string& box) {
    TellInLevel("unpacking_result", {validItems, items, level, box});
}
void AnalyticsHelper::TrackHintUse(const std::string& item, const std::string& level) {
    TellInLevel("hint_used", {item, level});
}
void AnalyticsHelper::TrackRoomChange(const std::string& room, const std::string& level) {
    TellInLevel("room_change", {room, level});
}
void AnalyticsHelper::TrackStuffMovedToAnotherRoom(const std::string& item, const std::string& level,
                                                   const std::string& room) {
    // Level and room travel as one parameter: "house" and "attic" become "house/attic".
    TellInLevel("item_to_room", {item, level + "/" + room});
}
void AnalyticsHelper::TrackSnap(const Stuff& stuff, const std::string& level, bool isInvalidStuffMode) {
    // The closing brace is added only when the event is sent, so that the optional field can still
    // be appended. Level "L1" and place "shelf" give {"map_name":"L1", "place_id":"shelf"}.
    std::string places = "{\"map_name\":" + engine::Quote(level) + ", \"place_id\":" + engine::Quote(stuff.ParentID());
    // Only a replacement reports where the item was before the drag; the mode also selects the
    // event's name below.
    if (isInvalidStuffMode) places += ", \"previous_place_id\":" + engine::Quote(stuff.GetParentBeforeDragID());
    TellInLevel(isInvalidStuffMode ? "replacing" : "unpacking_placing",
                {stuff.IsOnValidPlace() ? 1 : 0, stuff.Name(), places + "}"});
}

// Other events.

void AnalyticsHelper::TrackTutorialStep(const std::string& step) { Publisher().TutorialStep("tutorial_step", step); }

void AnalyticsHelper::TrackRewardedVideoOffer(const std::string& placement) {
    if (placement.empty())
        engine::Log::Warning("AdsPlacement is null or empty.");
    else
        Publisher().RewardedOffer(placement);
}
void AnalyticsHelper::TrackRewardedVideoOffer(const ui::RewardedVideoButtonModule& button) {
    // Checked here as well as in the other overload, because only here is the button's name known
    // for the warning.
    if (button.AdsPlacement().empty())
        engine::Log::Warning("AdsPlacement is not specified in RewardedVideoButtonModule on object '" + button.Name() +
                             "'");
    else
        TrackRewardedVideoOffer(button.AdsPlacement());
}

void AnalyticsHelper::TrackStartPlay(int source, const std::string& level) {
    Publisher().Event("start_play_button", {source, LevelNumber(), 0, level});
}
void AnalyticsHelper::TrackVipBoxTap(const std::string& place, const std::string& box) {
    Publisher().Event("vip_box_tap", {LevelNumber(), place, box});
}
void AnalyticsHelper::TrackCollectedItem(const std::string& category, const std::string& id, int owned,
                                         ItemSource source) {
    // Category "hat" and id "red" are sent as "hat_red"; without a category the id stands alone,
    // with no leading underscore.
    Publisher().Item(category.empty() ? id : category + "_" + id, owned, static_cast<int>(source));
}
void AnalyticsHelper::TrackItem(const std::string& id) { Publisher().Item(id); }
void AnalyticsHelper::TrackSelectedVariant(int icon, bool isRewarded, const std::string& level,
                                           const std::string& object, const std::string& variant) {
    // The three names are joined into one parameter, such as "L1/sofa/blue".
    Publisher().Event("item_choose", {icon, isRewarded ? 1 : 0, level + "/" + object + "/" + variant});
}
void AnalyticsHelper::TrackPurchaseProductIntention(const std::string& product) {
    Publisher().Event("iap_intention", {product});
}
void AnalyticsHelper::TrackPurchaseProductComplete(const std::string& product, const std::string& result) {
    Publisher().Event("iap_result", {product, result});
}
void AnalyticsHelper::TrackHomeLevelUp(int level) {
    Publisher().Event("house_levelup ", {level});  // the trailing space is part of the event's name
}

// The caller's name is the event's name itself, so a start and a finish are told apart by the
// names passed in and by the extra count of completed levels.
void AnalyticsHelper::TrackSpecialEventStart(const std::string& name) { Publisher().Event(name, {LevelNumber()}); }
void AnalyticsHelper::TrackSpecialEventFinish(const std::string& name, int completedLevels) {
    Publisher().Event(name, {LevelNumber(), completedLevels});
}
void AnalyticsHelper::TrackSpecialEventRewardReceived(const std::string& format, const std::string& reward) {
    // The reward becomes part of the event's name: "event_{0}" with "gems" gives "event_gems". An
    // empty format switches the event off.
    if (!format.empty()) Publisher().Event(engine::Fill(format, {reward}));
}

void VantorKitAnalyticsHelper::TrackItem(const std::string& category, const std::string& id, int total,
                                         ItemSource source) {
    // Unlike `AnalyticsHelper::TrackItem`, this sends an ordinary event that keeps id and category
    // as separate parameters.
    Publisher().Event("item", {total, static_cast<int>(source), id, category});
}

// Logging.

void AnalyticsHelper::LogCurrencyOperation(int currency, int total, int difference, const std::string& placement) {
    // The sign is written separately, hence the absolute value after it: a total of 70 after -30
    // at "shop" ends in "70(-30) :: shop]". This only writes to the log; `OnCurrencyChanged` does
    // the reporting.
    LogMessage(engine::Fill("Currency track [{0}: {1}({2}{3}) :: {4}]",
                            {engine::NameOf(static_cast<Currency>(currency)), total, difference > 0 ? "+" : "-",
                             std::abs(difference), placement}));
}
// The shared prefix lets these messages be filtered from the rest of the log.
void AnalyticsHelper::LogMessage(const std::string& message) { engine::Log::Info("[Analytics] " + message); }
void AnalyticsHelper::LogWarning(const std::string& message) { engine::Log::Warning("[Analytics] " + message); }
void AnalyticsHelper::LogError(const std::string& message) { engine::Log::Error("[Analytics] " + message); }

}  // namespace game

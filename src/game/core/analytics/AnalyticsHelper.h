#pragma once

#include <string>
#include <vector>

namespace ui {
class RewardedVideoButtonModule;
}

namespace game {

class Stuff;

/// Where an item came from, in the publisher's categories.
enum class ItemSource { Unknown = 0, Free = 1, Adverts = 2, SoftCurrency = 3 };

/// The game's analytics events. An open level or stage is always reported as finished before the next one starts.
namespace AnalyticsHelper {

// Levels of the main queue. A tag may be empty.
void TrackLevelStarted(int level, const std::string& tag = {});
void TrackLevelCompleted(int score, const std::string& tag = {});
/// The level stays open: the player can go on trying.
void TrackLevelFailed(int score, const std::string& tag = {});
void ResetLevelTracking();
// Levels outside the main queue.
void TrackExtraLevelStarted(const std::string& tag);
void TrackExtraLevelCompleted(int score, const std::string& tag);
void TrackExtraLevelFailed(int score, const std::string& tag);

/// A `stage` below 0 means the previous stage's number plus one.
void TrackLevelStageStarted(const std::string& name, int stage = -1);
void TrackLevelStageCompleted();
void TrackLevelStageFailed();
void ResetLevelStageTracking();

/// The handler for every change of a currency.
void OnCurrencyChanged(int currency, int total, int difference, const std::string& placement);

// Events within a level; they are ignored after its end.
void TrackRoomComplete(const std::string& room);  ///< unused
void TrackBoxUnpacked(int validItems, int items, const std::string& level, const std::string& box);
void TrackHintUse(const std::string& item, const std::string& level);
void TrackRoomChange(const std::string& room, const std::string& level);
void TrackStuffMovedToAnotherRoom(const std::string& item, const std::string& level, const std::string& room);
void TrackSnap(const Stuff& stuff, const std::string& level, bool isInvalidStuffMode);  ///< unused

// Events that may occur anywhere.
void TrackTutorialStep(const std::string& step);
void TrackRewardedVideoOffer(const std::string& placement);
void TrackRewardedVideoOffer(const ui::RewardedVideoButtonModule& button);
void TrackStartPlay(int source, const std::string& level);
/// `place` is the level, or the home's name.
void TrackVipBoxTap(const std::string& place, const std::string& box);
void TrackCollectedItem(const std::string& category, const std::string& id, int owned,
                        ItemSource source = ItemSource::Unknown);
void TrackItem(const std::string& id);  ///< unused
void TrackSelectedVariant(int icon, bool isRewarded, const std::string& level, const std::string& object,
                          const std::string& variant);
void TrackPurchaseProductIntention(const std::string& product);
void TrackPurchaseProductComplete(const std::string& product, const std::string& result);
void TrackHomeLevelUp(int level);
// Special events supply their own event names.
void TrackSpecialEventStart(const std::string& name);
void TrackSpecialEventFinish(const std::string& name, int completedLevels);
void TrackSpecialEventRewardReceived(const std::string& format, const std::string& reward);

// Writes the operation to the log, to help find a missing event.
void LogCurrencyOperation(int currency, int total, int difference, const std::string& placement);  ///< unused
void LogMessage(const std::string& message);
void LogWarning(const std::string& message);
void LogError(const std::string& message);

}  // namespace AnalyticsHelper

/// Reports items as a custom event, for reports that need the category as a separate field.
namespace VantorKitAnalyticsHelper {

void TrackItem(const std::string& category, const std::string& id, int total, ItemSource source);  ///< unused

}  // namespace VantorKitAnalyticsHelper
}  // namespace game

#pragma once

#include "engine/assets/Asset.h"
#include "engine/images/Sprite.h"
#include "engine/scene/SceneObject.h"

#include <memory>
#include <string>
#include <string_view>

namespace home {

class HomeData;
struct HomeGeneralSettings;
struct HomeSettings;
struct ProgressionStep;

/// Rules over the homes' save records and settings, and helpers that make icons of home objects.
namespace HomeUtils {

inline constexpr const char* FirstHomeId = "home-01";  ///< only left in old saves
inline constexpr const char* CurrentHomeId = "home-02";

// The current home.
/// False when remote config has taken the current home out of the settings.
bool HasCurrentHomeSettings();
/// Throws KeyNotFound when there are none.
std::shared_ptr<HomeSettings> GetCurrentHomeSettings();
/// Null before the player's first visit.
std::shared_ptr<HomeData> GetCurrentHomeData();
/// The first zone that isn't open yet; empty when all are open, and before the first visit.
std::string GetCurrentHomeActiveZoneId();
/// The index of the last zone in the unbroken run of open zones at the start of the settings' list; at least 0.
int GetCurrentHomeActiveZoneIdx();

// Progress, worked out from the object and script records. A null argument gives 0.
bool IsProgressionStepComplete(const ProgressionStep& step, const HomeData& data);
/// Counts every complete step, also those behind an incomplete one.
int CalculateExperiencePoints(const HomeData* data, const HomeSettings* settings);
/// The first incomplete step; the number of steps when all are complete.
int CalculateProgressionStepIndex(const HomeData* data, const HomeSettings* settings);
/// Writes both into the record, once after each load of the save.
void CalculateProgressionIfNeeded(HomeData& data, const HomeSettings& settings);

/// Refunds, once, the stars and gems spent in the first home to a player who hasn't seen the second home yet.
void MigrateHome1ProgressToHome2IfNeeded();

/// The nearest multiple of n; a half goes to the even multiple.
int RoundTo(float value, int n);
/// Gems for a rewarded video in the skin shop and the store. `data` is null before the first visit.
int CalculateAdsReward(const HomeGeneralSettings& settings, const HomeData* data);

// Icons.
/// Moves a copy of a model to the UI layer and strips it, so that it neither collides nor takes items.
void PrepareIconObject(engine::SceneObject& object);
/// At once, and on inactive objects too.
template <class T>
void RemoveComponentsInChildren(const engine::SceneObject& root) {
    for (T* component : root.AllBelow<T>(true)) engine::DestroyNow(component);
}
/// The sprite "MetaGame/ObjectIcons/zone/object-skin"; null for a malformed id or a missing file.
engine::Asset<engine::Sprite> LoadObjectSkinIcon(std::string_view skinId);  ///< unused

}  // namespace HomeUtils
}  // namespace home

/*
 * Works out where the player stands in the current home, refunds the first home's costs, computes
 * the ad reward and prepares icons. Zones and progression steps are both read as ordered lists, in
 * which the first unfinished entry marks the player's place. Points and step index are derived
 * values, which CalculateProgressionIfNeeded stores in the record behind a flag. The settings
 * getter throws for a missing home, so the zone functions ask HasCurrentHomeSettings first.
 */
#include "meta/home/HomeUtils.h"

#include "engine/assets/Resources.h"
#include "engine/maths/Numbers.h"
#include "engine/navigation/NavSurface.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Layer.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"
#include "game/hud/GameHudManager.h"
#include "game/level/items/shelves/GridShelf.h"
#include "game/level/items/shelves/ShelfParts.h"
#include "game/level/stages/room/Furniture.h"
#include "meta/home/data/HomeData.h"

#include <algorithm>
#include <ranges>

namespace home {

bool HomeUtils::HasCurrentHomeSettings() {
    return std::ranges::any_of(game::GameSettings::Instance().HomeSettings,
                               [](const auto& home) { return home->Id == CurrentHomeId; });
}

std::shared_ptr<HomeSettings> HomeUtils::GetCurrentHomeSettings() {
    return game::GameSettings::Instance().GetHomeSettings(CurrentHomeId);
}

std::shared_ptr<HomeData> HomeUtils::GetCurrentHomeData() {
    game::GameSaveData* save = game::GameSaveData::Instance();
    return save ? save->GetHomeData(CurrentHomeId) : nullptr;
}

// Stops at the first zone that has no record or is inactive, and ignores open zones behind it.
// With A open, B closed and C open the result is 1, from which the functions below derive the zone
// id B and the index 0.
static std::size_t CountLeadingActiveZones(const HomeData& data, const HomeSettings& settings) {
    const auto closed = std::ranges::find_if(settings.MainMapZones, [&](const MapZoneSettings& zone) {
        const MapZoneData* record = data.GetZoneData(zone.ZoneId);
        return !record || !record->IsActive;
    });
    return static_cast<std::size_t>(closed - settings.MainMapZones.begin());
}

std::string HomeUtils::GetCurrentHomeActiveZoneId() {
    const std::shared_ptr<HomeData> data = GetCurrentHomeData();
    if (!data || !HasCurrentHomeSettings()) return {};
    const std::shared_ptr<HomeSettings> settings = GetCurrentHomeSettings();
    const std::size_t active = CountLeadingActiveZones(*data, *settings);
    return active < settings->MainMapZones.size() ? settings->MainMapZones[active].ZoneId : std::string();
}

int HomeUtils::GetCurrentHomeActiveZoneIdx() {
    const std::shared_ptr<HomeData> data = GetCurrentHomeData();
    if (!data || !HasCurrentHomeSettings()) return 0;
    // No open zone and one open zone both give 0.
    return std::max(static_cast<int>(CountLeadingActiveZones(*data, *GetCurrentHomeSettings())) - 1, 0);
}

// Either proof is enough: the finished script or the completed object. A step with neither id
// never counts as complete.
bool HomeUtils::IsProgressionStepComplete(const ProgressionStep& step, const HomeData& data) {
    if (!step.ActionId.empty() && data.IsActionScriptComplete(step.ActionId)) return true;
    const MapObjectData* object = step.ObjectId.empty() ? nullptr : data.GetObjectData(step.ObjectId);
    return object && object->CheckCompleted();
}

int HomeUtils::CalculateExperiencePoints(const HomeData* data, const HomeSettings* settings) {
    if (!data || !settings) return 0;
    int points = 0;
    for (const ProgressionStep& step : settings->Progression)
        if (IsProgressionStepComplete(step, *data)) points += step.ExperiencePoints();
    return points;
}

// With steps done, done, open, done the index is 2, although the points include the fourth step.
int HomeUtils::CalculateProgressionStepIndex(const HomeData* data, const HomeSettings* settings) {
    if (!data || !settings) return 0;
    const auto open = std::ranges::find_if_not(
        settings->Progression, [data](const ProgressionStep& step) { return IsProgressionStepComplete(step, *data); });
    return static_cast<int>(open - settings->Progression.begin());
}

void HomeUtils::CalculateProgressionIfNeeded(HomeData& data, const HomeSettings& settings) {
    if (data.IsProgressionCalculated) return;
    data.ExperiencePoints = CalculateExperiencePoints(&data, &settings);
    data.ProgressionStepIndex = CalculateProgressionStepIndex(&data, &settings);
    data.IsProgressionCalculated = true;
}

static void Refund(game::Currency currency, int amount) {
    game::GameSaveData& save = *game::GameSaveData::Instance();
    save.Change(currency, amount, "home1_migration");
    if (auto* hud = game::GameHudManager::Instance()) hud->SetCurrency(currency, save.Get(currency), 1.5f);
}

void HomeUtils::MigrateHome1ProgressToHome2IfNeeded() {
    game::GameSaveData& save = *game::GameSaveData::Instance();
    const auto& homes = game::GameSettings::Instance().HomeSettings;
    const std::shared_ptr<HomeData> first = save.GetHomeData(FirstHomeId);
    // Leaving here doesn't set the flag, so a later call can still refund, for instance once the
    // settings hold both homes.
    if (save.Home1WasMigratedToHome2 || !first || save.GetHomeData(CurrentHomeId) || homes.size() < 2) return;
    int stars = 0;
    int gems = 0;
    const HomeSettings& settings = *homes.front();
    // Prices are looked up by the step's position, so the loop needs the index as well as the
    // step.
    for (int i = 0; i < static_cast<int>(settings.Progression.size()); ++i) {
        const std::string& id = settings.Progression[static_cast<std::size_t>(i)].ObjectId;
        const MapObjectData* object = id.empty() ? nullptr : first->GetObjectData(id);
        if (!object) continue;
        if (object->IsUnlocked) stars += settings.GetPinUnlockPrice(i);
        if (object->SelectedSkinId.empty()) continue;
        // An object's skins are numbered, and later ones cost more.
        const char look = object->SelectedSkinId.back();
        // With prices 10, 20 and 30, an id ending in 2 refunds 20, one ending in 3 refunds 30, and
        // any other ending refunds 10.
        gems += settings.GetMapObjectPrices(i)[look == '2' ? 1 : look == '3' ? 2 : 0];
    }
    Refund(game::Currency::Stars, stars);
    Refund(game::Currency::Gems, gems);
    save.Home1WasMigratedToHome2 = true;
    save.Tutorials().ShowNewHomePopup = true;
}

// With n = 50, 125 becomes 100 and 175 becomes 200. n must not be 0.
int HomeUtils::RoundTo(float value, int n) { return n * engine::RoundToInt(value / static_cast<float>(n)); }

// Raises the base reward by one multiplier step for each full period of purchases. Base 100, step
// 0.1, period 5 and 12 purchases give 2 periods, a factor of 1.2 and so 120, which a rounding step
// of 50 turns into 100. A step or period of 0 or less returns the base neither rounded nor capped,
// and a maximum of 0 or less means no cap.
int HomeUtils::CalculateAdsReward(const HomeGeneralSettings& settings, const HomeData* data) {
    if (settings.AdsRewardMultiplierStep <= 0 || settings.AdsRewardMultiplierPeriod <= 0) return settings.AdsBaseReward;
    const int periods = (data ? data->GetPurchasedObjectsTotalCount() : 0) / settings.AdsRewardMultiplierPeriod;
    const float factor = 1 + settings.AdsRewardMultiplierStep * static_cast<float>(periods);
    const int reward = RoundTo(factor * static_cast<float>(settings.AdsBaseReward), settings.RoundingStep());
    return settings.AdsRewardMax > 0 ? std::clamp(reward, 0, settings.AdsRewardMax) : reward;
}

// Changes the object itself, so a placed original would lose its shelves and colliders.
void HomeUtils::PrepareIconObject(engine::SceneObject& object) {
    object.SetLayerBelow(engine::Layer::UI);
    RemoveComponentsInChildren<game::GridShelf>(object);
    RemoveComponentsInChildren<game::ShelfHole>(object);
    RemoveComponentsInChildren<game::Furniture>(object);
    RemoveComponentsInChildren<engine::NavObstacle>(object);
    RemoveComponentsInChildren<engine::Collider>(object);
}

engine::Asset<engine::Sprite> HomeUtils::LoadObjectSkinIcon(std::string_view skinId) {
    std::vector<std::string> parts;
    for (const auto part : std::views::split(skinId, '/')) parts.emplace_back(part.begin(), part.end());
    // Ids also come from remote config, and must not lead out of the icon folder.
    const auto isUnsafe = [](const std::string& part) { return part.empty() || part.find("..") != std::string::npos; };
    if (parts.size() != 3 || std::ranges::any_of(parts, isUnsafe)) return {};
    const auto load = [&](const std::string& object) {
        return engine::Resources::Load<engine::Sprite>("MetaGame/ObjectIcons/" + parts[0] + "/" + object + "-" +
                                                       parts[2]);
    };
    // The id "room/chair2/3" is tried as "room/chair2-3", then as "room/chair-3". The fallback
    // cuts one character, whatever it is; empty parts were rejected above, so there is one to cut.
    if (auto icon = load(parts[1])) return icon;
    // Numbered objects, such as "chair1" and "chair2", share their icons.
    return load(parts[1].substr(0, parts[1].size() - 1));
}

}  // namespace home

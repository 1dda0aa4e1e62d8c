/*
 * Derives prices, home levels and look-ups from the configured lists of a home. Prices are read
 * from a list by step index and extrapolated by price steps beyond its end. Levels come from the
 * progression: GetLevelScoreDelta turns it into level sizes, and GetLevel and
 * GetExperiencePointsRange both count with these, so they have to agree on how the last size
 * repeats.
 */
#include "meta/home/data/HomeSettings.h"

#include "engine/core/Errors.h"
#include "engine/data/Fields.h"
#include "game/core/data/GameSettings.h"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace home {

void HomeSettings::FieldRules(engine::FieldTable& fields) { fields["_mainMapZones"].Former("_mapZonesProgression"); }
void HomeGeneralSettings::FieldRules(engine::FieldTable& fields) {
    fields["_vfxHoldDuration"].Named("vfxHoldDuration");
}

std::string_view ProgressionStep::ZoneId() const {
    const std::size_t slash = ObjectId.find('/');
    // The view points into ObjectId, so it must not outlive the step or a change of its id.
    return slash == std::string::npos ? std::string_view() : std::string_view(ObjectId).substr(0, slash);
}

// Beyond the list, an entry adds its PriceStep for each of its Count indexes, and the last entry
// goes on without end. With prices {100, 120} and steps {3, 10} and {2, 20}, index 7 is 6 steps
// past the end: 120 + 3 * 10 + 2 * 20 + 1 * 20 = 210. A negative index gets the first price.
std::array<int, 3> HomeSettings::GetMapObjectPrices(int progressionIndex) const {
    if (MapObjectPrices.empty()) throw engine::IndexError("Home '" + Id + "' has no map object prices");
    const int listed = static_cast<int>(MapObjectPrices.size());
    int price = MapObjectPrices.at(static_cast<std::size_t>(std::clamp(progressionIndex, 0, listed - 1)));
    int stepsLeft = progressionIndex - (listed - 1);
    int priceStep = 0;
    for (const MetaObjectPriceStep& step : MapObjectPriceSteps) {
        if (stepsLeft <= 0) break;
        priceStep = step.PriceStep;
        const int count = std::min(stepsLeft, step.Count);
        price += count * priceStep;
        stepsLeft -= count;
    }
    price += std::max(stepsLeft, 0) * priceStep;

    const int unit = game::GameSettings::Instance().HomeGeneralSettings.RoundingStep();
    const auto dearer = [&](float factor) {
        // Rounds to the nearest multiple of the unit, by default with ties to even: 210 * 1.5 =
        // 315 with unit 2 gives 157.5, then 158, so 316.
        return unit * static_cast<int>(std::nearbyint(factor * static_cast<float>(price) / static_cast<float>(unit)));
    };
    return {price, dearer(SecondTier), dearer(ThirdTier)};
}

// Unlike object prices, an entry raises the price once and holds it for Period indexes. With
// prices {1, 2} and one entry of step 1 and period 3, indexes 2 to 4 cost 3, 5 to 7 cost 4, and 8
// costs 5.
int HomeSettings::GetPinUnlockPrice(int progressionIndex) const {
    if (PinUnlockPrices.empty()) throw engine::IndexError("Home '" + Id + "' has no pin unlock prices");
    const int listed = static_cast<int>(PinUnlockPrices.size());
    if (progressionIndex < listed) return PinUnlockPrices[static_cast<std::size_t>(std::max(progressionIndex, 0))];
    int price = PinUnlockPrices.back();
    int covered = listed;
    // Without entries the price stays at the last listed one; the period of 1 keeps the division
    // below valid.
    home::PinUnlockPriceSteps last{.PriceStep = 0, .Period = 1};
    for (const home::PinUnlockPriceSteps& step : PinUnlockPriceSteps) {
        last = {.PriceStep = step.PriceStep, .Period = std::max(step.Period, 1)};
        covered += last.Period;
        price += last.PriceStep;
        if (progressionIndex < covered) return price;
    }
    return price + last.PriceStep * ((progressionIndex - covered) / last.Period + 1);
}

std::vector<int> HomeSettings::GetLevelScoreDelta() const {
    std::vector<int> deltas;
    std::string_view zone;
    for (const ProgressionStep& step : Progression) {
        if (step.ZoneId().empty()) continue;
        // A zone that comes back after another one starts a new level: objects in zones a, a, b, a
        // give {20, 10, 10}. Steps without a zone don't break a run.
        if (step.ZoneId() != zone) deltas.push_back(0);
        zone = step.ZoneId();
        deltas.back() += step.ExperiencePoints();
    }
    return deltas;
}

int HomeSettings::GetLevel(int points) const {
    const std::vector<int> deltas = GetLevelScoreDelta();
    int level = 1;
    for (const int delta : deltas) {
        if (points < delta) return level;
        points -= delta;
        ++level;
    }
    // Every size is at least 10, because a step with a zone also has an object, so the divisor
    // can't be 0. With sizes {20, 10}, 45 points leave 15 after the loop at level 3, which gives
    // level 4.
    return deltas.empty() ? level : level + points / deltas.back();
}

std::pair<int, int> HomeSettings::GetExperiencePointsRange(int level) const {
    const std::vector<int> deltas = GetLevelScoreDelta();
    if (deltas.empty()) return {0, -1};
    const int before = std::max(level, 1) - 1;
    // The last size is kept out of the sum because it repeats: with sizes {20, 10}, level 4 starts
    // at 20 + 2 * 10 = 40 and ends at 49. Levels below 1 count as 1.
    const int listed = std::min(before, static_cast<int>(deltas.size()) - 1);
    const int first = std::accumulate(deltas.begin(), deltas.begin() + listed, 0) + (before - listed) * deltas.back();
    return {first, first + deltas[static_cast<std::size_t>(listed)] - 1};
}

const MapZoneSettings* HomeSettings::GetMapZoneSettings(std::string_view zoneId) const {
    const auto zone = std::ranges::find(MainMapZones, zoneId, &MapZoneSettings::ZoneId);
    return zone == MainMapZones.end() ? nullptr : &*zone;
}

std::vector<const MapZoneSettings*> HomeSettings::GetMapZoneSettingsInOrder() const {
    std::vector<const MapZoneSettings*> zones;
    for (const ProgressionStep& step : Progression) {
        const MapZoneSettings* zone = step.ZoneId().empty() ? nullptr : GetMapZoneSettings(step.ZoneId());
        if (zone && std::ranges::find(zones, zone) == zones.end()) zones.push_back(zone);
    }
    return zones;
}

static const ProgressionStep* FindOnlyStep(const std::vector<ProgressionStep>& steps,
                                           std::string ProgressionStep::* member, std::string_view id) {
    const auto step = std::ranges::find(steps, id, member);
    // Steps without an object or action hold an empty id, so an empty search must end here and not
    // be reported as a duplicate.
    if (id.empty() || step == steps.end()) return nullptr;
    if (std::ranges::count(steps, id, member) > 1)
        throw engine::DuplicateKey("Several progression steps name '" + std::string(id) + "'");
    return &*step;
}

const ProgressionStep* HomeSettings::GetObjectProgressionStep(std::string_view objectId) const {
    return FindOnlyStep(Progression, &ProgressionStep::ObjectId, objectId);
}

int HomeSettings::GetObjectProgressionStepIndex(std::string_view objectId) const {
    const ProgressionStep* step = GetObjectProgressionStep(objectId);
    // The subtraction works because the step points into Progression itself, not to a copy.
    return step ? static_cast<int>(step - Progression.data()) : -1;
}

bool HomeSettings::IsManualRunningAction(std::string_view actionId) const {
    return std::ranges::find(ManualRunningActions, actionId) != ManualRunningActions.end();
}

const ProgressionStep* HomeSettings::TryGetManualRunningProgressionStep(std::string_view actionId) const {
    // For an action that isn't listed as manual the steps aren't searched, so a duplicate of it
    // doesn't throw here.
    return IsManualRunningAction(actionId) ? FindOnlyStep(Progression, &ProgressionStep::ActionId, actionId) : nullptr;
}

}  // namespace home

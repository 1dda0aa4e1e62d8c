/*
 * Stateless functions turn the energy config, an amount and the clock into regenerated units, a
 * list of sellable offers and display strings. `Regenerate` changes nothing itself: its caller has
 * to add the units and move the restore clock by the advance, or the same time counts again.
 */
#include "game/economy/energy/EnergyRules.h"

#include "engine/core/Log.h"
#include "engine/maths/Numbers.h"

#include <algorithm>
#include <cmath>
#include <set>

namespace game::EnergyRules {

Regeneration Regenerate(const EnergyConfig& config, int amount, engine::DateTime restoreClock, engine::DateTime now) {
    if (amount >= config.energyCapacity) return {};
    // Subtracting in double keeps a very negative amount from overflowing int.
    const int missing = engine::ToInt(static_cast<double>(config.energyCapacity) - amount);
    const double interval = config.energyRestoreTime;
    const double elapsed = (now - restoreClock).TotalSeconds();
    // Written as a negation so that NaN also lands here; without a positive interval everything
    // missing is due at once and nothing is divided by it.
    if (!(interval > 0)) return {.Units = missing, .ClockAdvance = elapsed};
    // At exactly one interval the result is still 0 seconds and no unit.
    if (elapsed <= interval) return {.RestoreTime = static_cast<float>(interval - elapsed)};

    const double intervals = std::floor(elapsed / interval);
    const int units = std::min(engine::ToInt(intervals), missing);
    // Only whole intervals move the clock, so the started one isn't lost. With 7 of 10, an
    // interval of 300 and 700 elapsed, 2 units are due, the clock advances 600 and 200 seconds
    // remain.
    const double advance = intervals * interval;
    return {units, advance, units == missing ? NotRestoring : static_cast<float>(interval - (elapsed - advance))};
}

std::vector<EnergyPurchaseConfig> ValidOffers(const EnergyConfig& config) {
    std::vector<EnergyPurchaseConfig> offers;
    std::set<std::string> ids;
    for (const EnergyPurchaseConfig& offer : config.purchaseConfigs) {
        // An empty price list must be ruled out first, because `std::ranges::min` needs at least
        // one element.
        const bool hasPrice = offer.currency == EnergyPurchaseCurrency::Ads ||
                              (!offer.price.empty() && std::ranges::min(offer.price) >= 0);
        const bool isKnownCurrency =
            offer.currency >= EnergyPurchaseCurrency::Tickets && offer.currency <= EnergyPurchaseCurrency::Stars;
        // The id is inserted last, so an offer rejected for another reason doesn't block a later
        // valid one with the same id.
        if (offer.energyAmount > 0 && hasPrice && isKnownCurrency && ids.insert(offer.purchaseId).second)
            offers.push_back(offer);
        else
            engine::Log::Warning("Energy offer '" + offer.purchaseId + "' is invalid and is not shown.");
    }
    return offers;
}

std::string AmountText(int amount, int capacity) {
    return amount > capacity ? std::to_string(amount) : std::to_string(amount) + "/" + std::to_string(capacity);
}

float Fill(int amount, int capacity) {
    return amount >= capacity ? 1 : engine::InverseLerp(0, static_cast<float>(capacity), static_cast<float>(amount));
}

std::string TimerText(float seconds) {
    const auto time = engine::TimeSpan::FromSeconds(engine::ToInt(seconds));
    const auto twoDigits = [](int part) { return (part < 10 ? "0" : "") + std::to_string(part); };
    const std::string text = twoDigits(time.Minutes()) + ":" + twoDigits(time.Seconds());
    // Days are folded into hours: one day and two hours show as 26.
    const int hours = 24 * time.Days() + time.Hours();
    return hours == 0 ? text : twoDigits(hours) + ":" + text;
}

}  // namespace game::EnergyRules

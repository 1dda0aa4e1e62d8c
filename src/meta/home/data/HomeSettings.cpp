#include "meta/home/data/HomeSettings.h"

#include "engine/data/Fields.h"
#include "game/core/data/GameSettings.h"

#include <algorithm>
#include <cmath>

namespace home {

void HomeSettings::FieldRules(engine::FieldTable& fields) { fields["_mainMapZones"].Former("_mapZonesProgression"); }
void HomeGeneralSettings::FieldRules(engine::FieldTable& fields) {
    fields["_vfxHoldDuration"].Named("vfxHoldDuration");
}

std::array<int, 3> HomeSettings::GetMapObjectPrices(int progressionIndex) const {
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

    const int unit = std::max(game::GameSettings::Instance().HomeGeneralSettings.HomeRoundPrice, 1);
    const auto dearer = [&](float factor) {
        return unit * static_cast<int>(std::nearbyint(factor * static_cast<float>(price) / static_cast<float>(unit)));
    };
    return {price, dearer(SecondTier), dearer(ThirdTier)};
}

int HomeSettings::GetPinUnlockPrice(int progressionIndex) const {
    const int listed = static_cast<int>(PinUnlockPrices.size());
    if (progressionIndex < listed) return PinUnlockPrices.at(static_cast<std::size_t>(progressionIndex));
    int price = PinUnlockPrices.back();
    int covered = listed;
    home::PinUnlockPriceSteps last{.PriceStep = 0, .Period = 1};
    for (const home::PinUnlockPriceSteps& step : PinUnlockPriceSteps) {
        last = {.PriceStep = step.PriceStep, .Period = std::max(step.Period, 1)};
        covered += last.Period;
        price += last.PriceStep;
        if (progressionIndex < covered) return price;
    }
    return price + last.PriceStep * ((progressionIndex - covered) / last.Period + 1);
}

}  // namespace home

#pragma once

#include "engine/data/EnumNames.h"
#include "engine/data/FieldMacros.h"

#include <algorithm>
#include <string>
#include <vector>

namespace game {

enum class EnergyPurchaseCurrency { Tickets, Ads, Gems, Stars };
ENUM_NAMES(EnergyPurchaseCurrency, Tickets, Ads, Gems, Stars)

/// An offer of the energy screen.
struct EnergyPurchaseConfig {
    std::string purchaseId;
    int energyAmount = 0;
    EnergyPurchaseCurrency currency = EnergyPurchaseCurrency::Tickets;
    std::vector<int> price;  ///< for the first, second, ... purchase; the last entry repeats

    /// The price after that many purchases of this offer. `price` must not be empty.
    int GetPrice(int purchaseLevel) const {
        return price.at(std::min(static_cast<std::size_t>(std::max(purchaseLevel, 0)), price.size() - 1));
    }

    static constexpr bool IsValueRecord = true;
    FIELDS(EnergyPurchaseConfig, purchaseId, energyAmount, currency, price)
};

struct EnergyConfig {
    int energyCapacity = 0;  ///< where refilling stops
    int energyStartAmount = 0;
    float energyRestoreTime = 0;  ///< seconds for one unit; 0 or less refills at once
    std::vector<EnergyPurchaseConfig> purchaseConfigs;

    static constexpr bool IsValueRecord = true;
    FIELDS(EnergyConfig, energyCapacity, energyStartAmount, energyRestoreTime, purchaseConfigs)
};

}  // namespace game

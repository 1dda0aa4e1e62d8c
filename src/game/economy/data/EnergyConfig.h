#pragma once

#include "engine/data/EnumNames.h"
#include "engine/data/FieldMacros.h"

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
    std::vector<int> price;  ///< of the first purchase, the second and so on; the last one stays

    static constexpr bool IsValueRecord = true;
    FIELDS(EnergyPurchaseConfig, purchaseId, energyAmount, currency, price)
};

struct EnergyConfig {
    int energyCapacity = 0;  ///< where refilling stops
    int energyStartAmount = 0;
    float energyRestoreTime = 0;  ///< seconds for one unit; not above 0: nothing refills
    std::vector<EnergyPurchaseConfig> purchaseConfigs;

    static constexpr bool IsValueRecord = true;
    FIELDS(EnergyConfig, energyCapacity, energyStartAmount, energyRestoreTime, purchaseConfigs)
};

}  // namespace game

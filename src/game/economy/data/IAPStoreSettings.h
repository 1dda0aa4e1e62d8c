#pragma once

#include "engine/data/FieldMacros.h"
#include "game/core/data/Currency.h"

#include <string>
#include <vector>

namespace game {

/// What a pack of the store holds.
struct StoreReward {
    Currency CurrencyType = Currency::Gems;
    std::string Id;
    int Amount = 0;

    FIELDS(StoreReward, CurrencyType, Id, Amount)
};

/// A pack of gems or of tickets.
struct StorePackSettings {
    std::string ProductId;
    std::string ProductName;  ///< a text key, or else shown as it is
    StoreReward Reward;

    SETTINGS(StorePackSettings, ProductId, ProductName, Reward)
};

struct IAPStoreSettings {
    std::vector<StorePackSettings> Gems;
    std::vector<StorePackSettings> Tickets;

    SETTINGS(IAPStoreSettings, Gems, Tickets)
};

}  // namespace game

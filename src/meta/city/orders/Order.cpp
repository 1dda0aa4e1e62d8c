/*
 * Looks up what an order does not store itself: progress comes from the save on each call, the
 * customer from the library on first use.
 */
#include "meta/city/orders/Order.h"

#include "game/core/data/GameSaveData.h"
#include "meta/city/characters/CharactersLibrary.h"
#include "meta/city/characters/PredefinedCustomerController.h"

namespace city {

Order::Order(std::shared_ptr<game::LevelSettings> level, std::string customerId)
    : _level(std::move(level)), _customerId(std::move(customerId)) {}
Order::~Order() = default;

bool Order::IsUnfinished() const { return game::GameSaveData::Instance()->IsUnfinishedLevel(_level->Id); }

PredefinedCustomerController& Order::Customer() const {
    // Kept after the first lookup, so _customerId is read again only if the reference is empty.
    if (!_customer) _customer = &CharactersLibrary::Instance().GetPredefinedCustomer(_customerId);
    return *_customer;
}

}  // namespace city

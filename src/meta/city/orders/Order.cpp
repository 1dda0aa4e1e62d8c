#include "meta/city/orders/Order.h"

#include "game/core/data/GameSaveData.h"
#include "game/level/stages/data/LevelData.h"
#include "meta/city/characters/CharactersLibrary.h"
#include "meta/city/characters/PredefinedCustomerController.h"
#include "meta/city/orders/OrderSelection.h"

namespace city {

Order::Order(std::shared_ptr<game::LevelSettings> level, std::string customerId)
    : _level(std::move(level)), _customerId(std::move(customerId)) {}
Order::~Order() = default;

bool Order::IsUnfinished() const {
    game::GameSaveData& save = *game::GameSaveData::Instance();
    if (save.LevelName == _level->Id) return !save.LevelReplay;
    // A level that keeps a record of its own, or has failed to load, leaves that of the level before it.
    if (save.CurrentLevel()->LevelSceneName == _level->Id) return !IsLevelCompletedInCity(save, _level->Id);
    // A level with a special-event stage keeps its record while others are played. Asking for it creates one.
    const bool hasRecord = !save.GetSpecialEventData(_level->Id)->LevelSceneName.empty();
    if (!hasRecord) save.ClearSpecialEventData(_level->Id);
    return hasRecord && !save.IsCompletedLevel(_level->Id);
}

PredefinedCustomerController& Order::Customer() const {
    if (!_customer) _customer = &CharactersLibrary::Instance().GetPredefinedCustomer(_customerId);
    return *_customer;
}

}  // namespace city

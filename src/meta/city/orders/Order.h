#pragma once

#include "engine/core/Object.h"
#include "game/core/data/LevelSettings.h"

#include <memory>
#include <string>

namespace city {

class PredefinedCustomerController;

/// One level, asked for by one customer. The map object that carries its pin and the start-level overlay share it.
class Order {
public:
    Order(std::shared_ptr<game::LevelSettings> level, std::string customerId);
    ~Order();

    const std::shared_ptr<game::LevelSettings>& Level() const { return _level; }
    game::LevelType LevelType() const { return _level->Type; }
    bool IsVip() const { return LevelType() == game::LevelType::Vip; }
    bool IsSorting() const { return LevelType() == game::LevelType::Sorting; }
    /// An order of the main queue, as opposed to the VIP and sorting orders beside it.
    bool IsMain() const { return !IsVip() && !IsSorting(); }
    /// The player has started the level before and can go on where it stands, which costs nothing.
    bool IsUnfinished() const;

    const std::string& CustomerId() const { return _customerId; }
    /// The customer's template. An unknown id gives the library's default customer.
    PredefinedCustomerController& Customer() const;

    std::string MapObjectId;  ///< empty until the order is placed
    int OrderPrice = 1;       ///< energy

private:
    std::shared_ptr<game::LevelSettings> _level;
    std::string _customerId;
    mutable engine::Ref<PredefinedCustomerController> _customer;
};

}  // namespace city

#pragma once

#include "engine/data/FieldMacros.h"

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

namespace city {

/// The saved form of a customer's order.
struct OrderData {
    std::string LevelId;
    std::string CustomerId;
    std::string MapObjectId;  ///< empty when no map object was free

    FIELDS(OrderData, LevelId, CustomerId, MapObjectId)
};

/// The city's part of the save: the orders of the last visit, so that the same pins come back.
struct CityData {
    std::vector<OrderData> Orders;

    bool HasOrders() const { return !Orders.empty(); }  ///< unused
    void AddOrder(OrderData order) { Orders.push_back(std::move(order)); }
    void RemoveOrder(std::string_view levelId) {  ///< unused
        if (auto found = std::ranges::find(Orders, levelId, &OrderData::LevelId); found != Orders.end())
            Orders.erase(found);
    }
    void ClearOrders() { Orders.clear(); }
    void Clear() { ClearOrders(); }

    SETTINGS(CityData, Orders)
};

}  // namespace city

#pragma once

#include "engine/data/FieldMacros.h"

#include <string>
#include <vector>

namespace city {

/// A customer's order that waits on the map.
struct OrderData {
    std::string LevelId;
    std::string CustomerId;
    std::string MapObjectId;  ///< empty: it found no free place

    FIELDS(OrderData, LevelId, CustomerId, MapObjectId)
};

/// What the city looked like at the last visit.
struct CityData {
    std::vector<OrderData> Orders;

    SETTINGS(CityData, Orders)
};

}  // namespace city

#pragma once

#include "meta/city/orders/Order.h"

#include <memory>
#include <set>
#include <span>
#include <string>
#include <vector>

namespace game {
class GameSaveData;
class GameSettings;
}  // namespace game

namespace city {

class CityMap;
class MapObject;

using Orders = std::vector<std::shared_ptr<Order>>;

/// A completed level that was picked for a replay counts as open until it is completed again.
bool IsLevelCompletedInCity(const game::GameSaveData& save, const std::string& levelId);

/// The order that the play button starts, out of those on the map: the level in progress, else a sorting order if the
/// settings prefer one now, else a random main order. Null when there is none.
std::shared_ptr<Order> ChooseOrderToPlay(const Orders& orders, const game::GameSettings& settings,
                                         const game::GameSaveData& save);

/// Decides, once per visit, which orders stand on the city map. The saved orders come back first, the free places are
/// filled from the main queue, and one sorting and one VIP order join them when their recharge allows. A queue without
/// new levels offers completed ones again.
class OrderSelection {
public:
    /// The customer of every sorting order; never picked at random.
    static constexpr const char* MainCharacterName = "jess";

    /// `damagedLevels` have failed to load in this run and are not offered.
    OrderSelection(const game::GameSettings& settings, game::GameSaveData& save, CityMap& map,
                   std::set<std::string> damagedLevels = {});

    /// Selects the orders, binds them to map objects and writes them into the save. An empty selection saves nothing.
    Orders Run();

private:
    using Queue = std::span<const std::shared_ptr<game::LevelSettings>>;

    void AddOrdersFromSave();
    void AddMainQueueOrders();
    void AddSideQueueOrder(game::LevelType type, Queue queue, int start, int recharge, int lastCompletedAt,
                           const std::string& customerId);
    void AddAnyOrder();
    // Each returns how many orders it added. An empty customer id picks one at random.
    int AddOrders(Queue queue, const std::string& customerId, int count);
    int AddCompletedOrders(Queue queue, const std::string& customerId, int count);
    Order& AddOrder(const std::shared_ptr<game::LevelSettings>& level, const std::string& customerId);
    bool CanOffer(const std::string& levelId) const;
    std::string GetRandomCustomerId(const game::LevelSettings& level) const;

    void PlaceOrders();
    void PlaceOnFreeObject(const std::shared_ptr<Order>& order);
    void SaveSelectedOrders();

    const game::GameSettings& _settings;
    game::GameSaveData& _save;
    CityMap& _map;
    std::set<std::string> _damagedLevels;
    Orders _orders;
    std::set<std::string> _excludedCustomers{MainCharacterName};
};

}  // namespace city

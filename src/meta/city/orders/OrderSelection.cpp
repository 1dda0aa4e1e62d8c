/*
 * Builds the orders of a city visit in passes that share _orders and the set of excluded
 * customers: saved orders, main queue, side queues, and a last resort if the list is still empty.
 * Later passes depend on what earlier ones added, so their sequence matters. The chosen orders are
 * then bound to map objects and written to the save, in that order, because binding sets the ids
 * that are saved. Free functions tell whether a level is still open and pick the order to play.
 */
#include "meta/city/orders/OrderSelection.h"

#include "engine/core/Log.h"
#include "framework/extensions/Chance.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"
#include "meta/city/characters/CharactersLibrary.h"
#include "meta/city/characters/PredefinedCustomerController.h"
#include "meta/city/data/CityData.h"
#include "meta/city/map/CityMap.h"
#include "meta/city/map/MapObject.h"

#include <algorithm>

namespace city {

using game::LevelSettings;
using game::LevelType;

static constexpr const char* vipCustomer = "aiden";
static constexpr const char* officialCustomer = "chloe";

bool IsLevelCompletedInCity(const game::GameSaveData& save, const std::string& levelId) {
    return save.IsCompletedLevel(levelId) && !save.ReusedLevels().contains(levelId);
}

static std::shared_ptr<Order> RandomOrder(Orders orders, bool (Order::*isWanted)() const) {
    // The list was taken by value, so this filter leaves the caller's orders alone.
    std::erase_if(orders, [isWanted](const auto& order) { return !std::invoke(isWanted, *order); });
    return framework::RandomOrDefault(orders);
}

std::shared_ptr<Order> ChooseOrderToPlay(const Orders& orders, const game::GameSettings& settings,
                                         const game::GameSaveData& save) {
    // A level in progress wins over the sorting rules, and this is the one way a VIP order can be
    // returned.
    for (const auto& order : orders)
        if (save.IsUnfinishedLevel(order->Level()->Id)) return order;

    // A negative PlaySortingAfterLevel turns the first condition off. With 10 it fails at level
    // number 9 and holds from 10 on.
    const bool isSortingDue =
        (settings.PlaySortingAfterLevel >= 0 && save.LevelNumber >= settings.PlaySortingAfterLevel) ||
        (settings.PlaySortingAfterMeeting && !save.PartnerID.empty());
    // When no sorting order is on the map, the choice falls through to the main orders.
    if (isSortingDue && save.LevelType != LevelType::Sorting)
        if (auto order = RandomOrder(orders, &Order::IsSorting)) return order;
    return RandomOrder(orders, &Order::IsMain);
}

OrderSelection::OrderSelection(const game::GameSettings& settings, game::GameSaveData& save, CityMap& map,
                               std::set<std::string> damagedLevels)
    : _settings(settings), _save(save), _map(map), _damagedLevels(std::move(damagedLevels)) {}

Orders OrderSelection::Run() {
    // Saved orders go first because they use up main places and block a second order of their side
    // type.
    AddOrdersFromSave();
    AddMainQueueOrders();
    AddSideQueueOrder(LevelType::Sorting, _settings.SortingLevels, _settings.SortingLevelsStart,
                      _settings.SortingLevelsRecharge, _save.LastSortingLevelNumberInGeneralOrder, MainCharacterName);
    // The empty customer id still gives a fixed face, as GetRandomCustomerId returns vipCustomer
    // for VIP levels.
    AddSideQueueOrder(LevelType::Vip, _settings.VipLevels, _settings.VipLevelsStart, _settings.VipLevelsRecharge,
                      _save.LastVipLevelNumberInGeneralOrder, {});
    if (_orders.empty()) AddAnyOrder();
    if (_orders.empty()) return {};
    PlaceOrders();
    SaveSelectedOrders();
    return _orders;
}

// Selection.

void OrderSelection::AddOrdersFromSave() {
    for (const OrderData& saved : _save.CityData()->Orders) {
        const std::shared_ptr<LevelSettings> level = _settings.GetLevelSettings(saved.LevelId);
        // An order skipped here, for whichever reason, leaves its place to be filled by the passes
        // that follow.
        if (!level)
            engine::Log::Warning("Failed to load order from save. LevelId = " + saved.LevelId);
        else if (!IsLevelCompletedInCity(_save, level->Id) && CanOffer(level->Id))
            AddOrder(level, saved.CustomerId).MapObjectId = saved.MapObjectId;
    }
}

void OrderSelection::AddMainQueueOrders() {
    // Without one main order the player could never advance.
    const int capacity = std::max(_settings.CitySettings.GetPinsCount(_save.LevelNumber - 1), 1);
    // With 4 pins and 2 restored main orders, 2 are wanted. If the queue has one new level, one
    // replay fills the rest. More restored orders than pins make the count negative, and then
    // nothing is added.
    int count = capacity - static_cast<int>(std::ranges::count_if(_orders, &Order::IsMain));
    const Queue queue = _settings.MainLevels;
    count -= AddOrders(queue, {}, count);
    // The first level is the tutorial.
    if (!queue.empty()) AddCompletedOrders(queue.subspan(1), {}, count);
}

void OrderSelection::AddSideQueueOrder(LevelType type, Queue queue, int start, int recharge, int lastCompletedAt,
                                       const std::string& customerId) {
    // A restored order of this type stays whatever the recharge says, and keeps a second one from
    // joining it.
    if (std::ranges::find(_orders, type, &Order::LevelType) != _orders.end()) return;
    // With start 10, recharge 5 and the last completion at 12, level number 16 is too early (4 <
    // 5) and 17 is the first that passes.
    if (_save.LevelNumber < start || _save.LevelNumber - lastCompletedAt < recharge) return;
    if (AddOrders(queue, customerId, 1) == 0) AddCompletedOrders(queue, customerId, 1);
}

/// The last resort when the rules leave nothing to play: ignores recharges and exclusions from replay.
void OrderSelection::AddAnyOrder() {
    for (const auto* queue : {&_settings.MainLevels, &_settings.SortingLevels, &_settings.VipLevels}) {
        const auto level = std::ranges::find_if(*queue, [this](const auto& one) { return CanOffer(one->Id); });
        if (level == queue->end()) continue;
        // Without this mark, AddOrdersFromSave would take the level for completed on the next
        // visit and drop the order.
        if (_save.IsCompletedLevel((*level)->Id)) _save.ReuseLevel((*level)->Id);
        AddOrder(*level, {});
        return;
    }
}

int OrderSelection::AddOrders(Queue queue, const std::string& customerId, int count) {
    int added = 0;
    for (const auto& level : queue) {
        if (added >= count) break;
        // Skipped levels do not count towards the limit, so the search goes on down the queue, in
        // its own order.
        if (_save.IsCompletedLevel(level->Id) || !CanOffer(level->Id)) continue;
        AddOrder(level, customerId);
        ++added;
    }
    return added;
}

int OrderSelection::AddCompletedOrders(Queue queue, const std::string& customerId, int count) {
    std::vector<std::shared_ptr<LevelSettings>> candidates(queue.begin(), queue.end());
    // Shuffles a copy, so replays come in random order while the queue in the settings keeps its
    // own.
    framework::Shuffle(candidates);
    const std::vector<std::string>& excluded = _settings.LevelsExcludedFromReplay;
    int added = 0;
    for (const auto& level : candidates) {
        if (added >= count) break;
        if (!_save.IsCompletedLevel(level->Id) || !CanOffer(level->Id)) continue;
        if (std::ranges::find(excluded, level->Id) != excluded.end()) continue;
        // Opens the level again in the city; IsCompletedLevel alone would still report it as done.
        _save.ReuseLevel(level->Id);
        AddOrder(level, customerId);
        ++added;
    }
    return added;
}

Order& OrderSelection::AddOrder(const std::shared_ptr<LevelSettings>& level, const std::string& customerId) {
    // The random pick runs before this order's customer is excluded, and so sees only the
    // customers of earlier orders.
    _orders.push_back(std::make_shared<Order>(level, customerId.empty() ? GetRandomCustomerId(*level) : customerId));
    _excludedCustomers.insert(_orders.back()->CustomerId());
    // The order lives on the heap, so this reference outlasts a regrowth of _orders.
    return *_orders.back();
}

// Checking against _orders keeps a level from standing on the map twice, even if the save lists it
// twice.
bool OrderSelection::CanOffer(const std::string& levelId) const {
    return !_damagedLevels.contains(levelId) &&
           std::ranges::none_of(_orders, [&](const auto& order) { return order->Level()->Id == levelId; });
}

std::string OrderSelection::GetRandomCustomerId(const LevelSettings& level) const {
    if (level.Type == LevelType::Vip) return vipCustomer;
    const bool isOfficial =
        level.Category == game::LevelCategory::Administrative || level.Category == game::LevelCategory::School;
    // Only the first official level gets this customer; a second one goes on to the random pick
    // below.
    if (isOfficial && !_excludedCustomers.contains(officialCustomer)) return officialCustomer;

    const std::vector<std::string> all = CharactersLibrary::Instance().GetAllPredefinedCustomersIds();
    std::vector<std::string> free = all;
    std::erase_if(free, [this](const std::string& id) {
        return id == vipCustomer || id == officialCustomer || _excludedCustomers.contains(id);
    });
    return framework::RandomOrDefault(free.empty() ? all : free);
}

// Placement.

void OrderSelection::PlaceOrders() {
    // Saved places are taken first, so that no other order is put on one of them.
    Orders unplaced;
    for (const auto& order : _orders) {
        MapObject* saved = _map.GetMapObject(order->MapObjectId);
        // If two saved orders name the same object, the first keeps it and the second looks for a
        // free one.
        if (saved && !saved->HasOrder())
            saved->SetOrder(order);
        else
            unplaced.push_back(order);
    }
    for (const auto& order : unplaced) PlaceOnFreeObject(order);
}

void OrderSelection::PlaceOnFreeObject(const std::shared_ptr<Order>& order) {
    // Objects for sorting orders are kept apart: other orders do not take them, and a sorting
    // order takes nothing else.
    MapObject* place = order->IsSorting() ? _map.GetFreeMapObject(LevelType::Sorting)
                                          : _map.GetFreeMapObjectExcept({LevelType::Sorting});
    if (place) {
        // Replaces a saved id whose object was missing or taken, so that the save gets the new
        // place.
        order->MapObjectId = place->Id();
        place->SetOrder(order);
    } else if (!order->MapObjectId.empty()) {
        engine::Log::Warning("Missing MapObject with id " + order->MapObjectId + ". Fallback to random point.");
    }
}

void OrderSelection::SaveSelectedOrders() {
    CityData& data = *_save.CityData();
    data.ClearOrders();
    // The id comes from the resolved customer, so an unknown saved id is replaced by that of the
    // library's default customer.
    for (const auto& order : _orders)
        data.AddOrder(
            {.LevelId = order->Level()->Id, .CustomerId = order->Customer().Id(), .MapObjectId = order->MapObjectId});
}

}  // namespace city

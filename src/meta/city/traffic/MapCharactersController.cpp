/*
 * Keeps pedestrians walking between pairs of map points. RunPassers starts a PasserWay for each
 * pair, which launches a separate RunPasser for every walker; that one creates, places, moves and
 * finally destroys its customer. Initialize must come first, because the map and the navigation
 * controller are used unchecked.
 */
#include "meta/city/traffic/MapCharactersController.h"

#include "engine/core/Log.h"
#include "engine/data/Types.h"
#include "framework/extensions/Chance.h"
#include "meta/city/characters/CharactersLibrary.h"
#include "meta/city/characters/NavMeshCharacterAgent.h"
#include "meta/city/characters/NavigationController.h"
#include "meta/city/characters/SkinnedCustomerController.h"
#include "meta/city/map/CityMap.h"
#include "meta/city/map/MapPoint.h"

namespace city {

using engine::Seconds;
using engine::Vector3;

void MapCharactersController::Initialize(CityMap& map, NavigationController* navigationController) {
    _map = &map;
    _navigationController = navigationController;
}

void MapCharactersController::RunPassers() {
    const auto& points = _map->Points().Passers();
    // Points pair up as 0-1, 2-3 and so on, so the last of five is ignored. Writing the test as i
    // + 1 keeps an empty list from wrapping below zero.
    for (std::size_t i = 0; i + 1 < points.size(); i += 2)
        engine::StartRoutine(this, PasserWay(points[i]->Position(), points[i + 1]->Position()));
}

CustomerController* MapCharactersController::CreateCustomer() {
    const SkinnedCustomerController* source = CharactersLibrary::Instance().GetSkinnedCustomer(CustomerGroup::Any);
    if (!source) {
        engine::Log::Error("No customer template of the group 'Any' was found.", this);
        return nullptr;
    }
    SkinnedCustomerController& customer = engine::Clone(*source, &Owner());
    customer.GetTransform().SetLocalScale(Vector3::One * _charactersScale);
    customer.RandomizeLook();
    _navigationController->SetupAgent(*_navigationController->GetAgent(customer, true));
    return &customer;
}

void MapCharactersController::LocateCustomerAt(CustomerController& customer, const Vector3& position,
                                               const engine::Quaternion& rotation) {
    customer.GetTransform().SetPositionAndRotation(position, rotation);
    // The agent is warped along with the transform, so that both start from the same position.
    if (NavMeshCharacterAgent* agent = _navigationController->GetAgent(customer, false)) agent->Warp(position);
}

engine::Routine MapCharactersController::PasserWay(Vector3 from, Vector3 to) {
    // A random start keeps the paths from sending their first walkers all at once.
    co_yield Seconds{engine::Random::Float(0, 1)};
    for (;;) {
        // Started as its own routine and not awaited, so the next walker can set out while earlier
        // ones are still on the way.
        engine::StartRoutine(this, RunPasser(from, to));
        co_yield Seconds{framework::RandomBetween(_walkDelay)};
    }
}

engine::Routine MapCharactersController::RunPasser(Vector3 from, Vector3 to) {
    const engine::Ref<CustomerController> customer = CreateCustomer();
    if (!customer) co_return;
    // The height difference is left out to keep the walker upright: from (0, 0, 0) to (3, 2, 4) it
    // faces (3, 0, 4).
    LocateCustomerAt(*customer, from, engine::Quaternion::LookRotation({to.x - from.x, 0, to.z - from.z}));
    co_yield Seconds{1};
    co_yield _navigationController->MoveCharacterToRoutine(*customer, to, _charactersSpeed);
    engine::Destroy(&customer->Owner());
}

REGISTER_TYPE(MapCharactersController)

}  // namespace city

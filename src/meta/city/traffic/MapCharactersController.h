#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/maths/Quaternion.h"
#include "engine/scene/Component.h"
#include "engine/tasks/Routine.h"

namespace city {

class CityMap;
class CustomerController;
class NavigationController;

/// Sends passers-by with random looks along the map's paths, and removes each on arrival.
class MapCharactersController final : public engine::Component {
public:
    void Initialize(CityMap& map, NavigationController* navigationController);
    /// Starts one endless routine per pair of passer points.
    void RunPassers();

    /// Null, with an error in the log, when the library has nobody to send.
    CustomerController* CreateCustomer();
    void LocateCustomerAt(CustomerController& customer, const engine::Vector3& position,
                          const engine::Quaternion& rotation);

private:
    engine::Routine PasserWay(engine::Vector3 from, engine::Vector3 to);
    engine::Routine RunPasser(engine::Vector3 from, engine::Vector3 to);

    float _charactersScale = 1;
    float _charactersSpeed = 1;
    engine::Vector2 _walkDelay{1, 2};  ///< seconds between two passers-by on one path
    engine::Ref<CityMap> _map;
    engine::Ref<NavigationController> _navigationController;

    FIELDS(MapCharactersController, _charactersScale, _charactersSpeed, _walkDelay)
};

}  // namespace city

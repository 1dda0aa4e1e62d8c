#pragma once

#include "engine/assets/Asset.h"
#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "meta/city/traffic/Car.h"
#include "meta/city/traffic/CarLinearWay.h"

#include <unordered_map>
#include <vector>

namespace city {

/// Owns the city's cars, pooled by template, and starts and stops the lanes that drive them.
class CarsController final : public engine::Component {
public:
    /// Leaves the lanes stopped.
    void Initialize();
    void Play();
    void Stop();

    /// Null when there are no templates.
    Car* GetRandomCar(engine::SceneObject& parent);
    /// Destroys a car that didn't come from this controller.
    void ReturnCar(Car& car);

private:
    engine::Vector3 _carsScale{1, 1, 1};
    std::vector<engine::Asset<Car>> _templates;
    std::vector<engine::Ref<CarLinearWay>> _ways;

    // Templates are named by their index.
    std::unordered_map<engine::Ref<Car>, int> _takenInstances;
    std::unordered_map<int, std::vector<engine::Ref<Car>>> _pooledInstances;

    FIELDS(CarsController, _carsScale, _templates, _ways)
};

}  // namespace city

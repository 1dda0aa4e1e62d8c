/*
 * Lends cars to the lanes and takes them back into one pool per template. _takenInstances
 * remembers the template of each lent car, so that ReturnCar finds the right pool. Initialize has
 * to precede Play, since a lane without a controller doesn't advance.
 */
#include "meta/city/traffic/CarsController.h"

#include "engine/data/Types.h"
#include "engine/scene/Transform.h"
#include "framework/extensions/Chance.h"

namespace city {

void CarsController::Initialize() {
    for (const auto& way : _ways) way->Initialize(*this);
    Stop();
}
void CarsController::Play() {
    for (const auto& way : _ways) way->Play();
}
void CarsController::Stop() {
    for (const auto& way : _ways) way->Stop();
}

Car* CarsController::GetRandomCar(engine::SceneObject& parent) {
    if (_templates.empty()) return nullptr;
    int templateIndex = 0;
    const Car& source = *framework::GetRandom(_templates, templateIndex);
    std::vector<engine::Ref<Car>>& pool = _pooledInstances[templateIndex];
    if (pool.empty()) pool.emplace_back(&engine::Clone(source, &parent));
    const engine::Ref<Car> car = pool.back();
    pool.pop_back();

    car->GetTransform().SetParent(&parent.GetTransform(), false);
    // Set before the lane places the car, because Car scales its anchor offset by the local scale.
    car->GetTransform().SetLocalScale(_carsScale);
    car->Owner().SetActive(true);
    _takenInstances[car] = templateIndex;
    return car.Get();
}

void CarsController::ReturnCar(Car& car) {
    const auto taken = _takenInstances.extract(&car);
    if (!taken) return engine::Destroy(&car.Owner());
    _pooledInstances[taken.mapped()].emplace_back(&car);
    car.Owner().SetActive(false);
    // Moved off the lane, so that an idle car isn't tied to the lane that used it last.
    car.GetTransform().SetParent(&GetTransform(), false);
}

REGISTER_TYPE(CarsController)

}  // namespace city

/*
 * Moves cars along one straight lane. Update and the warm-up in Play share Advance, which spawns
 * when the period is over, moves each car by its travelled distance and hands arrivals back to the
 * controller.
 */
#include "meta/city/traffic/CarLinearWay.h"

#include "engine/data/Types.h"
#include "engine/time/Time.h"
#include "framework/extensions/Chance.h"
#include "meta/city/traffic/Car.h"
#include "meta/city/traffic/CarsController.h"

namespace city {

void CarLinearWay::Initialize(CarsController& controller) { _controller = &controller; }

void CarLinearWay::Play() {
    constexpr float step = 0.5f;
    Owner().SetActive(true);
    // Counts the field itself down, so a later Play skips the warm-up. A value of 2 gives four
    // steps of half a second.
    for (; _warmUpTime > 0; _warmUpTime -= step) Advance(step);
}

void CarLinearWay::Update() { Advance(engine::Time::Delta()); }

void CarLinearWay::Advance(float seconds) {
    if (!_controller) return;
    _spawnTime += seconds;
    if (_spawnTime > _spawnPeriod) Spawn();

    const float length = engine::Distance(_from, _to);
    // Runs backwards, so erasing an arrived car doesn't make the loop skip its neighbour. A lane
    // of zero length takes the other branch and is never divided by.
    for (std::size_t i = _entities.size(); i-- > 0;) {
        Entity& entity = _entities[i];
        entity.Distance += _speed * seconds;
        if (entity.Distance < length) {
            entity.Car->SetAnchoredPosition(engine::Lerp(_from, _to, entity.Distance / length));
        } else {
            _controller->ReturnCar(*entity.Car);
            _entities.erase(_entities.begin() + static_cast<std::ptrdiff_t>(i));
        }
    }
}

void CarLinearWay::Spawn() {
    constexpr float fallbackPeriod = 5;
    _spawnTime = 0;
    _spawnPeriod = framework::RandomBetween(_spawnPeriodRange);
    if (_spawnPeriod <= 0) _spawnPeriod = fallbackPeriod;
    Car* car = _controller->GetRandomCar(Owner());
    if (!car) return;
    car->SetAnchoredPosition(_from);
    car->SetDirection(_to - _from);
    _entities.push_back({.Car = car});
}

REGISTER_TYPE(CarLinearWay)

}  // namespace city

#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/maths/Vector.h"
#include "engine/scene/Component.h"

#include <vector>

namespace city {

class Car;
class CarsController;

/// A straight lane. It takes cars from the controller at random intervals, drives them from one end to the other in
/// game time, and gives them back.
class CarLinearWay final : public engine::Component {
public:
    void Initialize(CarsController& controller);
    void Play();
    /// The cars wait where they are.
    void Stop() { Owner().SetActive(false); }

protected:
    void Update() override;

private:
    struct Entity {
        engine::Ref<city::Car> Car;
        float Distance = 0;
    };

    void Advance(float seconds);
    void Spawn();

    engine::Vector3 _from, _to;
    engine::Vector2 _spawnPeriodRange{1, 3};  ///< seconds between two cars
    float _speed = 2;
    float _warmUpTime = 0;  ///< seconds simulated at the first Play, so that the street doesn't start empty

    engine::Ref<CarsController> _controller;
    std::vector<Entity> _entities;
    float _spawnTime = 0;
    float _spawnPeriod = 0;

    FIELDS(CarLinearWay, _from, _to, _spawnPeriodRange, _speed, _warmUpTime)
};

}  // namespace city

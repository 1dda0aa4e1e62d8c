#include "ui/controls/images/Rotators.h"

#include "engine/data/Types.h"
#include "engine/scene/Transform.h"
#include "engine/time/Time.h"

#include <cmath>

namespace ui {

REGISTER_TYPE(Rotator)
REGISTER_TYPE(DiscreteRotator)

void Rotator::Update() { GetTransform().Rotate(engine::Vector3::Forward, _speed); }

void DiscreteRotator::OnEnable() {
    _time = 0;
    _phase = GetTransform().LocalEulerAngles().z;
}

void DiscreteRotator::Update() {
    if (_angularSpeed == 0 || _discreteAngle == 0) return;
    _time = std::fmod(
        _time,
        360 / _angularSpeed);  // keeps the time small, since float precision would make the steps coarse after hours
    float steps = engine::Floor(_time * _angularSpeed / std::abs(_discreteAngle));
    GetTransform().SetLocalEulerAngles({0, 0, _phase + _discreteAngle * steps});
    _time += engine::Time::UnscaledDelta();
}

}  // namespace ui

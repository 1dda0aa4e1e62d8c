#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"

namespace ui {

/// Turns an element by a few degrees in every frame.
class Rotator : public engine::Component {  ///< unused
protected:
    void Update() override;

private:
    float _speed = -0.1f;  ///< degrees

    FIELDS(Rotator, _speed)
};

/// A loading spinner: rotates an element in steps, in unscaled time.
class DiscreteRotator : public engine::Component {
protected:
    void OnEnable() override;
    void Update() override;

private:
    float _angularSpeed = 60;  ///< degrees per second
    float _discreteAngle = 10;
    float _time = 0;
    float _phase = 0;

    FIELDS(DiscreteRotator, _angularSpeed, _discreteAngle)
};

}  // namespace ui

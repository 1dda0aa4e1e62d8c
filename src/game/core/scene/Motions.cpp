/*
 * Moves objects in four independent ways. The rotation and the sweep along x run on request, as a
 * routine and a tween, while the spiral flight and the pull work in Update. These two cover a
 * fraction of the remaining distance per frame, so they slow down as they come near.
 */
#include "game/core/scene/Motions.h"

#include "engine/data/Types.h"
#include "engine/scene/Transform.h"
#include "engine/time/Time.h"
#include "engine/tween/TransformTweens.h"
#include "framework/extensions/Chance.h"

#include <cmath>

namespace game {

void Rotator3D::SetTarget(engine::Transform& target) {
    _target = &target;
    // Otherwise ResetToDefault would give the new target the rotation of the former one.
    SetAsDefault();
}
void Rotator3D::SetAsDefault() { _default = _target->LocalRotation(); }
void Rotator3D::ResetToDefault() { _target->SetLocalRotation(_default); }

void Rotator3D::StartRotation() {
    // A second routine would double the speed.
    if (!_rotation.IsRunning()) _rotation = engine::StartRoutine(this, Rotate());
}
void Rotator3D::StopRotation(bool resetToDefault) {
    engine::StopRoutine(_rotation);
    if (resetToDefault) ResetToDefault();
}

engine::Routine Rotator3D::Rotate() {
    // The routine ends by itself once the target reference is empty.
    while (_target) {
        _target->Rotate(_axes, _angularSpeed * engine::Time::UnscaledDelta());
        co_yield engine::NextFrame{};
    }
}

void Sparkable::Reset() {
    engine::Vector3 position = GetTransform().LocalPosition();
    position.x = _from;
    GetTransform().SetLocalPosition(position);
}

engine::Tween Sparkable::Sparkle() {
    return engine::Tweens::LocalPosition(GetTransform(), engine::Coordinate::X, _to, _duration).SetEase(_ease);
}
void Sparkable::SimulatePlay() {
    // Sparkle sets only the end of the sweep, so x has to return to the start first.
    Reset();
    Sparkle();
}

void SpiralFollower::Start() {
    // Random starting phases keep several followers from moving in step.
    _angle = engine::Random::Float(0, 2 * engine::Pi);
    _radiusPhase = engine::Random::Float(0, 1);
    _heightPhase = engine::Random::Float(0, 1);
    _heightDirection = framework::FlipCoin() ? 1 : -1;
    _position = GetTransform().Position();
}

void SpiralFollower::Update() {
    if (!_target) return;
    const float seconds = engine::Time::Delta() * _timeScale;
    _angle = std::fmod(_angle + seconds * _circlingSpeed, 2 * engine::Pi);
    // This phase jumps from 1 back to 0, while the height phase below turns round at both ends.
    _radiusPhase = std::fmod(_radiusPhase + seconds * _radiusCurvingSpeed, 1);
    _heightPhase += seconds * _heightSpeed * _heightDirection;
    if (_heightPhase > 1) _heightDirection = -1;
    if (_heightPhase < 0) _heightDirection = 1;
    // Removes the overshoot: 0.98 plus a step of 0.05 gives 1.03, which turns the direction and
    // becomes 1.
    _heightPhase = engine::Clamp01(_heightPhase);

    const float radius = _radius * _radiusCurve.At(_radiusPhase);
    const float height = engine::Lerp(_height.x, _height.y, _heightCurve.At(_heightPhase));
    const engine::Vector3 goal =
        _target->Position() + engine::Vector3{radius * std::sin(_angle), height, radius * std::cos(_angle)};
    // Has to precede the step: with a _followingEase of 1, the step ends on the goal and leaves no
    // direction to take.
    GetTransform().SetForward((_position - goal).Normalized());
    _position = engine::Lerp(_position, goal, _followingEase);
    GetTransform().SetPosition(_position);
}

void PullJoint::Sync() {
    if (_pulledObject) _pulledObject->SetPosition(GetTransform().Position());
}

void PullJoint::Update() {
    constexpr float arrivalDistance = 0.01f;
    const engine::Vector3 position = GetTransform().Position();
    // Each step leaves a remainder, so without this limit the object would creep on. From a
    // distance of 1 at speed 0.01, it takes about 460 frames to come to rest.
    if (_pulledObject && Distance(_pulledObject->Position(), position) >= arrivalDistance)
        _pulledObject->SetPosition(engine::Lerp(_pulledObject->Position(), position, _speed));
}

REGISTER_TYPE(Rotator3D)
REGISTER_TYPE(Sparkable)
REGISTER_TYPE(SpiralFollower)
REGISTER_TYPE(PullJoint)

}  // namespace game

#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/maths/Curve.h"
#include "engine/maths/Vector.h"
#include "engine/scene/Transform.h"
#include "engine/tasks/Routine.h"
#include "engine/tween/Tween.h"

namespace game {

/// Rotates its own or another transform between StartRotation and StopRotation, in unscaled time.
class Rotator3D final : public engine::Component {
public:
    void SetTarget(engine::Transform& target);
    /// Stores the target's current rotation as the one that ResetToDefault restores.
    void SetAsDefault();
    void ResetToDefault();

    void StartRotation();                    ///< unused
    void StopRotation(bool resetToDefault);  ///< unused

protected:
    void Awake() override { SetTarget(GetTransform()); }

private:
    engine::Routine Rotate();

    engine::Vector3 _axes = engine::Vector3::Up;
    float _angularSpeed = 45;  ///< degrees per second
    engine::Ref<engine::Transform> _target;
    engine::Quaternion _default;
    engine::RoutineHandle _rotation;

    FIELDS(Rotator3D, _axes, _angularSpeed)
};

/// A highlight that sweeps once across an object, from left to right.
class Sparkable final : public engine::Component {  ///< unused
public:
    engine::Tween Sparkle();

    // Authoring aids: take the current position as the start or the end, and preview them.
    void SaveFromPosition() { _from = GetTransform().LocalPosition().x; }  ///< unused
    void SaveToPosition() { _to = GetTransform().LocalPosition().x; }      ///< unused
    void SimulatePlay();                                                   ///< unused

protected:
    void Awake() override { Reset(); }

private:
    void Reset();

    float _from = 0, _to = 0;  ///< along x
    float _duration = 1;
    engine::Ease _ease = engine::Ease::InOutCubic;

    FIELDS(Sparkable, _from, _to, _duration, _ease)
};

/// Flies around something like a moth, in circles that grow, shrink, rise and sink.
class SpiralFollower final : public engine::Component {
protected:
    void Start() override;
    void Update() override;

private:
    engine::Ref<engine::Transform> _target;
    float _timeScale = 1;
    float _radius = 1;
    float _circlingSpeed = 1;       ///< radians per second
    float _radiusCurvingSpeed = 1;  ///< curve cycles per second, like the next speed
    engine::Curve _radiusCurve = engine::Curve::Constant(1);
    engine::Vector2 _height{0, 1};  ///< minimum and maximum above the target
    float _heightSpeed = 1;
    engine::Curve _heightCurve;
    float _followingEase = 0.01f;  ///< the fraction of the remaining distance covered per frame

    engine::Vector3 _position;
    float _angle = 0, _radiusPhase = 0, _heightPhase = 0, _heightDirection = 1;

    FIELDS(SpiralFollower, _target, _timeScale, _radius, _circlingSpeed, _radiusCurvingSpeed, _radiusCurve, _height,
           _heightSpeed, _heightCurve, _followingEase)
};

/// Pulls a target towards itself, easing out.
class PullJoint final : public engine::Component {  ///< unused
public:
    engine::Transform* PulledObject() const { return _pulledObject.Get(); }      ///< unused
    void SetPulledObject(engine::Transform* object) { _pulledObject = object; }  ///< unused
    /// The fraction of the remaining distance covered per frame: 0.01 to 1.
    float Speed() const { return _speed; }
    void SetSpeed(float speed) { _speed = engine::Clamp(speed, 0.01f, 1); }  ///< unused
    /// Moves the pulled object here at once.
    void Sync();  ///< unused

protected:
    void Update() override;

private:
    engine::Ref<engine::Transform> _pulledObject;
    float _speed = 0.01f;

    FIELDS(PullJoint, _pulledObject, _speed)
};

}  // namespace game

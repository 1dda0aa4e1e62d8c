#pragma once

#include "engine/scene/Transform.h"
#include "engine/tween/TransformTweens.h"

namespace home {

/// The movements of the story's cars. The street runs along z; all moves are in unscaled time.
namespace CarMoves {

inline engine::Vector3 AlongStreet(float distance) { return {0, 0, distance}; }

inline engine::Tween MoveCar(engine::Transform& car, const engine::Vector3& to, float seconds, float delay,
                             engine::Ease ease) {
    return engine::Tweens::Position(car, to, seconds).SetDelay(delay).SetEase(ease).SetUnscaled();
}

/// Shows the car `distance` before the place where it stands, and lets it brake to a halt there.
inline engine::Tween DriveUp(engine::Transform& car, float distance, float seconds, float delay) {
    const engine::Vector3 stop = car.Position();
    car.SetPosition(stop - AlongStreet(distance));
    car.Owner().SetActive(true);
    return MoveCar(car, stop, seconds, delay, engine::Ease::OutSine);
}

}  // namespace CarMoves
}  // namespace home

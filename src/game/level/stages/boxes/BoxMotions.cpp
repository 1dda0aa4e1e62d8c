/*
 * Builds the tweens and returns them running, so that a caller can stop or finish them, as Box
 * does with its bounce.
 */
#include "game/level/stages/boxes/BoxMotions.h"

#include "engine/maths/Random.h"
#include "engine/scene/Transform.h"
#include "engine/tween/TransformTweens.h"
#include "game/core/data/GameSettings.h"
#include "game/level/items/shelves/AbstractTargetPlace.h"

namespace game::BoxMotions {

using engine::Coordinate;

engine::Tween Bounce(engine::Transform& target, const engine::Vector3& scale) {
    const GameSettings& settings = GameSettings::Instance();
    // The stretch is applied at once; only the way back is animated.
    target.SetLocalScale(scale * engine::Vector3{1, settings.ShowStuffBoxBounceScale, 1});
    return engine::Tweens::Scale(target, scale, settings.ShowStuffBoxBounceTime)
        .SetEase(settings.ShowStuffBoxBounceEasing);
}

engine::Tween SlideOutOfRoom(engine::Transform& target) {
    constexpr float distance = 10, time = 0.4f;
    const bool alongX = engine::Random::Int(0, 100) % 2 == 1;
    const int axis = alongX ? 0 : 2;
    // The room is open on the sides that face the camera.
    const float way = FindDirectionToCamera(target.Owner())[axis] > 0 ? distance : -distance;
    return engine::Tweens::Position(target, alongX ? Coordinate::X : Coordinate::Z, target.Position()[axis] + way, time)
        .SetEase(engine::Ease::InBack);
}

}  // namespace game::BoxMotions

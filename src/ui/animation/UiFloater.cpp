/*
 * Runs two endless position tweens, one on x and one on y, each of which starts its successor when
 * it completes. MoveAcross picks a random point on the circle for both, and MoveUpOrDown takes the
 * y of the latest one. As y starts later by a fifth of _time, the axes turn at different moments.
 */
#include "ui/animation/UiFloater.h"

#include "engine/data/Types.h"
#include "engine/maths/Random.h"
#include "engine/tween/TransformTweens.h"

#include <cmath>

namespace ui {

using engine::Coordinate;
namespace Tweens = engine::Tweens;

REGISTER_TYPE(UiFloater)

void UiFloater::OnEnable() {
    MoveAcross();
    _delayed = Delayed(this, _time * 0.2f, [this] { MoveUpOrDown(); });
}

void UiFloater::OnDisable() {
    // During that first delay the vertical tween doesn't exist yet, so its pending start is
    // stopped separately.
    StopRoutine(_delayed);
    Tweens::Kill(*this);
}

void UiFloater::MoveAcross() {
    const float angle = engine::Random::Float(0, 2 * engine::Pi);
    _point = engine::Vector2{std::cos(angle), std::sin(angle)} * _radius;
    Tweens::LocalPosition(GetTransform(), Coordinate::X, _point.x, _time)
        .SetEase(engine::Ease::InOutSine)
        .SetId(this)
        .OnComplete(this, &UiFloater::MoveAcross);
}

void UiFloater::MoveUpOrDown() {
    Tweens::LocalPosition(GetTransform(), Coordinate::Y, _point.y, _time)
        .SetEase(engine::Ease::InOutSine)
        .SetId(this)
        .OnComplete(this, &UiFloater::MoveUpOrDown);
}

}  // namespace ui

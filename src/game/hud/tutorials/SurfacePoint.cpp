#include "game/hud/tutorials/SurfacePoint.h"

#include "engine/scene/Transform.h"
#include "game/hud/tutorials/TutorialController.h"

namespace game {

SurfacePoint::SurfacePoint(Space space, const engine::Transform& target, const engine::Vector3& offset)
    : _space(space), _target(&target), _offset(offset) {
    // The target may be gone by the end of the hand's delay.
    Project();
}

engine::Vector2 SurfacePoint::Project() {
    if (_target.IsGone()) return _lastKnown;
    const engine::Vector3 position = _target ? _target->Position() + _offset : _offset;
    return _lastKnown = _space == Space::Ui ? TutorialController::UiToSurfacePoint(position)
                                            : TutorialController::GameCameraToSurfacePoint(position);
}

}  // namespace game

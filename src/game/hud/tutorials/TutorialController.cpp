#include "game/hud/tutorials/TutorialController.h"

#include "engine/data/Types.h"
#include "engine/render/Camera.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/TransformTweens.h"
#include "engine/ui/ScreenPoint.h"
#include "game/hud/tutorials/ClickTutorial.h"
#include "game/hud/tutorials/TutorialShade.h"

namespace game {

TutorialShade& TutorialController::Shade() const { return *_shade; }
ClickTutorial& TutorialController::ClickTutorial() const { return *_clickTutorial; }

void TutorialController::HideAll() {
    _shade->Hide();
    _clickTutorial->Hide();
}

// ---- The shade

void TutorialShade::Show(engine::RectTransform& target) {
    _target = &target;
    Owner().SetActive(true);
    LateUpdate();
    engine::Tweens::Kill(this);
    SetRectLerp(0);
    DoLerpRect(1, 0.4f).SetEase(engine::Ease::OutExpo).SetUnscaled().SetId(this);
}
void TutorialShade::Hide() {
    engine::Tweens::Kill(this);
    Owner().SetActive(false);
}

void TutorialShade::LateUpdate() {
    if (!_target) return;
    const auto corners = _target->WorldCorners();
    SetFocusedRect(engine::Rect::FromMinMax(GetTransform().PointToLocal(corners[0]).XY(),
                                            GetTransform().PointToLocal(corners[2]).XY()));
}

bool TutorialShade::AcceptsTouch(engine::Vector2 screenPoint, const engine::Camera* camera) const {
    const std::optional<engine::Vector2> point = ScreenToLocal(Rect(), screenPoint, camera);
    return point && !FocusedRect().Contains(*point);
}

// ---- The hand

void ClickTutorial::Show(engine::RectTransform& target, engine::Vector2 offset) {
    Hide();
    _target = &target;
    _offset = offset;
    Owner().SetActive(true);
    LateUpdate();
    engine::Sequence::New()
        .Append(engine::Tweens::Scale(GetTransform(), _pressScale, _pressTime))
        .Wait(_pressHoldTime)
        .Append(engine::Tweens::Scale(GetTransform(), 1, _pressTime))
        .Wait(_normalHoldTime)
        .SetLoops(-1)
        .SetUnscaled()
        .SetId(this);
}
void ClickTutorial::Hide() {
    engine::Tweens::Kill(this);
    GetTransform().SetLocalScale(engine::Vector3::One);
    Owner().SetActive(false);
}

void ClickTutorial::LateUpdate() {
    if (!_target) return;
    const engine::Vector2 middle = _target->Rect().Center() + _offset;
    GetTransform().SetPosition(_target->PointToWorld({middle.x, middle.y, 0}));
}
void ClickTutorial::OnDestroy() { engine::Tweens::Kill(this); }

REGISTER_TYPE(TutorialController)
REGISTER_TYPE(TutorialShade)
REGISTER_TYPE(ClickTutorial)

}  // namespace game

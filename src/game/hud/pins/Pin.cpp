/*
 * Shows a marker by tweening the scale of its inner circle, and keeps the whole pin in place each
 * frame by following a linked transform, the camera's zoom and its rotation. The tweens touch only
 * _circle and LateUpdate only the pin's own transform, so they don't overwrite each other.
 * _isHiding blocks clicks and press tweens while the pin shrinks.
 */
#include "game/hud/pins/Pin.h"

#include "engine/data/Types.h"
#include "engine/render/Camera.h"
#include "engine/scene/Transform.h"
#include "engine/tween/TransformTweens.h"
#include "framework/device/AdsService.h"
#include "game/core/feedbacks/FeedbacksLibrary.h"
#include "game/level/items/input/RoomCamera.h"
#include "game/level/stages/Level.h"
#include "ui/animation/TweenExtensions.h"

namespace game {

using engine::Ease;
using engine::Vector3;
namespace Tweens = engine::Tweens;

constexpr float popInTime = 0.4f;
constexpr float liftTowardsCamera = 10;
constexpr float unitScaleCameraSize = 10;

static const engine::Camera* LevelCamera() {
    const Level* level = Level::Current();
    return level && level->RoomCamera() ? level->RoomCamera()->RealCamera.Get() : nullptr;
}

void Pin::ShowPin(PinType type, float delay, bool adaptiveScale) {
    for (engine::Transform* icon : _circle->Children())
        icon->Owner().SetActive(icon->SiblingIndex() == static_cast<int>(type));
    // A pin may be shown again while it still shrinks, and that old tween would end in HidePin.
    Tweens::Kill(*_circle);
    Owner().SetActive(true);
    _circle->SetLocalScale(Vector3::Zero);
    Tweens::Scale(*_circle, 1, popInTime).SetEase(Ease::OutBack).SetDelay(delay);
    // With a delay of 0.5 the pop runs until 0.9, and only then does the bounce start. The target
    // lets Kill(*_circle) find it.
    ui::TweenExtensions::BounceInfinite(*_circle, 0.03f, 0.18f).SetDelay(delay + popInTime).SetTarget(*_circle);
    _adaptiveScale = adaptiveScale;
    _isHiding = false;
}

void Pin::LinkToTransform(engine::Transform& link, const Vector3& position) {
    GetTransform().SetPosition(position);
    _linkedTransform = &link;
    _tranformOffset = position - link.Position();
    // Goes against the view direction: for a camera looking along (0, 0, 1), an offset of (0, 1,
    // 0) becomes (0, 1, -10).
    if (const auto* camera = LevelCamera()) _tranformOffset -= camera->GetTransform().Forward() * liftTowardsCamera;
}

void Pin::HidePin() {
    Tweens::Kill(*_circle);
    Owner().SetActive(false);
}

void Pin::HidePinWithAnimation() {
    _isHiding = true;
    Tweens::Kill(*_circle);
    Tweens::Scale(*_circle, 0, 0.2f).SetEase(Ease::Linear).OnComplete(this, &Pin::HidePin);
}

void Pin::Clean() {
    _linkedTransform = nullptr;
    Clicked.Clear();
}

void Pin::OnClick(engine::Vector2) {
    if (!CanBeClicked()) return;
    FeedbacksLibrary::SimulateButtonClick();
    Clicked(*this);
    if (auto* ads = framework::AdsService::Instance()) ads->ShowInterstitial("ad_interstitial_pin_click");
}

void Pin::LateUpdate() {
    engine::Transform& place = GetTransform();
    const engine::Camera* levelCamera = LevelCamera();
    if (_linkedTransform) place.SetPosition(_linkedTransform->Position() + _tranformOffset);
    // An orthographic size of 10 gives scale 1, a size of 5 gives 0.5.
    if (_adaptiveScale && levelCamera)
        place.SetLocalScale(Vector3::One * (levelCamera->OrthographicSize / unitScaleCameraSize));
    if (const auto* camera = levelCamera ? levelCamera : engine::Camera::Main())
        place.SetRotation(camera->GetTransform().Rotation());
}

void Pin::ScaleBody(float scale) {
    _tween.Kill();
    // A release during hiding must not scale the circle back up.
    if (!_isHiding) _tween = Tweens::Scale(*_circle, scale, 0.1f);
}

REGISTER_TYPE(Pin)

}  // namespace game

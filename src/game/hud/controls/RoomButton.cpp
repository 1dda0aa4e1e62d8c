/*
 * Passes pointer events on as the button's own events, and answers a press with a scale tween and
 * a click with haptics and a sound. ShowAsActive sets both the look and the flag that gates
 * presses, while Update keeps the warning mark in step with the linked room.
 */
#include "game/hud/controls/RoomButton.h"

#include "engine/data/Types.h"
#include "engine/physics/Collider.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/scene/Transform.h"
#include "engine/tween/TransformTweens.h"
#include "framework/device/AudioLibrary.h"
#include "framework/device/AudioService.h"
#include "game/level/stages/room/Room.h"

namespace game {

engine::Collider* RoomButton::Collider() const { return Get<engine::Collider>(); }

void RoomButton::Start() {
    // Started once and looped without end, since Update only switches the mark's object on and
    // off.
    engine::Tweens::Scale(invalidIndicator->GetTransform(), 1.1f, 0.5f).SetLoops(-1, engine::Looping::BackAndForth);
}

void RoomButton::Update() { invalidIndicator->Owner().SetActive(linkedRoom && linkedRoom->InvalidStuffCount() > 0); }

void RoomButton::ShowAsActive(bool active) {
    sprite->Sprite = active ? activeSprite : inactiveSprite;
    icon->Color = engine::Color::White.WithAlpha(active ? 1 : 0.25f);
    _isInteractable = active;
}

void RoomButton::OnPointerDown(engine::PointerData& pointer) {
    if (!_isInteractable) return;
    PressedDown(*this, pointer);
    ScaleTo(_pressScale);
}

// Only the event depends on the flag. A button that was dimmed while held down would otherwise
// stay at _pressScale.
void RoomButton::OnPointerUp(engine::PointerData& pointer) {
    if (_isInteractable) GoesUp(*this, pointer);
    // A second finger may have changed the room during the press.
    ScaleTo(engine::Vector2::One);
}

void RoomButton::OnPointerClick(engine::PointerData& pointer) {
    Clicked(*this, pointer);
    HapticFeedback();
    PlaySound();
}

void RoomButton::StuffOverTheButtonBegin() {
    if (_isInteractable) ScaleTo(_pressScale);
}

void RoomButton::ScaleTo(engine::Vector2 scale) {
    // Ending the old tween first keeps a quick press and release from driving the scale at the
    // same time.
    _tween.Kill();
    _tween = engine::Tweens::Scale(GetTransform(), {scale.x, scale.y, 1}, _pressDuration);
}

void RoomButton::HapticFeedback() const { framework::HapticService::Instance().DoFeedback(_pressDownFeedback); }

void RoomButton::PlaySound() const {
    if (!_muteSfx)
        framework::AudioService::Instance().PlaySfx(framework::AudioLibrary::Instance().DefaultButtonClick.Get());
}

REGISTER_TYPE(RoomButton)

}  // namespace game

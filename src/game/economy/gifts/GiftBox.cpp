/*
 * Drives the box's shader, animator and idle particles. The setters keep each value and pass it to
 * all renderers, so body and lid look alike. `PlayOpen` stores two callbacks, which events in the
 * animation clips later release through `DoOpenVfx` and `DoOpenCallback`.
 */
#include "game/economy/gifts/GiftBox.h"

#include "engine/animation/AnimationCall.h"
#include "engine/animation/Animator.h"
#include "engine/data/Types.h"
#include "engine/render/ParticleSystem.h"
#include "engine/scene/Transform.h"
#include "engine/tween/Tween.h"

#include <utility>

namespace game {

void GiftBox::SetShaderValue(const char* name, float value) {
    for (const auto& renderer : _renderers) renderer->Properties.SetFloat(name, value);
}

void GiftBox::LateUpdate() {
    // The shader gets the fill bounds as world heights, so they are recomputed every frame, after
    // the updates that may have moved or scaled the box.
    SetShaderValue("_FillStart", GetTransform().PointToWorld({0, _bottomBound, 0}).y);
    SetShaderValue("_FillEnd", GetTransform().PointToWorld({0, _topBound, 0}).y);
}

void GiftBox::SetProgress(float progress) {
    _progress = progress;
    SetShaderValue("_FillState", progress);
}

void GiftBox::SetOverlayIntensity(float intensity) {
    _overlayIntensity = intensity;
    SetShaderValue("_LerpValue", intensity);
}

void GiftBox::SetProgressionTint(const engine::Color& tint) {
    _progressionTint = tint;
    // Applies the new tint at once if the box isn't full; a full box stays white.
    SetFilled(_isFilled);
}

void GiftBox::SetFilled(bool filled) {
    _isFilled = filled;
    for (const auto& renderer : _renderers)
        renderer->Properties.SetColor("_FillColor", filled ? engine::Color::White : _progressionTint);
}

// The first renderer speaks for all, since `SetVisible` switches them together. The list must not
// be empty.
bool GiftBox::Visible() const { return _renderers.front()->IsEnabled(); }

void GiftBox::SetVisible(bool visible) {
    for (const auto& renderer : _renderers) renderer->SetEnabled(visible);
}

void GiftBox::PlayIdle() {
    SetFilled(true);
    _animator->SetTrigger("Idle");
    // The delayed start carries the particle system as its id, which lets `PlayOpen` cancel it
    // within the 0.1 seconds.
    if (_idleVfx) engine::DelayedCall(0.1f, _idleVfx.Get(), [this] { _idleVfx->Play(); }).SetId(_idleVfx);
}

void GiftBox::PlayOpen(bool jumpOn, Action openVfx, Action openCallback) {
    // Stored before the trigger is set, so they are in place when the clip's events come.
    _openVfx = std::move(openVfx);
    _openCallback = std::move(openCallback);
    SetFilled(true);
    // A pending idle would interrupt the opening, whose events would then never come.
    _animator->ResetTrigger("Idle");
    _animator->SetTrigger(jumpOn ? "Open_Result" : "Open");
    if (!_idleVfx) return;
    // Stopping alone isn't enough: a delayed start still pending would play the particles again
    // during the opening.
    engine::Tweens::Kill(_idleVfx);
    _idleVfx->Stop();
}

void GiftBox::DoOpenVfx() {
    // The member is emptied before the call, so a repeated event does nothing, and an action that
    // calls `PlayOpen` again doesn't lose its new callback.
    if (const Action action = std::exchange(_openVfx, nullptr)) action();
}

void GiftBox::DoOpenCallback() {
    if (const Action action = std::exchange(_openCallback, nullptr)) action();
}

ANIMATION_CALL(GiftBox, DoOpenVfx)
ANIMATION_CALL(GiftBox, DoOpenCallback)
REGISTER_TYPE(GiftBox)

}  // namespace game

/*
 * Sequences the pin's animations: the button pops in and out, while the animation root pulses.
 * Show and Hide first stop what is running, so they may interrupt each other.
 */
#include "meta/map/MapButtonBase.h"

#include "engine/tween/Tween.h"
#include "game/hud/pins/MapPinMotion.h"

namespace meta {

namespace MapPinMotion = game::MapPinMotion;

void MapButtonBase::Show(bool animate, float fxDelay) {
    Owner().SetActive(true);
    KillAllTweens();
    engine::Transform& body = _button->GetTransform();
    // A pop-out that was cut short may have left the button small, and without animation nothing
    // else would restore it.
    body.SetLocalScale(engine::Vector3::One);
    const auto pulse = [this, fxDelay] {
        if (fxDelay <= 0) return PlayScaleFx();
        engine::Tweens::Wait(fxDelay).SetUnscaled().SetId(_animationRoot).OnComplete(this, [this] { PlayScaleFx(); });
    };
    if (!animate) return pulse();
    MapPinMotion::PopIn(*this, body).OnComplete(this, pulse);
}

void MapButtonBase::Hide(bool animate) {
    KillAllTweens();
    if (!animate) return Owner().SetActive(false);
    MapPinMotion::PopOut(*this, _button->GetTransform());
}

void MapButtonBase::PlayScaleFx() { MapPinMotion::Pulse(*this, *_animationRoot); }

void MapButtonBase::KillAllTweens() { MapPinMotion::Stop(*this, _animationRoot.Get()); }

}  // namespace meta

/*
 * Switches a pin between pop-in, pulse and pop-out. Show and Hide both call KillTweens before they
 * start anything, so a new motion doesn't compete with the last one.
 */
#include "meta/city/map/MapButtonBase.h"

#include "engine/tween/Tween.h"
#include "game/hud/pins/MapPinMotion.h"

namespace city {

namespace MapPinMotion = game::MapPinMotion;

void MapButtonBase::Show(bool animate, float fxDelay) {
    Owner().SetActive(true);
    KillTweens();
    engine::Transform& body = _button->GetTransform();
    // Resets whatever scale an interrupted motion left behind.
    body.SetLocalScale(engine::Vector3::One);
    if (!animate) return StartPulse(fxDelay);
    MapPinMotion::PopIn(*this, body).OnComplete(this, [this, fxDelay] { StartPulse(fxDelay); });
}

void MapButtonBase::Hide(bool animate) {
    KillTweens();
    if (!animate) return Owner().SetActive(false);
    MapPinMotion::PopOut(*this, _button->GetTransform());
}

void MapButtonBase::StartPulse(float delay) {
    if (delay <= 0) return MapPinMotion::Pulse(*this, *_animationRoot);
    // The wait calls back with 0, which takes the branch above and starts the pulse.
    engine::Tweens::Wait(delay).SetUnscaled().SetId(_animationRoot).OnComplete(this, [this] { StartPulse(0); });
}

void MapButtonBase::KillTweens() { MapPinMotion::Stop(*this, _animationRoot.Get()); }

void MapButtonBase::OnDestroy() { KillTweens(); }

}  // namespace city

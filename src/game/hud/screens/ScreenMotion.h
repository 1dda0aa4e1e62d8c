#pragma once

#include "engine/tween/Tween.h"

namespace engine {
class CanvasGroup;
class Component;
}  // namespace engine
namespace ui {
class ZephraButton;
}

/// The show and hide animations of the level and gift screens' elements. All tweens run in unscaled time and have
/// `owner` as their id, so that a closing screen stops them in one call.
namespace game::ScreenMotion {

/// Scales the element's object from 0 to 1 with an overshoot.
engine::Tween PopIn(const engine::Object* owner, const engine::Component& element, float duration, float delay = 0);
engine::Tween PopOut(const engine::Object* owner, const engine::Component& element, float duration, float delay = 0);
/// From alpha 0 to 1.
engine::Tween FadeIn(const engine::Object* owner, engine::CanvasGroup& group, float duration);
engine::Tween FadeOut(const engine::Object* owner, engine::CanvasGroup& group, float duration, float delay = 0);

/// Fades a button in after a delay, during which it is invisible and can't be pressed. The button is the tween's id.
void OfferLate(ui::ZephraButton& button, float duration, float delay);
/// Stops `OfferLate` and fades an active button out.
void Withdraw(ui::ZephraButton& button, float duration);
/// Deactivates a button and makes it non-interactable, until `OfferLate`.
void HoldBack(ui::ZephraButton& button);

/// Moves an element up by that many canvas units, if the settings have a banner at the bottom of the screen.
void MakeRoomForBanner(const engine::Component& element, float lift);

}  // namespace game::ScreenMotion

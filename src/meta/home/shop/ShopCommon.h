#pragma once

#include "engine/tween/Tween.h"

namespace engine {
class Component;
}
namespace ui {
class IBackButtonHandler;
}

namespace home {

/// Helpers that the skin shop, its items and the repair panel share.
namespace ShopCommon {

// Both run in unscaled time, have the component as their id, and end its earlier tweens.
/// Scales the component's object up from 0, with an overshoot.
engine::Tween PopIn(const engine::Component& target, float delay = 0);
engine::Tween PopOut(const engine::Component& target, float delay = 0);
/// Ignores new touches on the home screen while a panel opens, and those beside the panel a little longer: a finger
/// that was tapping the map must neither buy anything nor close the panel. `Outside` needs a `CanvasRaycaster` for
/// that.
void IgnoreTouchesWhileOpening(const engine::Component& panel);

/// Takes the gems and counts the HUD down. False, with nothing taken, when the player has too few.
[[nodiscard]] bool TryPay(int gems);
void SetHandlesBackButton(ui::IBackButtonHandler& handler, bool handles);
void HideTutorials();

}  // namespace ShopCommon

}  // namespace home

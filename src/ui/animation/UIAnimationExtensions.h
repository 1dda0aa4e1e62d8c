#pragma once

#include "engine/tween/Sequence.h"

#include <functional>

namespace engine {
class CanvasGroup;
class Text;
class Transform;
}  // namespace engine

namespace ui {

/// Show and hide animations for panels and texts. Most run in unscaled time, so that a screen opens while the game is
/// paused. The animated object is the id of its tweens.
namespace UIAnimationExtensions {

/// Fades the group in, then scales it up to full size. Kills the group's running tweens.
engine::Sequence ShowCanvasGroup(engine::CanvasGroup& canvasGroup, float delay = 0, float time = 0.2f,
                                 bool animated = true, bool onlyApha = false);
engine::Sequence HideCanvasGroup(engine::CanvasGroup& canvasGroup, float delay = 0, float time = 0.2f,
                                 bool animated = true, bool onlyApha = false);
/// Shows the group with a light bounce, in game time.
void BounceCanvasGroup(engine::CanvasGroup& canvasGroup, float maxScale, float minScale, float delay = 0,
                       float time = 0.2f, bool animated = true);  ///< unused
/// Overshoots, undershoots and settles `times` times, in game time. The callback runs after each bounce.
void LightBounce(engine::Transform& target, int times, float maxScale, float minScale, float delay = 0,
                 float time = 0.15f, std::function<void()> callback = {});

void ShowText(engine::Text& text, float time = 0.2f, bool animated = true);  ///< unused
void HideText(engine::Text& text, float time = 0.2f, bool animated = true);  ///< unused
void ShowTransform(engine::Transform& target, float time = 0.2f);            ///< unused
void HideTransform(engine::Transform& target, float time = 0.2f);            ///< unused

}  // namespace UIAnimationExtensions
}  // namespace ui

#pragma once

#include "engine/tween/Sequence.h"

#include <functional>

namespace engine {
class CanvasGroup;
class Text;
class Transform;
}  // namespace engine

namespace ui {

/// How panels and texts come and go. Most of it runs in unscaled time, so that a screen opens while the game stands
/// still. The animated object is the id of its tweens.
namespace UIAnimationExtensions {

/// Fades it in, then lets it grow to its size. What was still running on the group ends.
engine::Sequence ShowCanvasGroup(engine::CanvasGroup& canvasGroup, float delay = 0, float time = 0.2f,
                                 bool animated = true, bool onlyApha = false);
engine::Sequence HideCanvasGroup(engine::CanvasGroup& canvasGroup, float delay = 0, float time = 0.2f,
                                 bool animated = true, bool onlyApha = false);
/// Shows it with a light bounce, in game time.
void BounceCanvasGroup(engine::CanvasGroup& canvasGroup, float maxScale, float minScale, float delay = 0,
                       float time = 0.2f, bool animated = true);
/// Larger, smaller, and to its size, in game time; the callback comes after each time.
void LightBounce(engine::Transform& target, int times, float maxScale, float minScale, float delay = 0,
                 float time = 0.15f, std::function<void()> callback = {});

void ShowText(engine::Text& text, float time = 0.2f, bool animated = true);
void HideText(engine::Text& text, float time = 0.2f, bool animated = true);
void ShowTransform(engine::Transform& target, float time = 0.2f);
void HideTransform(engine::Transform& target, float time = 0.2f);

}  // namespace UIAnimationExtensions
}  // namespace ui

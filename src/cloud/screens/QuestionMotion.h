#pragma once

#include "engine/tween/Tween.h"

namespace engine {
class CanvasGroup;
class Image;
class Transform;
}  // namespace engine

/// The open and close animations of the selection screen and its warning, in unscaled time. All tweens have `screen` as
/// their id.
namespace cloud::QuestionMotion {

/// The group is interactable only once the window has its full size.
void AnimateIn(const engine::Object* screen, engine::Image& shade, engine::CanvasGroup& group,
               engine::Transform& window);
/// Stops the opening, which would make the group interactable again. Returns the window's tween.
engine::Tween AnimateOut(const engine::Object* screen, engine::Image& shade, engine::CanvasGroup& group,
                         engine::Transform& window);

}  // namespace cloud::QuestionMotion

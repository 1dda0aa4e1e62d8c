#pragma once

#include "engine/tween/Tween.h"

namespace engine {
class CanvasGroup;
class Component;
}  // namespace engine

namespace home {

// The show and hide animations of the speech bubble and the toast. The tweens run in unscaled time with the view as
// their id; each function first stops the view's running ones. The fade takes half the time of the scale tween, which
// is returned.

engine::Tween PopIn(engine::Component& view, engine::CanvasGroup& group, float duration, float delay = 0);
engine::Tween PopOut(engine::Component& view, engine::CanvasGroup& group, float duration, float delay = 0);
/// Sets scale and alpha to 0 at once.
void Collapse(engine::Component& view, engine::CanvasGroup& group);

}  // namespace home

#pragma once

#include "engine/scene/Transform.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/Tween.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Text.h"
#include "game/core/effects/Vfx.h"

#include <vector>

namespace events {

/// The animations and switches that the states of level elements and map pins share. Each animation sets its own start
/// values when it begins.
namespace ElementTweens {

using Stars = std::vector<engine::Ref<engine::Transform>>;
using Effects = std::vector<engine::Ref<game::Vfx>>;

/// Seconds of a state's show or hide.
inline constexpr float Duration = 0.3f;

/// Grows from nothing with an overshoot, and stays invisible during the delay.
engine::Sequence PopIn(engine::Transform& target, float seconds, float delay = 0, float endScale = 1);
engine::Tween PopOut(engine::Transform& target, float seconds);
/// From transparent to opaque.
engine::Sequence FadeIn(engine::CanvasGroup& target, float seconds, float delay = 0);
engine::Sequence ShowTooltip(engine::Text& tooltip);
engine::Sequence HideTooltip(engine::Text& tooltip);

/// The lists are parallel, one entry for each star slot. Switches all effects off.
void SetStars(const Stars& emptyStars, const Stars& stars, const Effects& effects, int earned);
/// Fills the earned slots one after another; three take 1.85 s.
engine::Sequence FillStars(const Stars& emptyStars, const Stars& stars, const Effects& effects, int earned);
engine::Sequence ShowEmptyStars(const Stars& emptyStars);
/// Switches the effect on and plays it.
void Play(game::Vfx& effect);

}  // namespace ElementTweens

}  // namespace events

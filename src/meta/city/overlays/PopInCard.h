#pragma once

#include "engine/tween/Sequence.h"
#include "engine/tween/Tween.h"

namespace engine {
class CanvasGroup;
class Transform;
}  // namespace engine

/// The animation of a window that pops up as a card, with its elements following one by one. The game settings tune
/// it. It runs in unscaled time, and every tween gets `id`.
namespace city::PopInCard {

engine::Sequence Show(engine::CanvasGroup& card, const engine::TweenId& id);
/// Grows an element from nothing after `step` times the settings' element delay.
engine::Tween ShowElement(engine::Transform& element, int step, const engine::TweenId& id);
/// Returns the tween that ends last.
engine::Tween Hide(engine::CanvasGroup& card, const engine::TweenId& id);

}  // namespace city::PopInCard

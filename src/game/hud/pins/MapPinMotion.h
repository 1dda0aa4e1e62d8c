#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Transform.h"
#include "engine/tween/Sequence.h"

/// The animations that the pins of the home map and the city map share. All run in unscaled time.
namespace game::MapPinMotion {

/// Scales `body` up from zero. The tween's id is `pin`.
engine::Tween PopIn(engine::Component& pin, engine::Transform& body);
/// Scales `body` down and then deactivates the pin's object. The tween's id is `pin`.
void PopOut(engine::Component& pin, engine::Transform& body);
/// Pulses `root` every few seconds, without end. The sequence's id is `root`.
void Pulse(engine::Component& pin, engine::Transform& root);
/// Stops all of the above and restores the scale of `root`, which may be null.
void Stop(engine::Component& pin, engine::Transform* root);

}  // namespace game::MapPinMotion

#pragma once

#include "engine/core/Geometry.h"

namespace engine::Screen {

/// The picture that the player sees, in pixels; points count from its lower left corner.
int Width();
int Height();
/// What no notch or round corner covers.
Rect SafeArea();

/// The window has another size, or a test wants another phone. Without a safe area the whole screen is safe.
void SetSize(int width, int height);
void SetSize(int width, int height, const Rect& safeArea);

}  // namespace engine::Screen

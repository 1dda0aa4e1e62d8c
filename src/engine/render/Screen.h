#pragma once

#include "engine/maths/Geometry.h"

namespace engine::Screen {

/// The size of the screen in pixels. Screen points count from the lower left corner.
int Width();
int Height();
/// The area not covered by a notch or rounded corners.
Rect SafeArea();

/// The window has another size, or a test wants another phone. Without a safe area the whole screen is safe.
void SetSize(int width, int height);
void SetSize(int width, int height, const Rect& safeArea);

}  // namespace engine::Screen

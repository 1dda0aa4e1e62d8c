#pragma once

namespace engine::WindowEvents {

/// Reports what the player did in the window since the last frame.
void Report();
void ShowKeyboard(bool show);

}  // namespace engine::WindowEvents

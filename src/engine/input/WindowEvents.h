#pragma once

namespace engine::WindowEvents {

/// Queues the window's input events since the last frame.
void Report();
void ShowKeyboard(bool show);

}  // namespace engine::WindowEvents

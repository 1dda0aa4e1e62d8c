#pragma once

#include "engine/Engine.h"

#include <string>

namespace engine::Window {

/// Opens the window or the off-screen context; a headless run opens nothing. Returns what went wrong, or an empty text.
[[nodiscard]] std::string Open(const StartOptions& options);
void Close();
/// Whether anything can be drawn.
bool HasGraphics();
/// Increases with every new graphics context; GPU objects of an earlier one are lost.
int Context();
/// Waits for the GPU, so that frames don't queue up and add input lag.
void Finish();
/// Swaps the buffers.
void Show();

}  // namespace engine::Window

#pragma once

#include "engine/Engine.h"

namespace engine::Window {

/// Opens what the program draws to: a window, or a place off the screen. Without graphics nothing is opened. False when
/// the device can't do it; the game then runs on without pictures.
bool Open(const StartOptions& options);
void Close();
/// Whether anything can be drawn.
bool HasGraphics();
/// Raised with every opening: what an earlier one kept on the graphics card is lost.
int Context();
/// Waits until all is drawn. No pictures queue up before the screen, so that each shows where the finger is.
void Finish();
/// Shows the finished picture.
void Show();

}  // namespace engine::Window

#pragma once

#include "engine/render/Texture.h"

namespace engine::Drawing {

/// All working cameras in their order, then the overlay canvases.
void DrawFrame();
/// No frame is drawn by itself any more, only by DrawFrame: a test that plays for a minute looks at three pictures.
void DrawOnDemand();
bool IsOnDemand();
/// Puts the finished frame into the window. What was waiting for the end of the frame has run by then.
void ShowFrame();

/// Draws a few triangles that nobody sees. With the first of them the device makes ready for the shaders of all later
/// ones, which takes a good part of a second: better behind a splash than when the first room opens.
void Prepare();

/// What the screen shows, complete after DrawFrame.
const RenderTexture& ScreenTexture();

/// How much of the view had to be drawn anew: all of it when the camera has moved.
enum class Renewed { Nothing, Part, Everything };

/// What the present frame has cost so far.
struct FrameCost {
    int DrawCalls = 0;
    int MeshUploads = 0;
    Drawing::Renewed Renewed = Renewed::Nothing;
};
FrameCost& Cost();

/// Whether the device is too slow to draw that much completely in every picture.
bool IsHurried(Renewed renewed);

}  // namespace engine::Drawing

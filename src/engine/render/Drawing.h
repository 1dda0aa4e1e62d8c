#pragma once

#include "engine/images/Texture.h"

namespace engine::Drawing {

/// All working cameras in their order, then the overlay canvases.
void DrawFrame();
/// Frames are no longer drawn automatically, only by DrawFrame; long tests need few screenshots.
void DrawOnDemand();
bool IsOnDemand();
/// Presents the finished frame. Routines that waited for the end of the frame have run by then.
void ShowFrame();

/// Shader warm-up: draws a few invisible triangles, so that the driver's compilation, most of a second, happens behind
/// the splash.
void Prepare();

/// What the screen shows, complete after DrawFrame.
const RenderTexture& ScreenTexture();

/// How much of the view was redrawn: all of it when the camera has moved.
enum class Redrawn { Nothing, Part, Everything };

/// What the present frame has cost so far.
struct FrameCost {
    int DrawCalls = 0;
    int MeshUploads = 0;
    Drawing::Redrawn Redrawn = Redrawn::Nothing;
};
FrameCost& Cost();

/// Whether the device is too slow to redraw that much at full quality in every frame.
bool IsQualityReduced(Redrawn redrawn);

}  // namespace engine::Drawing

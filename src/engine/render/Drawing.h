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

/// What the screen shows, complete after DrawFrame.
const RenderTexture& ScreenTexture();

/// What the present frame has cost so far.
struct FrameCost {
    int DrawCalls = 0;
    int MeshUploads = 0;
};
FrameCost& Cost();

}  // namespace engine::Drawing

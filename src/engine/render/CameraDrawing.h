#pragma once

#include "engine/render/CanvasPainter.h"

#include <span>

namespace engine {

class Camera;
class RenderTexture;

/// Renders a camera and its canvases into its target. `isFrame` is false for captures between frames, which don't mark
/// renderers as visible.
void DrawCamera(Camera& camera, bool isFrame);
/// Draws overlay canvases on top of everything, at one unit per pixel.
void DrawOverlays(std::span<const CanvasGeometry* const> canvases);

/// Runs the material's shader for every pixel of the texture.
void FillTexture(RenderTexture& texture, Material& material);

/// Immediate-mode triangles on top of a camera's output, for its AfterRender event.
void DrawNow(const CanvasGeometry& geometry);

}  // namespace engine

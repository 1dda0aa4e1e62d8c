#pragma once

#include "engine/render/CanvasPainter.h"

#include <span>

namespace engine {

class Camera;
class RenderTexture;

/// Draws what a camera sees into its target, its canvases among it. `isFrame` is false for pictures taken in between,
/// which make nothing visible to the player.
void DrawCamera(Camera& camera, bool isFrame);
/// Flat pictures over all that was drawn, one unit for each pixel.
void DrawOverlays(std::span<const CanvasPicture* const> canvases);

/// Covers a texture with what a material's shader computes for each of its pixels.
void FillTexture(RenderTexture& texture, Material& material);

/// Triangles drawn at once over what a camera shows, in its AfterRender event.
void DrawNow(const CanvasPicture& picture);

}  // namespace engine

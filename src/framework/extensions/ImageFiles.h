#pragma once

#include <string_view>

namespace engine {
class Sprite;
class Texture;
}  // namespace engine

namespace framework {

// The caller owns the returned textures and sprites.

/// A screenshot. Call it from a routine that has waited for the end of the frame.
engine::Texture& CaptureScreenshot();  ///< unused
/// None when the file is missing or is not an image.
engine::Texture* LoadTexture(std::string_view path);
/// Loads an image as a sprite with its pivot at the lower left corner.
engine::Sprite* CreateNewSprite(std::string_view path, float pixelsPerUnit = 100);  ///< unused

}  // namespace framework

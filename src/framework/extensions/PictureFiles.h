#pragma once

#include <string_view>

namespace engine {
class Sprite;
class Texture;
}  // namespace engine

namespace framework {

// Whoever asks for a picture destroys it.

/// What the player sees. The screen is complete only in a routine that has waited for the end of the frame.
engine::Texture& CaptureScreenshot();
/// None when there is no such file, or it isn't a picture.
engine::Texture* LoadTexture(std::string_view path);
/// The same as a sprite that stands on its lower left corner.
engine::Sprite* CreateNewSprite(std::string_view path, float pixelsPerUnit = 100);

}  // namespace framework

#pragma once

#include <string>

namespace engine {
class Sprite;
}

namespace city::GalleryUtils {

/// Keeps the photo of a finished level for the gallery; does nothing without one.
void SaveLevelScreenshot(const std::string& levelId, const engine::Sprite* photo);

}  // namespace city::GalleryUtils

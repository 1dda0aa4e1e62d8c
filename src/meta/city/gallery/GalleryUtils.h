#pragma once

#include "engine/core/Object.h"
#include "engine/tasks/Cancellation.h"
#include "engine/tasks/Task.h"

#include <memory>
#include <string>
#include <vector>

namespace engine {
class Sprite;
class Texture;
}  // namespace engine
namespace game {
struct LevelSettings;
}

/// The photos of completed rooms: one PNG file per level in the persistent folder.
namespace city::GalleryUtils {

/// The completed main levels in their order, then the completed VIP levels. Each appears once.
std::vector<std::shared_ptr<game::LevelSettings>> GetCompletedLevels();

std::string GetLevelsDataPath();
std::string GetLevelScreenshotPath(const std::string& levelId);
/// Creates the folder of a file.
void EnshurePathExists(const std::string& path);

// Level ids can come from remote config: one that could leave the folder is neither saved nor loaded.
/// Replaces the level's photo, in the background. Does nothing without a picture; a failure is only logged.
void SaveLevelScreenshot(const std::string& levelId, const engine::Texture* photo);
void SaveLevelScreenshot(const std::string& levelId, const engine::Sprite* photo);
/// Decodes on a worker thread. The texture belongs to the caller; null for a missing or damaged file.
engine::Task<engine::Ref<engine::Texture>> LoadLevelScreenshotAsync(std::string levelId,
                                                                    engine::CancellationToken token);

}  // namespace city::GalleryUtils

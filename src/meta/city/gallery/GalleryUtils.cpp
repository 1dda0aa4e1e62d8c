/*
 * Keeps one PNG per level and works out which levels the gallery lists. Saving copies the pixels
 * at once and leaves encoding and disk access to a queued background write. Loading reads the file
 * before its first await, decodes it in a job and builds the texture once the job is done. Both
 * check the level id before it becomes part of a path.
 */
#include "meta/city/gallery/GalleryUtils.h"

#include "engine/data/BackgroundWrites.h"
#include "engine/data/Files.h"
#include "engine/images/Bitmap.h"
#include "engine/images/Sprite.h"
#include "engine/images/Texture.h"
#include "engine/tasks/Job.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"

#include <algorithm>
#include <set>

namespace city {

namespace Files = engine::Files;

std::vector<std::shared_ptr<game::LevelSettings>> GalleryUtils::GetCompletedLevels() {
    const game::GameSettings& settings = game::GameSettings::Instance();
    std::vector<std::shared_ptr<game::LevelSettings>> levels;
    // Holds views of the ids, not copies, so the level lists must stay unchanged during the loop.
    // A level in both queues keeps its place among the main levels.
    std::set<std::string_view> listed;
    for (const auto* queue : {&settings.MainLevels, &settings.VipLevels})
        for (const auto& level : *queue)
            if (game::GameSaveData::Instance()->IsCompletedLevel(level->Id) && listed.insert(level->Id).second)
                levels.push_back(level);
    return levels;
}

std::string GalleryUtils::GetLevelsDataPath() { return Files::FullPath("levels"); }
std::string GalleryUtils::GetLevelScreenshotPath(const std::string& levelId) {
    return GetLevelsDataPath() + "/" + levelId + ".png";
}
// For a/levels/7.png this makes a/levels. The path needs a slash, since without one the whole
// string counts as the folder.
void GalleryUtils::EnshurePathExists(const std::string& path) { Files::MakeFolder(path.substr(0, path.rfind('/'))); }

void GalleryUtils::SaveLevelScreenshot(const std::string& levelId, const engine::Texture* photo) {
    if (!photo || !Files::IsSafeName(levelId)) return;
    // The pixels are copied because the write runs later, when the texture may have changed or
    // been destroyed.
    engine::Bitmap picture{photo->Width(), photo->Height(), {photo->Pixels().begin(), photo->Pixels().end()}};
    auto write = [path = GetLevelScreenshotPath(levelId), picture = std::move(picture), hasAlpha = photo->HasAlpha()] {
        EnshurePathExists(path);
        Files::WriteAll(path, engine::WritePng(picture, hasAlpha));
    };
    engine::BackgroundWrites::Add("saving a room's photo", std::move(write));
}
void GalleryUtils::SaveLevelScreenshot(const std::string& levelId, const engine::Sprite* photo) {
    if (photo) SaveLevelScreenshot(levelId, photo->Texture());
}

// Returns an empty list for a refused id as well as for a failed read, so the caller has a single
// case to test.
static std::vector<std::uint8_t> ReadScreenshotFile(const std::string& levelId) {
    if (!Files::IsSafeName(levelId)) return {};
    try {
        return Files::ReadAll(GalleryUtils::GetLevelScreenshotPath(levelId));
    } catch (const engine::Error&) {
        return {};
    }
}

engine::Task<engine::Ref<engine::Texture>> GalleryUtils::LoadLevelScreenshotAsync(std::string levelId,
                                                                                  engine::CancellationToken token) {
    std::vector<std::uint8_t> bytes = ReadScreenshotFile(levelId);
    if (bytes.empty()) co_return nullptr;
    const std::optional<engine::Bitmap> picture =
        co_await engine::RunJob([bytes = std::move(bytes)] { return engine::DecodeImage(bytes); });
    // Checked before the texture is created, so a cancelled load leaves none behind that somebody
    // would have to destroy.
    token.ThrowIfCancelled();
    if (!picture) co_return nullptr;
    engine::Texture& texture = engine::Texture::New(picture->Width, picture->Height, levelId);
    std::ranges::copy(picture->Pixels, texture.Pixels().begin());
    texture.Apply();
    co_return &texture;
}

}  // namespace city

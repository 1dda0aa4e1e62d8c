#include "meta/city/gallery/GalleryUtils.h"

#include "engine/core/Log.h"
#include "engine/data/Files.h"
#include "engine/render/Sprite.h"

namespace city {

void GalleryUtils::SaveLevelScreenshot(const std::string& levelId, const engine::Sprite* photo) {
    if (!photo || !photo->Texture()) return;
    // The publisher can add levels, and with them names.
    if (!engine::Files::IsSafeName(levelId)) {
        engine::Log::Warning("No photo is kept for a level named '" + levelId + "'");
        return;
    }
    try {
        engine::Files::WriteAll("Gallery/" + levelId + ".png", photo->Texture()->ToPng());
    } catch (const engine::FileError&) {
        engine::ReportException("keeping a photo for the gallery");
    }
}

}  // namespace city

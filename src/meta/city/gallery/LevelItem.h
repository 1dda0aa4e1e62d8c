#pragma once

#include "engine/assets/Asset.h"
#include "engine/data/FieldMacros.h"
#include "game/core/data/LevelSettings.h"
#include "meta/city/gallery/GalleryItem.h"
#include "meta/city/gallery/LevelSheet.h"

#include <memory>

namespace city {

/// The page of one completed level. Far from the viewport it is a single empty object; its visible `LevelSheet` exists
/// only while the page is near. So a gallery of hundreds of rooms opens as fast as one of three.
class LevelItem final : public GalleryItem {
public:
    void Initialize(std::shared_ptr<ContentLoader> contentLoader, std::shared_ptr<game::LevelSettings> level);
    const std::shared_ptr<game::LevelSettings>& Level() const { return _level; }

protected:
    void OnStateChanged(GalleryItemState state) override;
    engine::Routine LoadContentRoutine() override;
    void ReleaseContent() override;

private:
    engine::Asset<LevelSheet> _sheetTemplate;
    engine::Ref<LevelSheet> _sheet;
    std::shared_ptr<game::LevelSettings> _level;

    FIELDS(LevelItem, _sheetTemplate)
};

}  // namespace city

/*
 * Creates a page's sheet when its state becomes WaitForLoading, loads the photo into it and
 * destroys it on release. LoadContentRoutine uses the sheet without a check, so that state has to
 * come first.
 */
#include "meta/city/gallery/LevelItem.h"

#include "engine/data/Types.h"

namespace city {

void LevelItem::Initialize(std::shared_ptr<ContentLoader> contentLoader, std::shared_ptr<game::LevelSettings> level) {
    GalleryItem::Initialize(std::move(contentLoader));
    _level = std::move(level);
}

void LevelItem::OnStateChanged(GalleryItemState state) {
    if (state != GalleryItemState::WaitForLoading) return;
    _sheet = &engine::Clone(*_sheetTemplate, &Owner());
    _sheet->Initialize(*_level);
}

engine::Routine LevelItem::LoadContentRoutine() { co_yield _sheet->Photo().LoadAsync(_level->Id); }

void LevelItem::ReleaseContent() {
    // Release may come before a sheet was made.
    if (_sheet) engine::Destroy(&_sheet->Owner());
    _sheet = nullptr;
}

REGISTER_TYPE(LevelItem)

}  // namespace city

/*
 * Finds a level's preview by searching the list from the front, so the first of several entries
 * for one level counts.
 */
#include "meta/events/data/SpecialEventViewContent.h"

#include "engine/data/Types.h"

#include <algorithm>

namespace events {

engine::Sprite* SpecialEventViewContent::GetLevelPreview(std::string_view levelId) const {
    const auto found = std::ranges::find(previews, levelId, &SpecialEventLevelPreview::levelId);
    return found == previews.end() ? nullptr : found->preview.Get();
}

REGISTER_TYPE(SpecialEventViewContent)

}  // namespace events

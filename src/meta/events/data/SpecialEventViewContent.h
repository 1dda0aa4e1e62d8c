#pragma once

#include "engine/assets/Asset.h"
#include "engine/data/FieldMacros.h"
#include "engine/images/Sprite.h"
#include "engine/maths/Color.h"

#include <string>
#include <string_view>
#include <vector>

namespace events {

struct SpecialEventLevelPreview {
    std::string levelId;
    engine::Asset<engine::Sprite> preview;

    FIELDS(SpecialEventLevelPreview, levelId, preview)
};

/// The pictures and colours of one event. They are downloaded when the event unlocks.
class SpecialEventViewContent final : public engine::AssetObject {
public:
    engine::Asset<engine::Sprite> icon;       ///< on the HUD and in the event screen's title
    engine::Asset<engine::Sprite> iconShape;  ///< at the head of the offer

    // The event's location.
    engine::Asset<engine::Sprite> background;
    std::vector<SpecialEventLevelPreview> previews;

    // The offer screen.
    engine::Asset<engine::Sprite> offerPattern;
    engine::Asset<engine::Sprite> offerBackground;
    engine::Color backgroundColor;
    engine::Color headerColor;

    /// Null for a level without a preview.
    engine::Sprite* GetLevelPreview(std::string_view levelId) const;

    FIELDS(SpecialEventViewContent, icon, iconShape, background, previews, offerPattern, offerBackground,
           backgroundColor, headerColor)
};

}  // namespace events

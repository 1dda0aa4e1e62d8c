#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"

namespace engine {
class Image;
}

namespace game {

/// Picks the icon of a rewarded-video button by the setting `ShowWatchAdIcon`. Either image may be missing.
class RewardedVideoIconSelector final : public engine::Component {
protected:
    void OnEnable() override;

private:
    engine::Ref<engine::Image> _normalImage;
    engine::Ref<engine::Image> _watchAdImage;

    FIELDS(RewardedVideoIconSelector, _normalImage, _watchAdImage)
};

}  // namespace game

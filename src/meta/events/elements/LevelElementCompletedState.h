#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Transform.h"
#include "engine/tween/Sequence.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/core/effects/Vfx.h"
#include "meta/city/gallery/LevelPhoto.h"
#include "meta/events/elements/ElementTweens.h"
#include "meta/events/elements/EventScreenLevelElementConfig.h"
#include "meta/events/elements/LevelElementState.h"

namespace events {

/// A completed level: the player's photo, a check mark, the stars, and a mark for the received reward. Its show begins
/// with the white flash in which the unlocked state's hide ends.
class LevelElementCompletedState final : public LevelElementState {
public:
    void Initialize(const EventScreenLevelElementConfig& config) override;
    void SetActive(bool active) override;
    engine::Sequence TryShow() override;
    engine::Sequence TryHide() override;

private:
    engine::Sequence ShowLevelIcon();
    engine::Sequence ShowReward();

    engine::Ref<engine::Image> _levelIconOverlay;
    engine::Ref<engine::Transform> _checkImage;
    engine::Ref<engine::CanvasGroup> _previewContainer;
    engine::Ref<city::LevelPhoto> _photo;
    ElementTweens::Stars _emptyStars, _stars;
    ElementTweens::Effects _starsVfXs;
    engine::Ref<engine::Transform> _rewardCheckImage;
    engine::Ref<game::Vfx> _rewardVFX;
    engine::Ref<engine::Text> _stateTooltip;
    bool _isPhotoRequested = false;

    FIELDS(LevelElementCompletedState, _levelIconOverlay, _checkImage, _previewContainer, _photo, _emptyStars, _stars,
           _starsVfXs, _rewardCheckImage, _rewardVFX, _stateTooltip)
};

}  // namespace events

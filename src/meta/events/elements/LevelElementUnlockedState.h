#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/tween/Sequence.h"
#include "engine/ui/Image.h"
#include "meta/events/elements/ElementTweens.h"
#include "meta/events/elements/LevelElementState.h"

namespace events {

/// The level to play now: its preview and empty stars. Its hide ends in a white flash on the level icon.
class LevelElementUnlockedState final : public LevelElementState {
public:
    engine::Sequence TryShow() override;
    engine::Sequence TryHide() override;

private:
    engine::Ref<engine::Image> _levelIconOverlay;
    ElementTweens::Stars _emptyStars;

    FIELDS(LevelElementUnlockedState, _levelIconOverlay, _emptyStars)
};

}  // namespace events

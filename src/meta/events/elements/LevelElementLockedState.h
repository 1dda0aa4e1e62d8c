#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Transform.h"
#include "engine/tween/Sequence.h"
#include "engine/ui/Text.h"
#include "game/economy/gifts/GiftsScreenItem.h"
#include "meta/events/elements/EventScreenLevelElementConfig.h"
#include "meta/events/elements/LevelElementState.h"

namespace events {

/// A later level: its number, a lock and the model of its reward. It cannot be tapped.
class LevelElementLockedState final : public LevelElementState {
public:
    void Initialize(const EventScreenLevelElementConfig& config) override;
    void SetActive(bool active) override;
    engine::Sequence TryShow() override;
    engine::Sequence TryHide() override;

private:
    engine::Ref<engine::Text> _level;
    engine::Ref<engine::Transform> _lockIcon;
    engine::Ref<game::GiftsScreenItem> _rewardItem;

    FIELDS(LevelElementLockedState, _level, _lockIcon, _rewardItem)
};

}  // namespace events

#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Transform.h"
#include "engine/tween/Sequence.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Text.h"
#include "meta/events/elements/EventScreenLevelElementConfig.h"
#include "meta/events/elements/LevelElementState.h"

namespace events {

/// The next level while it waits for its unlock time: a lock and a countdown.
class LevelElementLockedByTimeState final : public LevelElementState {
public:
    void Initialize(const EventScreenLevelElementConfig& config) override;
    engine::Sequence TryShow() override;
    engine::Sequence TryHide() override;

protected:
    void Update() override;

private:
    engine::Ref<engine::Transform> _lockIcon;
    engine::Ref<engine::CanvasGroup> _timerGroup;
    engine::Ref<engine::Text> _timer, _stateTooltip;

    FIELDS(LevelElementLockedByTimeState, _lockIcon, _timerGroup, _timer, _stateTooltip)
};

}  // namespace events

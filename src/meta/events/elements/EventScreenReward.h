/*
 * Defines the two looks of a reward marker, default and received, on top of the dynamic element
 * kit without a config. Both scale in and out with the base's simple tweens, and the received look
 * adds an effect to its show.
 */
#pragma once

#include "engine/data/EnumNames.h"
#include "engine/data/FieldMacros.h"
#include "engine/tween/Sequence.h"
#include "game/core/effects/Vfx.h"
#include "meta/events/elements/DynamicElement.h"

namespace events {

enum class EventScreenRewardStateType { Default, Received };
ENUM_NAMES(EventScreenRewardStateType, Default, Received)

/// A reward's marker on the progress bar.
class EventScreenReward final : public NonConfigurableDynamicElement<EventScreenRewardStateType> {};

class EventScreenRewardDefaultState final : public DynamicElementStateBase<EventScreenRewardStateType> {
public:
    engine::Sequence TryShow() override { return SimpleShowTween(); }
    engine::Sequence TryHide() override { return SimpleHideTween(); }
};

/// Sparkles only when it is shown with animation.
class EventScreenRewardReceivedState final : public DynamicElementStateBase<EventScreenRewardStateType> {
public:
    // Switches the effect off in both directions, so a change without animation shows no sparkle
    // and a hidden marker keeps none for its next show.
    void SetActive(bool active) override;
    engine::Sequence TryShow() override;
    engine::Sequence TryHide() override { return SimpleHideTween(); }

private:
    engine::Ref<game::Vfx> _vfx;

    FIELDS(EventScreenRewardReceivedState, _vfx)
};

}  // namespace events

#pragma once

#include "engine/data/EnumNames.h"
#include "engine/data/FieldMacros.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"
#include "engine/time/DateTime.h"
#include "engine/tween/Sequence.h"
#include "engine/ui/Text.h"
#include "meta/events/elements/DynamicElement.h"

namespace events {

enum class EventScreenPlayButtonStateType { Default, Locked };
ENUM_NAMES(EventScreenPlayButtonStateType, Default, Locked)

struct EventScreenPlayButtonConfig {
    int priceAmount = 0;  ///< energy; zero or less hides the price
};

/// The looks of the event screen's play button. The button on the same object reacts in both.
class EventScreenPlayButton final
    : public ConfigurableDynamicElement<EventScreenPlayButtonStateType, EventScreenPlayButtonConfig> {
public:
    static EventScreenPlayButtonStateType GetState(engine::DateTime unlockDateTime);
};

/// The locked look, and the base of the default one.
class EventScreenPlayButtonState
    : public DynamicElementStateBase<EventScreenPlayButtonStateType, EventScreenPlayButtonConfig> {
public:
    void Initialize(const EventScreenPlayButtonConfig&) override {}
    engine::Sequence TryShow() override;
    engine::Sequence TryHide() override;

private:
    engine::Ref<engine::Transform> _content;  ///< on or below the state's object

    FIELDS(EventScreenPlayButtonState, _content)
};

class EventScreenPlayButtonDefaultState final : public EventScreenPlayButtonState {
public:
    void Initialize(const EventScreenPlayButtonConfig& config) override;

private:
    engine::Ref<engine::SceneObject> _pricePanel;
    engine::Ref<engine::Text> _amount;

    FIELDS(EventScreenPlayButtonDefaultState, _pricePanel, _amount)
};

}  // namespace events

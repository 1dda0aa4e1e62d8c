#pragma once

#include "engine/core/Event.h"
#include "engine/data/FieldMacros.h"
#include "meta/events/elements/DynamicElement.h"
#include "meta/events/elements/EventScreenLevelElementConfig.h"
#include "ui/controls/buttons/ZephraButton.h"

namespace events {

/// One cell of the level strip. Its states share the button, and the one switched on last decides whether it reacts.
/// The template is `events/Level`.
class EventScreenLevelElement final
    : public ConfigurableDynamicElement<EventScreenElementStateType, EventScreenLevelElementConfig> {
public:
    engine::Event<EventScreenLevelElement&> ElementSelected;

protected:
    void Awake() override;

private:
    engine::Ref<ui::ZephraButton> _button;

    FIELDS(EventScreenLevelElement, _button)
};

}  // namespace events

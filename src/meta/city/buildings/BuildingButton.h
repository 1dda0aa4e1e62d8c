/*
 * Joins a clickable control and its event badge into one component, and passes clicks and
 * interactability straight through to the control. Initialize has to run before an animated Show
 * or Hide, because these make the badge ask the events controller for its state.
 */
#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "meta/city/buildings/BuildingButtonNotification.h"
#include "ui/controls/buttons/ZephraButton.h"

#include <string>

namespace city {

/// The button that floats over an unlocked building.
class BuildingButton final : public engine::Component {
public:
    void Initialize(const std::string& buildingId, events::SpecialEventsController& eventsController);
    void Show(bool animate);
    void Hide(bool animate);

    // This is the control's own event, so subscribers added here share one list with those added
    // on the control.
    engine::Event<>& Click() const { return _button->Clicked; }
    engine::RectTransform& RectTransform() const { return *_rectTransform; }
    bool IsInteractable() const { return _button->IsInteractable(); }
    void SetInteractable(bool interactable) { _button->SetInteractable(interactable); }

private:
    engine::Ref<ui::ZephraButton> _button;
    engine::Ref<engine::RectTransform> _rectTransform;
    engine::Ref<BuildingButtonNotification> _notification;

    FIELDS(BuildingButton, _button, _rectTransform, _notification)
};

}  // namespace city

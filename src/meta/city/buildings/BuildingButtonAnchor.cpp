/*
 * Creates a building's button on the map surface, keeps it over the anchor point and passes its
 * clicks on as ButtonClicked. Initialize just stores what the later creation needs, so a building
 * that stays locked costs no button.
 */
#include "meta/city/buildings/BuildingButtonAnchor.h"

#include "engine/data/Types.h"
#include "engine/ui/layout/RectTransform.h"
#include "meta/events/SpecialEventsController.h"

namespace city {

void BuildingButtonAnchor::Initialize(std::string buildingId, events::SpecialEventsController& eventsController,
                                      const meta::MapSurface& surface) {
    _buildingId = std::move(buildingId);
    _eventsController = &eventsController;
    _surface = surface;
}

void BuildingButtonAnchor::Show(bool animate) {
    if (!_surface.Rect) return;
    if (!_button) {
        // The clone goes to the surface's object, not to the anchor's, which is why Show and Hide
        // switch the anchor and the button separately.
        _button = &engine::Clone(*_buttonTemplate, &_surface.Rect->Owner());
        _button->Initialize(_buildingId, *_eventsController);
        _button->Click().Add(this, [this] { ButtonClicked(); });
    }
    Owner().SetActive(true);
    UpdatePosition();
    _button->Show(animate);
}

void BuildingButtonAnchor::Hide(bool animate) {
    if (!_button) return;
    Owner().SetActive(false);
    _button->Hide(animate);
}

void BuildingButtonAnchor::UpdatePosition() {
    if (!_button) return;
    // Without a calculated position the button stays where it was.
    if (const auto position = CalculatePosition()) _button->RectTransform().SetAnchoredPosition(*position);
}

REGISTER_TYPE(BuildingButtonAnchor)

}  // namespace city

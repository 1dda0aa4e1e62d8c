/*
 * Shows and hides a building's button together with its badge, either at once or with a pop. Both
 * directions first end the tweens filed under the button, so the latest call wins.
 */
#include "meta/city/buildings/BuildingButton.h"

#include "engine/data/Types.h"
#include "game/hud/pins/MapPinMotion.h"

namespace city {

void BuildingButton::Initialize(const std::string& buildingId, events::SpecialEventsController& eventsController) {
    _notification->Initialize(buildingId, eventsController);
}

void BuildingButton::Show(bool animate) {
    Owner().SetActive(true);
    engine::Tweens::Kill(this);
    // Sets the full scale outright, because an earlier pop may have left the button at another
    // size.
    if (!animate) return _button->GetTransform().SetLocalScale(engine::Vector3::One);
    _notification->SetVisible(true);
    game::MapPinMotion::PopIn(*this, _button->GetTransform());
}

void BuildingButton::Hide(bool animate) {
    engine::Tweens::Kill(this);
    if (!animate) return Owner().SetActive(false);
    _notification->SetVisible(false);
    game::MapPinMotion::PopOut(*this, _button->GetTransform());
}

REGISTER_TYPE(BuildingButton)

}  // namespace city

#include "meta/city/buildings/BuildingButton.h"

#include "engine/data/Types.h"
#include "engine/tween/TransformTweens.h"

namespace city {

using engine::Ease;
namespace Tweens = engine::Tweens;

void BuildingButton::Initialize(const std::string& buildingId, events::SpecialEventsController& eventsController) {
    _notification->Initialize(buildingId, eventsController);
}

void BuildingButton::Show(bool animate) {
    Owner().SetActive(true);
    Tweens::Kill(this);
    engine::Transform& button = _button->GetTransform();
    button.SetLocalScale(animate ? engine::Vector3::Zero : engine::Vector3::One);
    if (!animate) return;
    _notification->SetVisible(true);
    Tweens::Scale(button, 1, 0.3f).SetEase(Ease::OutBack).SetUnscaled().SetId(this);
}

void BuildingButton::Hide(bool animate) {
    Tweens::Kill(this);
    if (!animate) return Owner().SetActive(false);
    _notification->SetVisible(false);
    Tweens::Scale(_button->GetTransform(), 0, 0.1f)
        .SetEase(Ease::InQuad)
        .SetUnscaled()
        .SetId(this)
        .OnComplete(this, [this] { Owner().SetActive(false); });
}

REGISTER_TYPE(BuildingButton)

}  // namespace city

/*
 * Scales a badge in and out by two conditions: an unlocked event is linked with the building, and
 * the button wants the badge shown. A change of the unlocked events and a call of SetVisible both
 * end in UpdateState, which works out the whole state afresh.
 */
#include "meta/city/buildings/BuildingButtonNotification.h"

#include "engine/data/Types.h"
#include "engine/tween/TransformTweens.h"
#include "meta/events/SpecialEventsController.h"
#include "ui/animation/BadgeBounce.h"

namespace city {

using engine::Ease;
namespace Tweens = engine::Tweens;

void BuildingButtonNotification::Initialize(std::string buildingId, events::SpecialEventsController& eventsController) {
    _buildingId = std::move(buildingId);
    _eventsController = &eventsController;
    eventsController.UnlockedEventsChanged.Add(this, [this](const auto&) { UpdateState(true); });
    // Until the first SetVisible the wanted scale is 0, so the badge stays unseen even with a
    // linked event.
    UpdateState(false);
}

void BuildingButtonNotification::SetVisible(bool visible) {
    _isVisible = visible;
    UpdateState(true);
}

void BuildingButtonNotification::UpdateState(bool animated) {
    // The scale tween and the bounce both carry this id, so a repeated update ends them before it
    // starts another.
    Tweens::Kill(this);
    Owner().SetActive(_eventsController->IsAnyUnlockedEventLinkedWithBuilding(_buildingId));
    // Leaves the scale at zero, so that the badge grows from nothing when an event is linked
    // later.
    if (!Owner().IsActive()) return GetTransform().SetLocalScale(engine::Vector3::Zero);
    const float scale = _isVisible ? 1 : 0;
    if (!animated) return GetTransform().SetLocalScale(engine::Vector3::One * scale);
    engine::Tween tween = Tweens::Scale(GetTransform(), scale, 0.3f);
    tween.SetEase(_isVisible ? Ease::OutBack : Ease::InBack).SetUnscaled().SetId(this);
    if (_isVisible) tween.OnComplete(this, [this] { ui::BadgeBounce(GetTransform()).SetId(this); });
}

void BuildingButtonNotification::OnDestroy() { Tweens::Kill(this); }

REGISTER_TYPE(BuildingButtonNotification)

}  // namespace city

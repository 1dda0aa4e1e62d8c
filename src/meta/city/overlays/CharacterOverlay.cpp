#include "meta/city/overlays/CharacterOverlay.h"

#include "engine/scene/Layer.h"
#include "engine/scene/Transform.h"
#include "engine/tween/TransformTweens.h"
#include "ui/services/UserInputService.h"

namespace city {

using engine::Ease;
using engine::Quaternion;
using engine::Sequence;
using engine::Vector3;
namespace Tweens = engine::Tweens;

void CharacterOverlay::Initialize(engine::Canvas& canvas) {
    _canvas = &canvas;
    Owner().SetActive(false);
}

void CharacterOverlay::Open() {
    constexpr int raise = 10;
    if (Owner().IsActive()) Dismiss();
    if (auto* input = ui::UserInputService::Instance()) input->AddBackButtonHandler(*this);
    Owner().SetActive(true);
    _canvasSortingOrder = _canvas->SortingOrder();
    _canvas->SetSortingOrder(_canvasSortingOrder + raise);
}

void CharacterOverlay::Dismiss() {
    Tweens::Kill(this);
    ReleaseBackButton();
    for (CustomerController* character : Owner().InChildren<CustomerController>()) engine::Destroy(&character->Owner());
    Owner().SetActive(false);
    _canvas->SetSortingOrder(_canvasSortingOrder);
}

void CharacterOverlay::ReleaseBackButton() {
    if (auto* input = ui::UserInputService::Instance()) input->RemoveBackButtonHandler(*this);
}

void CharacterOverlay::OnDestroy() {
    Tweens::Kill(this);
    ReleaseBackButton();
}

// Characters.

Vector3 CharacterOverlay::StandPoint(const engine::Transform& marker) {
    return marker.Position() + Vector3{0, -300, -300};
}

CustomerController& CharacterOverlay::CreateCharacter(const CustomerController& source, const Vector3& position,
                                                      const Vector3& direction) {
    CustomerController& character = engine::Clone(source, &Owner());
    character.SetLayer(engine::Layer::UI);
    character.GetTransform().SetPositionAndRotation(position, Quaternion::LookRotation(direction));
    character.GetTransform().SetLocalScale(Vector3::One * _customerScale);
    character.Walk();
    return character;
}

/// The character drops the pending step when it walks again or is destroyed.
static void LoopFrom(CustomerController& character, CustomerState state) {
    constexpr float idleTime = 4;
    const CustomerState next = state == CustomerState::Order  ? CustomerState::Idle
                               : state == CustomerState::Idle ? CustomerState::Reaction
                                                              : CustomerState::Order;
    character.SetState(state, state == CustomerState::Idle ? idleTime : -1,
                       [&character, next] { LoopFrom(character, next); });
}

static engine::Tween Turn(CustomerController& character, const Vector3& direction) {
    return Tweens::Rotation(character.GetTransform(), Quaternion::LookRotation(direction),
                            CharacterOverlay::RotateCustomerDuration)
        .SetEase(Ease::InOutSine);
}

Sequence CharacterOverlay::WalkIn(CustomerController& character, const Vector3& position, CustomerState firstState) {
    return Sequence::New()
        .Append(Tweens::Position(character.GetTransform(), position, MoveCustomerDuration).SetEase(Ease::OutSine))
        .Call(&character, [&character, firstState] { LoopFrom(character, firstState); })
        .Append(Turn(character, Vector3::Back))
        .SetUnscaled()
        .SetId(this);
}

Sequence CharacterOverlay::WalkOut(CustomerController& character, const Vector3& position) {
    return Sequence::New()
        .Append(Turn(character, position.x < character.GetTransform().Position().x ? Vector3::Left : Vector3::Right))
        .Call(&character, &CustomerController::Walk)
        .Append(Tweens::Position(character.GetTransform(), position, MoveCustomerDuration).SetEase(Ease::InSine))
        .SetUnscaled()
        .SetId(this);
}

}  // namespace city

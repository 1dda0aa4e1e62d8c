/*
 * Creates the characters of an overlay, moves them with tween sequences and removes them when it
 * closes. A character is created already walking, WalkIn brings it to its place and starts the
 * loop of states, and WalkOut ends that loop and leads it away. The sequences are returned so that
 * a caller can wait for them.
 */
#include "meta/city/overlays/CharacterOverlay.h"

#include "engine/scene/Layer.h"
#include "engine/scene/Transform.h"
#include "engine/tween/TransformTweens.h"

namespace city {

using engine::Ease;
using engine::Quaternion;
using engine::Sequence;
using engine::Vector3;
namespace Tweens = engine::Tweens;

void CharacterOverlay::Dismiss() {
    // Finds the characters through the hierarchy, which works because CreateCharacter clones them
    // under this overlay's object.
    for (CustomerController* character : Owner().InChildren<CustomerController>()) engine::Destroy(&character->Owner());
    ModalOverlay::Dismiss();
}

Vector3 CharacterOverlay::StandPoint(const engine::Transform& marker) {
    return marker.Position() + Vector3{0, -300, -300};
}

CustomerController& CharacterOverlay::CreateCharacter(const CustomerController& source, const Vector3& position,
                                                      const Vector3& direction) {
    CustomerController& character = engine::Clone(source, &Owner());
    character.SetLayer(engine::Layer::UI);
    character.GetTransform().SetPositionAndRotation(position, Quaternion::LookRotation(direction));
    character.GetTransform().SetLocalScale(Vector3::One * _customerScale);
    // WalkIn only moves the character, so the walk has to be started here.
    character.Walk();
    return character;
}

/// The character drops the pending step when it walks again or is destroyed.
static void LoopFrom(CustomerController& character, CustomerState state) {
    constexpr float idleTime = 4;
    // From Order the loop runs Order, Idle, Reaction and back to Order. Only Idle is given a time,
    // 4 seconds; the other two pass -1.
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
    // The move takes 0.5 s and the turn 0.4 s, 0.9 s in all. The state loop starts between them,
    // so the character turns in its first state.
    return Sequence::New()
        .Append(Tweens::Position(character.GetTransform(), position, MoveCustomerDuration).SetEase(Ease::OutSine))
        .Call(&character, [&character, firstState] { LoopFrom(character, firstState); })
        .Append(Turn(character, Vector3::Back))
        .SetUnscaled()
        .SetId(this);
}

Sequence CharacterOverlay::WalkOut(CustomerController& character, const Vector3& position) {
    // Turns towards the side on which the target lies. The state loop runs on during the turn,
    // until Walk() drops its pending step.
    return Sequence::New()
        .Append(Turn(character, position.x < character.GetTransform().Position().x ? Vector3::Left : Vector3::Right))
        .Call(&character, &CustomerController::Walk)
        .Append(Tweens::Position(character.GetTransform(), position, MoveCustomerDuration).SetEase(Ease::InSine))
        .SetUnscaled()
        .SetId(this);
}

}  // namespace city

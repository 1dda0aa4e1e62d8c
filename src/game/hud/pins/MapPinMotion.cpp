/*
 * Builds the tweens for pins that appear, vanish and pulse, and tags each with an id through which
 * Stop can find it. Popping works on the body and pulsing on the root.
 */
#include "game/hud/pins/MapPinMotion.h"

#include "engine/scene/SceneObject.h"
#include "engine/tween/TransformTweens.h"

namespace game {

using engine::Ease;
namespace Tweens = engine::Tweens;

engine::Tween MapPinMotion::PopIn(engine::Component& pin, engine::Transform& body) {
    body.SetLocalScale(engine::Vector3::Zero);
    return Tweens::Scale(body, 1, 0.3f).SetEase(Ease::OutBack).SetUnscaled().SetId(&pin);
}

void MapPinMotion::PopOut(engine::Component& pin, engine::Transform& body) {
    Tweens::Scale(body, 0, 0.1f).SetEase(Ease::InQuad).SetUnscaled().SetId(&pin).OnComplete(&pin, [&pin] {
        pin.Owner().SetActive(false);
    });
}

void MapPinMotion::Pulse(engine::Component& pin, engine::Transform& root) {
    // One round takes 2 + 0.2 + 0.3 = 2.5 seconds.
    engine::Sequence::New()
        .Wait(2)
        .Append(Tweens::Scale(root, 1.1f, 0.2f).SetEase(Ease::InQuad))
        .Append(Tweens::Scale(root, 1, 0.3f).SetEase(Ease::OutBack))
        .SetLoops(-1)
        .SetUnscaled()
        .SetId(&root)
        .LinkTo(&pin);
}

void MapPinMotion::Stop(engine::Component& pin, engine::Transform* root) {
    Tweens::Kill(&pin);
    if (!root) return;
    // The pulse carries the root's id, so killing by the pin's id doesn't reach it. It may be cut
    // off mid-swell, hence the reset of the scale.
    Tweens::Kill(root);
    root->SetLocalScale(engine::Vector3::One);
}

}  // namespace game

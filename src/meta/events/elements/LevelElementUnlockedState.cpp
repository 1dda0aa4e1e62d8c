/*
 * Builds the two transitions of a playable level's element: the preview fades in with the empty
 * stars, and fades out into a flash. The show resets what the hide leaves behind, an enlarged icon
 * and an overlay that is switched on.
 */
#include "meta/events/elements/LevelElementUnlockedState.h"

#include "engine/data/Types.h"
#include "engine/tween/LookTweens.h"
#include "engine/tween/TransformTweens.h"

namespace events {

using engine::Ease;
using engine::Sequence;
namespace Tweens = engine::Tweens;

using ElementTweens::Duration;

Sequence LevelElementUnlockedState::TryShow() {
    return Sequence::New()
        .Call(this,
              [this] {
                  // Runs when the sequence gets here, not when `TryShow` builds it.
                  SetActive(true);
                  _preview->SetAlpha(0);
                  _levelIconOverlay->Owner().SetActive(false);
                  _levelIcon->SetLocalScale(engine::Vector3::One);
              })
        .Append(Tweens::Fade(*_preview, 1, Duration))
        .Join(ElementTweens::ShowEmptyStars(_emptyStars));
}

Sequence LevelElementUnlockedState::TryHide() {
    constexpr float flashTime = 0.05f;
    _levelIconOverlay->Owner().SetActive(true);
    _levelIconOverlay->SetColor(engine::Color::White.WithAlpha(0));
    // The wait puts the flash into the last 0.05 s, so it ends together with the preview's fade,
    // which starts at 0 and lasts the whole `Duration`.
    return ThenSwitchOff(
        Sequence::New()
            .Wait(Duration - flashTime)
            .Append(Tweens::Scale(*_levelIcon, 1.2f, flashTime).SetEase(Ease::OutSine))
            .Join(Tweens::Scale(_levelIconOverlay->GetTransform(), 1.2f, flashTime).SetEase(Ease::OutSine))
            .Join(Tweens::Fade(*_levelIconOverlay, 1, flashTime))
            .Insert(0, Tweens::Fade(*_preview, 0, Duration)));
}

REGISTER_TYPE(LevelElementUnlockedState)

}  // namespace events

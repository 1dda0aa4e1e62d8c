/*
 * `Configure` sets the number and `Spawn` plays the animation once; the caller's callback decides
 * what becomes of the object.
 */
#include "game/economy/energy/EnergyCounterDecreaseFx.h"

#include "engine/data/Types.h"
#include "engine/tween/LookTweens.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/TransformTweens.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Text.h"

namespace game {

REGISTER_TYPE(EnergyCounterDecreaseFx)

void EnergyCounterDecreaseFx::Configure(int value) { _valueText->SetValue(std::to_string(value)); }

void EnergyCounterDecreaseFx::Spawn(std::function<void()> callback) {
    using namespace engine;
    // The fall takes 0.6 s. The fade starts halfway, at 0.3 s, and lasts 0.3 s, so both end
    // together.
    Sequence::New()
        .Append(Tweens::LocalPosition(_content->GetTransform(), Coordinate::Y, -200, 0.6f).SetEase(Ease::OutCubic))
        .Insert(0.3f, Tweens::Fade(*_content, 0, 0.3f).SetEase(Ease::OutCubic))
        .OnComplete(this, std::move(callback))
        .SetUnscaled()
        .SetId(this)
        .LinkTo(this);
}

}  // namespace game

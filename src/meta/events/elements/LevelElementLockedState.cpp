/*
 * Shows a later level with its number, a lock and, if there is one, its reward's model. It uses
 * the base's switching but reverses what that does to the shared button.
 */
#include "meta/events/elements/LevelElementLockedState.h"

#include "engine/data/Types.h"
#include "engine/text/Text.h"
#include "engine/tween/TransformTweens.h"
#include "meta/events/EventViews.h"
#include "meta/events/elements/ElementTweens.h"

namespace events {

using engine::Ease;
using engine::Sequence;
namespace Tweens = engine::Tweens;

using ElementTweens::Duration;

void LevelElementLockedState::Initialize(const EventScreenLevelElementConfig& config) {
    LevelElementState::Initialize(config);
    _level->SetValue(engine::Fill("{0}", {config.level}));
}

void LevelElementLockedState::SetActive(bool active) {
    LevelElementState::SetActive(active);
    // Has to follow the base call, which sets the opposite value. Switching this state off
    // therefore leaves the button tappable until another state sets it.
    _button->SetInteractable(!active);
    // The cell can measure the model only while it is shown.
    if (active && _config.reward) EventViews::ShowRewardItem(*_rewardItem, *_config.reward);
}

Sequence LevelElementLockedState::TryShow() {
    return Sequence::New().Call(this, [this] { SetActive(true); }).Append(ElementTweens::PopIn(*_lockIcon, Duration));
}

Sequence LevelElementLockedState::TryHide() {
    // Waits 0.15 s and then swells for 0.15 s, so the hide lasts the full Duration. The lock stays
    // at 1.2 until the next PopIn resets it.
    return ThenSwitchOff(Tweens::Scale(*_lockIcon, 1.2f, Duration / 2).SetDelay(Duration / 2).SetEase(Ease::OutSine));
}

REGISTER_TYPE(LevelElementLockedState)

}  // namespace events

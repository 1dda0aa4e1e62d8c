/*
 * Shows a completed level, either at once through SetActive or as an animation through TryShow.
 * SetActive puts the final look in place from the stored config, and TryShow runs it first and
 * then replays the stars, check mark and reward from their start values. The star count and the
 * reward are read while the animation is built, so Initialize has to come before TryShow.
 */
#include "meta/events/elements/LevelElementCompletedState.h"

#include "engine/data/Types.h"
#include "engine/tween/LookTweens.h"
#include "engine/tween/TransformTweens.h"

#include <utility>

namespace events {

using engine::Ease;
using engine::Sequence;
namespace Tweens = engine::Tweens;

using ElementTweens::Duration;

void LevelElementCompletedState::Initialize(const EventScreenLevelElementConfig& config) {
    LevelElementState::Initialize(config);
    // The photo is requested once, with the level id of the first config; later calls refresh only
    // the stored config.
    if (!std::exchange(_isPhotoRequested, true)) (void)_photo->LoadAsync(config.levelId);
}

void LevelElementCompletedState::SetActive(bool active) {
    LevelElementState::SetActive(active);
    ElementTweens::SetStars(_emptyStars, _stars, _starsVfXs, _config.starsCount);
    // The overlay and the reward effect belong to the animation alone, so they stay off when the
    // state is set directly.
    _levelIconOverlay->Owner().SetActive(false);
    _rewardVFX->Owner().SetActive(false);
}

Sequence LevelElementCompletedState::TryShow() {
    // The joined parts start together with the preview's fade. The check mark waits 0.15 s and is
    // full at 0.3 s, while three stars run on until 1.85 s.
    Sequence show = Sequence::New()
                        .Call(this, [this] { SetActive(true); })
                        .Append(ElementTweens::FadeIn(*_previewContainer, Duration))
                        .Join(ElementTweens::PopIn(*_checkImage, Duration / 2, Duration / 2))
                        .Join(ShowLevelIcon())
                        .Join(ElementTweens::FillStars(_emptyStars, _stars, _starsVfXs, _config.starsCount))
                        .Join(ElementTweens::ShowTooltip(*_stateTooltip));
    if (_config.reward) show.Join(ShowReward());
    return show;
}

Sequence LevelElementCompletedState::ShowLevelIcon() {
    constexpr float time = Duration / 2;
    return Sequence::New()
        .Call(this,
              [this] {
                  // Icon and overlay start at the same scale and shrink in step over 0.15 s, so
                  // the overlay keeps covering the icon while it fades.
                  _levelIconOverlay->Owner().SetActive(true);
                  _levelIconOverlay->SetAlpha(1);
                  _levelIconOverlay->GetTransform().SetLocalScale(engine::Vector3::One * 1.2f);
                  _levelIcon->SetLocalScale(engine::Vector3::One * 1.2f);
              })
        .Append(Tweens::Scale(*_levelIcon, 1, time).SetEase(Ease::InSine))
        .Join(Tweens::Scale(_levelIconOverlay->GetTransform(), 1, time).SetEase(Ease::InSine))
        .Join(Tweens::Fade(*_levelIconOverlay, 0, time))
        .Call(this, [this] { _levelIconOverlay->Owner().SetActive(false); });
}

Sequence LevelElementCompletedState::ShowReward() {
    Sequence show = Sequence::New()
                        .Call(this, [this] { ElementTweens::Play(*_rewardVFX); })
                        .Append(ElementTweens::PopIn(*_rewardCheckImage, Duration / 2, Duration / 2));
    // Bound now: another update may bring a config without the callback before the animation gets this far.
    if (_config.rewardCallback)
        show.Call(this, [callback = _config.rewardCallback, reward = _config.reward] { callback(*reward); });
    return show;
}

Sequence LevelElementCompletedState::TryHide() {
    return ThenSwitchOff(Sequence::New()
                             .Append(Tweens::Fade(*_previewContainer, 0, Duration).SetEase(Ease::OutSine))
                             .Join(ElementTweens::HideTooltip(*_stateTooltip)));
}

REGISTER_TYPE(LevelElementCompletedState)

}  // namespace events

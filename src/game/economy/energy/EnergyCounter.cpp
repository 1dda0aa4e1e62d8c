/*
 * Follows the energy controller's events and draws a displayed amount that may differ from the
 * saved one. Plain changes are shown at once, and decreases also spawn a falling number. Gains
 * marked dynamic leave the number alone until the first flying icon lands; then `CountUp` moves it
 * to the real amount through `SetEnergyAmount`. The count-up and the canvas's raised order belong
 * together: starting it raises the canvas, and finishing or stopping it lowers the canvas again.
 */
#include "game/economy/energy/EnergyCounter.h"

#include "engine/data/Types.h"
#include "engine/tween/LookTweens.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/layout/RectTransform.h"
#include "game/core/flow/GameManager.h"
#include "game/economy/energy/EnergyController.h"
#include "game/economy/energy/EnergyCounterDecreaseFx.h"
#include "game/economy/energy/EnergyTimer.h"
#include "game/hud/controls/IconFlight.h"
#include "game/hud/controls/ParticlesPools.h"
#include "ui/animation/TweenExtensions.h"

#include <memory>

namespace game {

using engine::Ease;
namespace Tweens = engine::Tweens;

static constexpr float countUpSeconds = 1.5f;
static constexpr int topSortingOrder = 100;
static constexpr int energyPerParticle = 10;

REGISTER_TYPE(EnergyCounter)

void EnergyCounter::Start() {
    _button->Clicked.Add(this, &EnergyController::ShowEnergyScreen);
    if (const GameManager* game = GameManager::Instance()) {
        _energyController = &game->EnergyController();
        _energyController->AvailabilityChanged.Add(this, [this](bool) { UpdateState(); });
        _energyController->EnergyAmountChanged.Add(this, &EnergyCounter::OnEnergyAmountChanged);
    }
    UpdateState();
}

void EnergyCounter::SetVisible(bool visible) {
    _isVisible = visible;
    UpdateState();
}

void EnergyCounter::SetOnTop(bool onTop) { _counterCanvas->SetSortingOrder(onTop ? topSortingOrder : 0); }

void EnergyCounter::UpdateState() {
    const bool isAvailable = _energyController && _energyController->IsEnergyAvailable();
    _container->SetActive(_isVisible && isAvailable);
    StopCountUp();
    // A widget hidden by the HUD still takes over the current amount, so it is right when it is
    // shown again.
    if (isAvailable) {
        _energyAmount = _energyController->EnergyAmount();
        UpdateView(false);
        _timer->UpdateState();
    } else {
        _progressTween.Kill();
        if (_decreaseFx) Destroy(&_decreaseFx->Owner());
    }
}

void EnergyCounter::OnEnergyAmountChanged(int amount, const EnergyUpdateOptions& options) {
    if (!_energyController->IsEnergyAvailable()) return;
    if (options.dynamic && options.source && amount > _energyAmount) return DynamicUpdateCounter(options);
    StopCountUp();
    // The loss is measured from the displayed amount, so it must be taken before `SetEnergyAmount`
    // overwrites that: 10 shown and 7 left gives -3.
    if (amount < _energyAmount) DecreaseCounterValue(amount - _energyAmount);
    SetEnergyAmount(amount);
}

void EnergyCounter::SetEnergyAmount(int amount) {
    // The count-up calls this at its steps; those that don't change the whole number must not
    // restart the fill animation.
    if (amount == _energyAmount) return;
    _energyAmount = amount;
    if (_energyController) UpdateView(true);
}

void EnergyCounter::UpdateView(bool animated) {
    const int capacity = _energyController->EnergyCapacity();
    _counter->SetValue(EnergyRules::AmountText(_energyAmount, capacity));
    const float fill = EnergyRules::Fill(_energyAmount, capacity);
    // A fill tween that is still running would overwrite the new value.
    _progressTween.Kill();
    if (animated)
        _progressTween = Tweens::Fill(*_restoreProgress, fill, 0.1f).SetEase(Ease::OutSine).SetUnscaled();
    else
        _restoreProgress->SetFillAmount(fill);
}

void EnergyCounter::DynamicUpdateCounter(const EnergyUpdateOptions& options) {
    const engine::Vector3 target = _energyIcon->GetTransform().Position();
    engine::Vector3 source = options.source->Position();
    // Puts the start at the icon's depth, so that source and target lie in one plane.
    source.z = target.z;
    const int gained = _energyController->EnergyAmount() - _energyAmount;
    SetOnTop(true);
    IconFlight{
        .Parent = &_counterCanvas->Rect(),
        .ParticlesCount = IconFlight::GetParticlesCountFor(gained, energyPerParticle),
        .SourcePosition = source,
        .TargetPosition = target,
        .FirstHitCallback = [this] { CountUp(); },
        .FlyEndRepeatFx =
            [this] { ui::TweenExtensions::BounceSimple(_energyIcon->GetTransform(), 0.9f, 0.15f).SetUnscaled(); }}
        .Play(std::make_shared<SpriteParticlesPool>("EnergyParticle", _energyIcon->Sprite()));
}

// The goal is read when the first particle lands, not at take-off, so changes made during the
// flight are included. The canvas is raised again because such a change may have lowered it
// through `StopCountUp`.
void EnergyCounter::CountUp() {
    _counterTween.Kill();
    SetOnTop(true);
    _counterTween = Tweens::To<&EnergyCounter::EnergyAmount, &EnergyCounter::SetEnergyAmount>(
                        *this, _energyController->EnergyAmount(), countUpSeconds)
                        .SetEase(Ease::OutQuint)
                        .SetUnscaled()
                        .OnComplete(this, [this] { SetOnTop(false); });
}

void EnergyCounter::StopCountUp() {
    _counterTween.Kill();
    SetOnTop(false);
}

void EnergyCounter::DecreaseCounterValue(int difference) {
    if (!_container->IsActiveInHierarchy()) return;
    EnergyCounterDecreaseFx& effect = engine::Clone(*_decreaseFxTemplate, &Owner());
    // Only the latest clone is remembered, for `UpdateState` to destroy when energy becomes
    // unavailable; otherwise a clone is destroyed by the callback at the end of its effect.
    _decreaseFx = &effect;
    effect.GetTransform().SetPosition(_energyIcon->GetTransform().Position());
    effect.Owner().SetActive(true);
    effect.Configure(difference);
    effect.Spawn([&effect] { Destroy(&effect.Owner()); });
}

}  // namespace game

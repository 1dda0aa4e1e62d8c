/*
 * Draws the reward, its multiplier and the product, and animates the control in and out. Each
 * setter stores its value and redraws everything through `Refresh`, so their order doesn't matter.
 * `Show` and `Hide` act only on a change of visibility, and both first stop the tweens that run
 * for this control. The derived classes supply the button, which the base class knows just as a
 * component to animate.
 */
#include "game/hud/controls/RewardControls.h"

#include "engine/data/Types.h"
#include "engine/maths/Numbers.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/hud/controls/ComplexButton.h"
#include "game/hud/screens/ScreenMotion.h"
#include "ui/animation/TweenExtensions.h"
#include "ui/controls/buttons/RewardedVideoButtonModule.h"

#include <string>
#include <utility>

namespace game {

static constexpr float buttonLag = 0.1f;

void BaseRewardControl::SetCurrency(const ui::CurrencyDefinition& currency) {
    // From now on `Currency` returns this one instead of the definition set in the scene. It is
    // kept by reference, not copied.
    _currency = &currency;
    Refresh();
}
void BaseRewardControl::SetReward(int reward) {
    _reward = reward;
    Refresh();
}
void BaseRewardControl::SetRewardMultiplier(int multiplier) {
    _rewardMultiplier = multiplier;
    Refresh();
}

void BaseRewardControl::Refresh() {
    // Without a currency the icons keep the sprites of the scene.
    if (const ui::CurrencyDefinition* currency = Currency())
        for (const auto& icon : _rewardIcons) {
            icon->SetSprite(currency->Icon.Get());
            icon->SetKeepsAspect(true);
        }
    _rewardValueText->SetValue(std::to_string(_reward));
    for (const auto& text : _multiplierTexts) {
        text->SetValue("X" + std::to_string(_rewardMultiplier));
        // A subscriber's reward arrives multiplied already, and the button only collects it.
        text->Owner().SetActive(_rewardMultiplier > 1);
    }
    for (const auto& text : _multipliedRewardTexts)
        text->SetValue(std::to_string(engine::MulClamped(_reward, _rewardMultiplier)));
}

void BaseRewardControl::Show(bool animate, float duration, float delay) {
    // The control counts as visible from the start, so an entrance animation needs a `Hide` before
    // it.
    if (std::exchange(_isVisible, true)) return;
    // A `Hide` still under way would otherwise switch the object off at its end, and an old pulse
    // would fight the new scaling.
    engine::Tweens::Kill(this);
    Owner().SetActive(true);
    if (animate) {
        ScreenMotion::PopIn(this, *_rewardHolder, duration, delay);
        // The pulse scales the same button, so it waits until the button has popped in.
        ScreenMotion::PopIn(this, MultiplyButton(), duration, delay + buttonLag)
            .OnComplete(this, &BaseRewardControl::StartPulse);
    } else {
        // An interrupted animation can leave any scale behind, so both parts are set back to full
        // size.
        _rewardHolder->SetLocalScale(engine::Vector3::One);
        MultiplyButton().GetTransform().SetLocalScale(engine::Vector3::One);
        StartPulse();
    }
}

void BaseRewardControl::Hide(bool animate, float duration, float delay) {
    if (!std::exchange(_isVisible, false)) return;
    engine::Tweens::Kill(this);
    // The scales stay as they are; the next `Show` sets them.
    if (!animate) return Owner().SetActive(false);
    ScreenMotion::PopOut(this, *_rewardHolder, duration, delay);
    // The button leaves last, so its end switches the object off: with a duration of 0.3 and no
    // delay, after 0.4 seconds.
    ScreenMotion::PopOut(this, MultiplyButton(), duration, delay + buttonLag).OnComplete(this, [this] {
        Owner().SetActive(false);
    });
}

void BaseRewardControl::StartPulse() {
    // The pulse has no end of its own. The id lets `Show` and `Hide` stop it with `Kill(this)`.
    ui::TweenExtensions::BounceInfinite(MultiplyButton().GetTransform(), 0.03f, 0.18f).SetUnscaled().SetId(this);
}

engine::Text& BaseRewardControl::RewardText() const { return *_rewardText; }
engine::Text& BaseRewardControl::RewardValueText() const { return *_rewardValueText; }
float BaseRewardControl::Alpha() const { return _rootGroup->Alpha(); }
void BaseRewardControl::SetAlpha(float alpha) { _rootGroup->SetAlpha(alpha); }

ComplexButton& TicketCurrencyRewardControl::Button() const { return *_button; }
// The screen gets the typed button to listen to, while the base class animates the same object
// through this override.
engine::Component& TicketCurrencyRewardControl::MultiplyButton() const { return *_button; }

ui::RewardedVideoButtonModule& CurrencyRewardControl::Button() const { return *_button; }
engine::Component& CurrencyRewardControl::MultiplyButton() const { return *_button; }

REGISTER_TYPE(TicketCurrencyRewardControl)
REGISTER_TYPE(CurrencyRewardControl)

}  // namespace game

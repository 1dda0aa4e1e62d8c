/*
 * Runs the no-ads offer: its staggered entrance, an optional countdown, the purchase and the
 * staggered exit. The continue button and the countdown both end in Close, which plays the exit
 * before the base class closes the screen. Tweens use unscaled time and carry this screen as their
 * id, so Close can cancel them together.
 */
#include "game/economy/ads/NoAdsScreen.h"

#include "engine/data/Types.h"
#include "engine/time/Time.h"
#include "engine/tween/LookTweens.h"
#include "engine/ui/Image.h"
#include "game/core/flow/GameManager.h"
#include "game/economy/purchases/IapServiceHelper.h"
#include "game/economy/purchases/PurchaseResults.h"
#include "ui/controls/buttons/ZephraButton.h"

#include <utility>

namespace game {

namespace Tweens = engine::Tweens;

static constexpr float moveSeconds = 0.3f;
static constexpr float partInterval = 0.05f;

REGISTER_TYPE(NoAdsScreen)

std::vector<ui::Fadeable> NoAdsScreen::Parts() const {
    // The order here is the order of the animations. Inactive parts are left out, so they leave no
    // gap in the stagger.
    std::vector<ui::Fadeable> parts{*_description};
    if (_timerRoot->Owner().IsActive()) parts.emplace_back(*_timerRoot);
    if (_purchaseButton->Owner().IsActive()) parts.emplace_back(*_purchaseButton);
    parts.emplace_back(*_continueButton);
    return parts;
}

void NoAdsScreen::OnLoaded() {
    const bool hasCountdown = Parameters.Duration > 0;
    // Both switches must be set before Parts is called below, because it reads them.
    _timerRoot->Owner().SetActive(hasCountdown);
    _purchaseButton->Owner().SetActive(Parameters.HasIapProductId());
    _purchaseButton->Clicked.Add(this, &NoAdsScreen::Purchase);
    _continueButton->Clicked.Add(this, [this] { Close(); });

    Tweens::Fade(*_shade, _shade->Color().a, moveSeconds).From(0.0f).SetUnscaled().SetId(this);
    float delay = 0;
    for (const ui::Fadeable& part : Parts()) {
        ui::TweenExtensions::ShowBounce(part, moveSeconds, 1.1f, delay).SetUnscaled().SetId(this);
        delay += partInterval;
    }
    if (hasCountdown) _timer = StartRoutine(this, Countdown());
    UIScreen::OnLoaded();
}

engine::Routine NoAdsScreen::Countdown() {
    // Runs only with a positive Duration, so the division is defined: with 5 seconds, 2.5 left
    // fills half the bar. Time stands still while the screen isn't interactable, as during a
    // purchase.
    for (float left = Parameters.Duration; left > 0; co_yield engine::NextFrame{}) {
        _timerBar->SetFillAmount(engine::Clamp01(left / Parameters.Duration));
        // The gems' counter stays in reach, and opens the store above.
        if (IsInteractable() && !GameManager::IsStoreOpen()) left -= engine::Time::UnscaledDelta();
    }
    // Cleared first, because Close stops _timer, and that is the routine running here.
    _timer = {};
    Close();
}

void NoAdsScreen::Purchase() {
    SetInteractable(false);
    IapServiceHelper::PurchaseProduct(Parameters.IapProductId, [self = engine::Ref(this)](const auto& result) {
        // The answer may come after the screen is gone or on its way out. An unpaid result only
        // makes the screen usable again, and the countdown goes on.
        if (!self || self->_isClosing) return;
        self->SetInteractable(true);
        if (result.IsPaid()) self->CloseWith({.OfferAccepted = true});
    });
}

void NoAdsScreen::Close() {
    if (std::exchange(_isClosing, true)) return;
    StopRoutine(_timer);
    ClosingStarted();
    // Ends an entrance still in progress. It must precede the exit tweens, which have the same id.
    Tweens::Kill(this);
    // Starts one interval early so that delay ends at the last part's own start: four parts begin
    // at 0, 0.05, 0.10 and 0.15 s, and the shade fades with the last.
    float delay = -partInterval;
    for (const ui::Fadeable& part : Parts()) {
        delay += partInterval;
        ui::PresetTweens hide = ui::TweenExtensions::HideBounce(part, moveSeconds).SetUnscaled().SetId(this);
        hide.Fade.SetDelay(delay);
        hide.Scale.SetDelay(delay);
    }
    Tweens::Fade(*_shade, 0, moveSeconds).SetDelay(delay).SetUnscaled().SetId(this).OnComplete(this, [this] {
        // Calls the base version by name; this class's Close would return at once, as _isClosing
        // is already set.
        UIScreen::Close();
    });
}

}  // namespace game

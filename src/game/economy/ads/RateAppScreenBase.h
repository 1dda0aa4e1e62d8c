/*
 * Wires a rate and a close button to overridable handlers, both of which end by closing the
 * screen; rating opens the game's store page first. The wiring happens in `Awake` on private
 * buttons, so a derived screen that overrides `Awake` must call this one. The back button is tied
 * to the close button's state, so locking one affects the other.
 */
#pragma once

#include "engine/Engine.h"
#include "engine/services/Device.h"
#include "ui/animation/TweenExtensions.h"
#include "ui/controls/buttons/ZephraButton.h"
#include "ui/screens/UIScreen.h"

#include <utility>

namespace game {

/// Base for a rating prompt of the game's own, as an alternative to the publisher's popup.
template <class TScreen, class TResult = ui::Nothing>
class RateAppScreenBase : public ui::UIScreen<TScreen, ui::Nothing, TResult> {  ///< unused
public:
    static void ShowIfRequired(typename ui::ScreenClosedEvent<TResult>::Function callback) {  ///< unused
        TScreen::Show({.Closed = std::move(callback)});
    }

    void OnBackButtonPressed(ui::BackButtonPressedEventArgs& args) override {
        this->CloseOnBackButton(args, _closeButton->IsInteractable());
    }

protected:
    void Awake() override {
        _rateButton->Clicked.Add(this, [this] { OnRateButtonClicked(); });
        _closeButton->Clicked.Add(this, [this] { OnCloseButtonClicked(); });
    }

    /// Hides and locks the close button for `delay` seconds.
    void ShowCloseButtonAfterDelay(float delay) {  ///< unused
        _closeButton->SetAlpha(0);
        _closeButton->SetInteractable(false);
        // `OnStart` fires once the delay is over, so the button can be pressed from the first
        // moment of the fade: with a delay of 2 it unlocks at 2 s and is fully visible at 2.55 s.
        ui::TweenExtensions::Fade(*_closeButton, 1, 0.55f)
            .SetEase(engine::Ease::OutQuad)
            .SetDelay(delay)
            .SetId(*_closeButton)
            .OnStart(this, [this] { _closeButton->SetInteractable(true); });
    }

    virtual void OnRateButtonClicked() {
        engine::Device::Current().OpenLink("market://details?id=" + engine::Engine::Options().ApplicationId);
        this->Close();
    }
    virtual void OnCloseButtonClicked() { this->Close(); }

private:
    engine::Ref<ui::ZephraButton> _rateButton;
    engine::Ref<ui::ZephraButton> _closeButton;

    FIELDS(RateAppScreenBase, _rateButton, _closeButton)
};

}  // namespace game

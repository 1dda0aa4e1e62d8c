#pragma once

#include "engine/tasks/Routine.h"
#include "ui/animation/TweenExtensions.h"
#include "ui/screens/UIScreen.h"

#include <string>
#include <vector>

namespace engine {
class Image;
}
namespace ui {
class ZephraButton;
}

namespace game {

struct NoAdsScreenParams {
    bool ShowNoAds = true;
    float Duration = 0;        ///< of the countdown, in seconds; 0 or less: none
    std::string IapProductId;  ///< empty: nothing is sold

    bool HasIapProductId() const { return !IapProductId.empty(); }
};

struct NoAdsScreenResult {
    bool OfferAccepted = false;
};

/// Announces an interstitial and offers to remove the ads instead. It closes by itself when its countdown ends; the
/// countdown pauses during a purchase.
class NoAdsScreen final : public ui::UIScreen<NoAdsScreen, NoAdsScreenParams, NoAdsScreenResult> {
public:
    bool IsOfferAccepted() const { return Result.OfferAccepted; }
    void Close() override;
    void OnBackButtonPressed(ui::BackButtonPressedEventArgs& args) override { CloseOnBackButton(args); }

protected:
    void OnLoaded() override;

private:
    /// The visible parts, in the order in which they come and go.
    std::vector<ui::Fadeable> Parts() const;
    engine::Routine Countdown();
    void Purchase();

    engine::Ref<engine::Image> _shade;
    engine::Ref<engine::CanvasGroup> _description;
    engine::Ref<engine::CanvasGroup> _timerRoot;
    engine::Ref<engine::Image> _timerBar;
    engine::Ref<ui::ZephraButton> _purchaseButton;
    engine::Ref<ui::ZephraButton> _continueButton;

    engine::RoutineHandle _timer;
    bool _isClosing = false;

    FIELDS(NoAdsScreen, _shade, _description, _timerRoot, _timerBar, _purchaseButton, _continueButton)
};

}  // namespace game

/*
 * Declares a screen that takes no input and answers with a single flag. Its Close override plays
 * the exit animation before the base class closes the screen.
 */
#pragma once

#include "ui/screens/UIScreen.h"

namespace ui {
class RewardedVideoButtonModule;
class ZephraButton;
}  // namespace ui

namespace game {

// The default means a refusal, so a way of closing that sets no output leaves the box shut.
struct OpenPremiumBoxScreenOutput {
    bool ShouldOpenBox = false;
};

/// A full-screen offer to open a premium box for a rewarded video.
class OpenPremiumBoxScreen final : public ui::UIScreen<OpenPremiumBoxScreen, ui::Nothing, OpenPremiumBoxScreenOutput> {
public:
    using Output = OpenPremiumBoxScreenOutput;

    void OnBackButtonPressed(ui::BackButtonPressedEventArgs& args) override;
    void Close() override;

protected:
    void Awake() override;
    void OnLoaded() override;

private:
    engine::Ref<engine::CanvasGroup> _shade;
    engine::Ref<engine::RectTransform> _text;  ///< optional
    engine::Ref<ui::RewardedVideoButtonModule> _openBoxButton;
    // Also decides whether the back button may close the screen.
    engine::Ref<ui::ZephraButton> _closeButton;

    FIELDS(OpenPremiumBoxScreen, _shade, _text, _openBoxButton, _closeButton)
};

}  // namespace game

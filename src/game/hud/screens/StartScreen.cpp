/*
 * Pops in the caption and the start button's text, which then bounces until a tap closes the
 * screen. Closing reverses the order: the text shrinks first, then the caption, and the base class
 * closes after both.
 */
#include "game/hud/screens/StartScreen.h"

#include "engine/data/Types.h"
#include "engine/text/Text.h"
#include "engine/ui/controls/Button.h"
#include "game/hud/screens/ScreenMotion.h"
#include "ui/animation/TweenExtensions.h"
#include "ui/localization/LocalizedTextModule.h"

namespace game {

using namespace ScreenMotion;

static constexpr float startPopTime = 0.4f;

void StartScreen::OnLoaded() {
    const bool hasCaption = Parameters.Level > 0;
    _caption->Owner().SetActive(hasCaption);
    _level->SetFormatter([level = Parameters.Level](const engine::Culture&, const std::string& text) {
        return engine::Fill(text, {level});
    });
    _startButton->Clicked.Add(this, &StartScreen::Close);
    UIScreen::OnLoaded();

    if (hasCaption) PopIn(this, *_caption, startPopTime);
    PopIn(this, *_startButtonText, startPopTime, hasCaption ? 0.1f : 0).OnComplete(this, [this] {
        // Shares the screen's id, so that `Close` stops the endless bounce before shrinking the
        // same text.
        ui::TweenExtensions::BounceInfinite(*_startButtonText, 0.05f, 0.3f).SetId(this);
    });
}

void StartScreen::Close() {
    ClosingStarted();
    engine::Tweens::Kill(this);
    const bool hasCaption = _caption->Owner().IsActive();
    PopOut(this, *_startButtonText, startPopTime, 0.1f);
    if (hasCaption) PopOut(this, *_caption, startPopTime, 0.2f);
    // Waits for the last tween: 0.2 + 0.4 seconds with a caption, 0.1 + 0.4 without.
    engine::DelayedCall(hasCaption ? 0.6f : 0.5f, this, [this] { UIScreen::Close(); });
}

REGISTER_TYPE(StartScreen)

}  // namespace game

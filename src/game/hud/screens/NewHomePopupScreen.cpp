/*
 * Plays the popup's entrance, and plays its exit before the base class closes the screen; both are
 * made of tweens that carry the screen as their id.
 */
#include "game/hud/screens/NewHomePopupScreen.h"

#include "engine/data/Types.h"
#include "engine/tween/LookTweens.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "game/hud/screens/ScreenMotion.h"

namespace game {

void NewHomePopupScreen::OnLoaded() {
    UIScreen::OnLoaded();
    _startButton->Clicked.Add(this, &NewHomePopupScreen::Close);
    engine::Tweens::Fade(*_shade, 0.9f, 0.5f).From(0.0f).SetUnscaled().SetId(this);
    ScreenMotion::PopIn(this, *_rootContent, 0.5f);
}

void NewHomePopupScreen::Close() {
    ClosingStarted();
    // Ends an entrance that is still running, before the exit tweens take the same id.
    engine::Tweens::Kill(this);
    ScreenMotion::PopOut(this, *_rootContent, 0.3f);
    engine::Tween fade = engine::Tweens::Fade(*_shade, 0, 0.3f);
    fade.SetEase(engine::Ease::InQuad).SetUnscaled().SetId(this).OnComplete(this, [this] { UIScreen::Close(); });
}

REGISTER_TYPE(NewHomePopupScreen)

}  // namespace game

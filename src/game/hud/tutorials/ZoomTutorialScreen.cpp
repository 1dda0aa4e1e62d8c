/*
 * Fades the zoom explanation in, lets the tutorial hand tap at a spot of this screen, and fades
 * everything out again on a tap. The fades carry the screen as their id, so that closing can stop
 * those still running.
 */
#include "game/hud/tutorials/ZoomTutorialScreen.h"

#include "engine/data/Types.h"
#include "engine/tween/LookTweens.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/hud/screens/ScreenMotion.h"
#include "game/hud/tutorials/ClickTutorial.h"
#include "game/hud/tutorials/TutorialController.h"

namespace game {

using engine::Ease;
namespace Tweens = engine::Tweens;

static constexpr float zoomFadeTime = 0.3f;

void ZoomTutorialScreen::OnLoaded() {
    // The target alpha is read before From sets the start to 0, so the shade ends at the alpha it
    // had on loading.
    Tweens::Fade(*_shade, _shade->Alpha(), zoomFadeTime).From(0.0f).SetUnscaled().SetId(this);
    Tweens::Fade(*_description, 1, zoomFadeTime).From(0.0f).SetEase(Ease::OutSine).SetDelay(0.1f).SetId(this);
    ScreenMotion::PopIn(this, *_description, 0.4f, 0.1f);
    TutorialController::Current().ClickTutorial().ShowBindedToUiObject(*_pointer, {}, 0.5f, true, 2);
    Tweens::Fade(*_closeText, _closeText->Alpha(), 0.4f).From(0.0f).SetEase(Ease::OutSine).SetDelay(1).SetId(this);
    UIScreen::OnLoaded();
}

void ZoomTutorialScreen::OnPointerClick(engine::PointerData&) {
    if (IsInteractable()) Close();
}

void ZoomTutorialScreen::Close() {
    ClosingStarted();
    // Has to come before the closing fade, which carries the same id and would be stopped as well.
    Tweens::Kill(this);
    TutorialController::Current().ClickTutorial().Hide();
    Tweens::Fade(RootCanvasGroup(), 0, zoomFadeTime).SetUnscaled().SetId(this).OnComplete(this, [this] {
        UIScreen::Close();
    });
}

REGISTER_TYPE(ZoomTutorialScreen)

}  // namespace game

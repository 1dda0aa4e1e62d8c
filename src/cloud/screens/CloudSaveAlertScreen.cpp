/*
 * Shows the version notice with a bounce and a fading shade, and plays both backwards before the
 * screen really closes. All tweens carry the screen as their id, so closing can stop an opening
 * that is still running.
 */
#include "cloud/screens/CloudSaveAlertScreen.h"

#include "engine/data/Types.h"
#include "engine/text/Text.h"
#include "engine/tween/LookTweens.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "framework/config/BuildInfo.h"
#include "ui/animation/TweenExtensions.h"
#include "ui/localization/LocalizedTextModule.h"

namespace cloud {

namespace Tweens = engine::Tweens;

static constexpr float bounceTime = 0.3f;

void CloudSaveAlertScreen::OnLoaded() {
    _messageText->SetFormatter(
        [remote = Parameters.RemoteGameVersion](const engine::Culture&, const std::string& text) {
            return engine::Fill(text, {remote, framework::BuildInfo::FormatedVersion()});
        });
    _closeButton->Clicked.Add(this, &CloudSaveAlertScreen::Close);
    Tweens::Fade(*_shade, _shade->Alpha(), 0.24f).From(0.0f).SetUnscaled().SetId(this);
    // Unscaled, because the player may have signed in from the pause screen.
    ui::TweenExtensions::ShowBounce(RootCanvasGroup(), bounceTime, 1.1f).SetUnscaled().SetId(this);
    UIScreen::OnLoaded();
}

void CloudSaveAlertScreen::Close() {
    ClosingStarted();
    // Must come before the closing tweens, which have the same id and would be stopped too.
    Tweens::Kill(this);
    ui::TweenExtensions::HideBounce(RootCanvasGroup(), bounceTime).SetUnscaled().SetId(this);
    // The base class closes the screen once the shade has faded; the qualified call keeps this
    // override from calling itself again.
    Tweens::Fade(*_shade, 0, bounceTime).SetUnscaled().SetId(this).OnComplete(this, [this] { UIScreen::Close(); });
}

REGISTER_TYPE(CloudSaveAlertScreen)

}  // namespace cloud

/*
 * Shows a level offer on a card above a shade and hands back whether the player accepted it.
 * Closing fades the shade out first, and only the end of that fade closes the screen through the
 * base class.
 */
#include "game/economy/store/vip/VipLevelOfferScreen.h"

#include "engine/data/Types.h"
#include "engine/tween/LookTweens.h"
#include "meta/city/overlays/StartLevelWindow.h"

#include <utility>

namespace game {

using engine::Ease;
namespace Tweens = engine::Tweens;

static constexpr float fadeSeconds = 0.5f;

REGISTER_TYPE(VipLevelOfferScreen)

void VipLevelOfferScreen::OnLoaded() {
    UIScreen::OnLoaded();
    _vipWindow->Initialize([this] { CloseWith({.VipLevelOfferAccepted = true}); }, [this] { Close(); });
    Tweens::Fade(*_shade, 0.9f, fadeSeconds).From(0.0f).SetEase(Ease::OutQuad).SetUnscaled().SetId(this);
    // Without an order the card stays hidden, and nothing could close the screen but the back key.
    if (Parameters.Order)
        _vipWindow->Show(*Parameters.Order);
    else
        Close();
}

void VipLevelOfferScreen::Close() {
    // During that half second another close request may come, for instance from the back key; only
    // the first one goes on.
    if (std::exchange(_isClosing, true)) return;
    ClosingStarted();
    Tweens::Kill(this);
    _vipWindow->Hide(Result.VipLevelOfferAccepted);
    Tweens::Fade(*_shade, 0, fadeSeconds).SetEase(Ease::InQuad).SetUnscaled().SetId(this).OnComplete(this, [this] {
        UIScreen::Close();
    });
}

}  // namespace game

/*
 * Scales a bubble in and out and keeps the subscription's end date in it current. Both animations
 * carry the popup as their id, so a new Show or Hide first kills the one still running and the
 * last call wins. A tap on the bubble's button goes to the indicator.
 */
#include "game/economy/store/vip/VipIndicatorPopup.h"

#include "engine/data/Types.h"
#include "engine/scene/Transform.h"
#include "engine/text/Culture.h"
#include "engine/tween/TransformTweens.h"
#include "engine/ui/controls/Button.h"
#include "game/economy/purchases/SubscriptionHandler.h"
#include "game/economy/store/vip/VipIndicator.h"
#include "ui/localization/LocalizedTextModule.h"

namespace game {

using engine::Ease;
namespace Tweens = engine::Tweens;

static constexpr float transitionSeconds = 0.3f;

REGISTER_TYPE(VipIndicatorPopup)

void VipIndicatorPopup::Awake() { _button->Clicked.Add(_indicator.Get(), &VipIndicator::SwitchIndicatorState); }

void VipIndicatorPopup::Show(bool animated) {
    Tweens::Kill(this);
    Owner().SetActive(true);
    if (animated)
        Tweens::Scale(*_root, 1, transitionSeconds).SetEase(Ease::OutBack).SetUnscaled().SetId(this);
    else
        _root->SetLocalScale(engine::Vector3::One);
}

void VipIndicatorPopup::Hide(bool animated) {
    Tweens::Kill(this);
    engine::Tween shrink = Tweens::Scale(*_root, 0, transitionSeconds).SetEase(Ease::InBack).SetUnscaled().SetId(this);
    // The object stays active while it shrinks, as the player would otherwise not see the
    // animation.
    shrink.OnComplete(this, [this] { Owner().SetActive(false); });
    if (!animated) shrink.Finish();
}

void VipIndicatorPopup::UpdateExpirationDate() {
    const SubscriptionHandler* subscription = SubscriptionHandler::Instance();
    // Until the handler is ready, the text stays as it is.
    if (!subscription || !subscription->IsInitialized()) return;
    std::string date = engine::Culture::Current().Date(subscription->ExpirationDate(), "dd MMMM yyyy");
    // This runs in every frame, so the text is set only when the date differs.
    if (date != _expirationDate->Text()) _expirationDate->SetText(std::move(date));
}

}  // namespace game

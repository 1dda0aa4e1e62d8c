/*
 * Connects the base progress logic to a `GiftBox` and the model hidden behind it. `SetGift` puts
 * the model into the holder, progress colours the box, and a full box flashes, bounces and goes
 * idle. Opening plays the box's animation, whose last event swaps the box for the model and only
 * then informs the caller.
 */
#include "game/economy/gifts/GiftBoxController.h"

#include "engine/data/Types.h"
#include "engine/tween/LookTweens.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/TransformTweens.h"
#include "engine/ui/Text.h"
#include "game/core/effects/Vfx.h"
#include "game/core/feedbacks/FeedbacksLibrary.h"
#include "game/economy/gifts/GiftBox.h"
#include "game/economy/gifts/GiftUtils.h"
#include "ui/animation/Confetti.h"

#include <utility>

namespace game {

using engine::Ease;
namespace Tweens = engine::Tweens;

void GiftBoxController::SetGift(GiftType type) {
    // Kept until `ShowCompleteFx`, since the title appears only when the gift is full.
    _giftTitle = GiftUtils::GetGiftAssetData(type).Title;
    // If the template can't be loaded, the holder gets no model, but the box still fills and
    // opens.
    if (const engine::SceneObject* gift = LoadGift(type, GiftViewType::GiftBox))
        Clone(*gift, &_giftHolder->Owner()).SetLayerBelow(Owner().Layer());
}

void GiftBoxController::OnProgressChanged(float progress) {
    if (_giftBox) _giftBox->SetProgress(progress);
}

void GiftBoxController::ShowCompleteFx() {
    ShowGiftTitle(_giftTitle);
    if (ProgressView()) Tweens::Fade(*ProgressView(), 0, 0.2f).SetUnscaled();
    _giftBox->SetFilled(true);
    Blink([this](float intensity) { _giftBox->SetOverlayIntensity(intensity); });

    engine::Transform& box = _giftBox->GetTransform();
    // Read before the bounce starts: all three steps are multiples of this scale, and the last one
    // returns to it.
    const engine::Vector3 scale = box.LocalScale();
    // The bounce takes 0.52 seconds and ends in the idle. Its id is the box, not this controller,
    // so that `OpenGiftBoxWithAnimation` can stop it without ending the flash or the title.
    engine::Sequence::New()
        .Append(Tweens::Scale(box, scale * 1.6f, 0.15f).SetEase(Ease::OutExpo))
        .Append(Tweens::Scale(box, scale * 0.9f, 0.22f).SetEase(Ease::InOutQuad))
        .Append(Tweens::Scale(box, scale, 0.15f).SetEase(Ease::InOutQuad))
        .Call(_giftBox.Get(), &GiftBox::PlayIdle)
        .SetUnscaled()
        .SetId(_giftBox);
}

void GiftBoxController::OpenGiftBoxWithAnimation(Action callback) {
    // A free gift opens during the bounce of `ShowCompleteFx`, whose idle would interrupt the opening.
    Tweens::Kill(_giftBox);
    // The target is an absolute scale, so the box ends at 1.5 even when the bounce was cut off
    // halfway.
    Tweens::Scale(_giftBox->GetTransform(), 1.5f, 0.2f).SetDelay(0.2f).SetEase(Ease::OutSine).SetUnscaled();
    _giftBox->PlayOpen(
        true, [this] { _openGiftBoxVfx->Play(); },
        [this, callback = std::move(callback)] {
            // The model is already visible when the caller's callback runs.
            ShowGift();
            if (callback) callback();
        });
}

void GiftBoxController::ShowGift() {
    _giftBox->SetVisible(false);
    _giftHolder->Owner().SetActive(true);
    StartRoutine(this, RotateFxRoutine(_giftHolder));
    if (_confetti) _confetti->Show();
    FeedbacksLibrary::Instance().GiftProgressComplete.Play();
}

REGISTER_TYPE(GiftBoxController)

}  // namespace game

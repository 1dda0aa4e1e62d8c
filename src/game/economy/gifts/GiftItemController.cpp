/*
 * Shows the gift's own view from the start, as a copy placed under this object. Progress goes
 * straight to that copy, and `ShowCompleteFx` flashes it, pulses its size and then sets it
 * spinning. Replacing the gift destroys the old copy and hands the current progress to the new
 * one.
 */
#include "game/economy/gifts/GiftItemController.h"

#include "engine/data/Types.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/TransformTweens.h"
#include "game/core/feedbacks/FeedbacksLibrary.h"
#include "game/economy/gifts/GiftUtils.h"
#include "game/economy/gifts/UI3DGiftView.h"
#include "ui/animation/Confetti.h"

#include <utility>

namespace game {

using engine::Ease;

void GiftItemController::Awake() {
    // A gift set before this object awoke is kept; otherwise the default view fills the place.
    if (!_gift) SetGift(nullptr, {});
}

void GiftItemController::SetGift(GiftType type) {
    const engine::SceneObject* gift = LoadGift(type, GiftViewType::GiftItem);
    // A missing template, or one without the view component, falls back to the default view but
    // keeps the gift's title.
    SetGift(gift ? gift->Get<UI3DGiftView>() : nullptr, GiftUtils::GetGiftAssetData(type).Title);
}

void GiftItemController::SetGift(const UI3DGiftView* view, std::string title) {
    _giftTitle = std::move(title);
    if (_gift) DestroyNow(&_gift->Owner());
    _gift = &engine::Clone(view ? *view : *_defaultGift, &Owner());
    _gift->Rect().SetLocalScale(engine::Vector3::One);
    _gift->Rect().Fill();
    // A fresh copy doesn't know the progress reached so far.
    _gift->SetProgress(Progress());
    _gift->Owner().SetActive(true);
}

void GiftItemController::OnProgressChanged(float progress) {
    if (_gift) _gift->SetProgress(progress);
}

void GiftItemController::OpenGiftBoxWithAnimation(Action callback) {
    // With nothing to open, the callback runs at once, before this method returns.
    if (callback) callback();
}

void GiftItemController::ShowCompleteFx() {
    ShowGiftTitle(_giftTitle);
    _gift->SetTopBound(1);
    _gift->SetProgress(1);
    Blink([this](float intensity) { _gift->SetOverlayIntensity(intensity); });
    _confetti->Show();
    FeedbacksLibrary::Instance().GiftProgressComplete.Play();

    // The size changes, not the scale, which would also change what the view's camera sees.
    const auto resize = [&rect = _gift->Rect()](float factor, float seconds, Ease ease) {
        return engine::Tweens::Size(rect, rect.Size() * factor, seconds).SetEase(ease);
    };
    // The three sizes are computed while the sequence is built, so each factor refers to the
    // starting size: a width of 100 goes to 140, 90 and back to 100. The spin starts after that.
    engine::Sequence::New()
        .Append(resize(1.4f, 0.15f, Ease::OutExpo))
        .Append(resize(0.9f, 0.22f, Ease::InOutQuad))
        .Append(resize(1, 0.15f, Ease::InOutQuad))
        .Call(this, [this] { StartRoutine(this, RotateFxRoutine(_gift->GiftObjectTransform())); })
        .SetId(this);
}

REGISTER_TYPE(GiftItemController)

}  // namespace game

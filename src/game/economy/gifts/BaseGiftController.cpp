/*
 * Holds what the gift views share: the progress value with its label, the animated fill, the title
 * swap, the flash and the endless spin. Progress goes through `SetProgress`, directly or from the
 * fill tween, and on to the subclass by `OnProgressChanged`. A fill that reaches 1 then triggers
 * the subclass's `ShowCompleteFx`, which can use the title, flash and spin helpers.
 */
#include "game/economy/gifts/BaseGiftController.h"

#include "engine/assets/Resources.h"
#include "engine/core/Log.h"
#include "engine/time/Time.h"
#include "engine/tween/LookTweens.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/TransformTweens.h"
#include "engine/ui/Text.h"
#include "game/economy/gifts/GiftUtils.h"
#include "ui/localization/LocalizedTextModule.h"

#include <utility>

namespace game {

using engine::Ease;
using engine::Sequence;
namespace Tweens = engine::Tweens;

engine::Text* BaseGiftController::Caption() const { return _caption.Get(); }
engine::Text* BaseGiftController::ProgressView() const { return _progressView.Get(); }

engine::SceneObject* BaseGiftController::LoadGift(GiftType type, GiftViewType view) {
    const std::string& path = GiftUtils::GetGiftResourcePath(type, view);
    const auto gift = engine::Resources::Load<engine::SceneObject>(path);
    if (!gift) engine::Log::Warning("Cannot load a Gift prefab from resources at path '" + path + "'.");
    return gift.Get();
}

void BaseGiftController::SetProgress(float progress) {
    _progress = progress;
    // The label shows whole percent: 0.5 becomes "50%".
    if (_progressView) _progressView->SetValue(std::to_string(engine::ToInt(progress * 100)) + "%");
    OnProgressChanged(progress);
}

void BaseGiftController::SetProgressWithAnimation(float giftProgress, float delay, float duration, Action callback) {
    // A value above 1 counts as exactly full, so 1.2 fills to 1 and still celebrates.
    const float target = engine::Clamp01(giftProgress);
    Sequence fill = Sequence::New();
    // The tween reads the current progress and writes through `SetProgress`, so the label and the
    // subclass follow every step.
    fill.Wait(delay).Append(
        Tweens::To<&BaseGiftController::Progress, &BaseGiftController::SetProgress>(*this, target, duration));
    if (target >= 1) fill.Call(this, &BaseGiftController::ShowCompleteFx);
    // This wait holds back the completion callback, not the celebration, which has already
    // started. Unscaled time keeps the fill running when game time is slowed or stopped.
    fill.Wait(0.3f).SetUnscaled().SetId(this);
    if (callback) fill.OnComplete(this, std::move(callback));
}

void BaseGiftController::ShowGiftTitle(const std::string& title) {
    if (!_caption) return;
    // The text is swapped between the two fades, while the caption is invisible.
    Sequence::New()
        .Append(Tweens::Fade(*_caption, 0, 0.1f))
        .Call(this,
              [this, title] {
                  // A localized caption has to get the title through its module, as a key; only a
                  // plain one takes the text directly.
                  if (auto* localized = _caption->Get<ui::LocalizedTextModule>()) {
                      localized->SetInactiveServiceText(title);
                      localized->SetKey(title, true);
                  } else {
                      _caption->SetValue(title);
                  }
                  // Starts smaller, so that the scale tween below has something to grow from.
                  _caption->GetTransform().SetLocalScale(engine::Vector3::One * 0.8f);
              })
        .Append(Tweens::Fade(*_caption, 1, 0.3f))
        .Join(Tweens::Scale(_caption->GetTransform(), 1, 0.4f).SetEase(Ease::OutBack))
        .SetUnscaled()
        .SetId(this);
}

void BaseGiftController::Blink(const std::function<void(float)>& setIntensity) {
    const auto half = [&](float from, float to, Ease ease) {
        // The start value comes from a constant getter, so the caller needs to supply only a
        // setter. Two halves of 0.15 seconds make a flash of 0.3.
        return Tweens::To(this, [from] { return from; }, setIntensity, to, 0.15f).SetEase(ease);
    };
    Sequence::New().Append(half(0, 1, Ease::OutSine)).Append(half(1, 0, Ease::InSine)).SetUnscaled().SetId(this);
}

engine::Routine BaseGiftController::RotateFxRoutine(engine::Ref<engine::Transform> target) {
    // The reference is tested again after every frame, so the routine ends once the target is
    // gone.
    while (target) {
        target->Rotate(_rotationAxis, _rotationAngularSpeed * engine::Time::UnscaledDelta());
        co_yield engine::NextFrame{};
    }
}

}  // namespace game

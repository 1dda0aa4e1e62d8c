/*
 * Shows the progress of a date as a row of hearts. `Initialize()` must run before the bar is used:
 * it clones the hearts from a template, as many as the settings allow, and leaves the bar hidden.
 * `Fill()` then fills hearts from the first on, and each heart remembers whether it is full.
 */
#include "game/level/stages/dating/DatingProgressBar.h"

#include "engine/data/Types.h"
#include "engine/scene/Transform.h"
#include "engine/tween/TransformTweens.h"
#include "engine/ui/CanvasGroup.h"
#include "game/core/data/GameSettings.h"
#include "game/core/effects/Vfx.h"
#include "ui/animation/UIAnimationExtensions.h"

#include <algorithm>

namespace game {

void DatingProgressBarItem::SetIsFull(bool isFull) {
    _isFull = isFull;
    _emptyHeart->SetActive(!isFull);
    _fullHeart->SetActive(isFull);
}

void DatingProgressBarItem::SetFull(bool animated) {
    // `Fill()` goes through the earlier hearts again each time, so this keeps their effect from
    // playing twice.
    if (_isFull) return;
    SetIsFull(true);
    if (animated) ShowFullEffect();
}

void DatingProgressBarItem::ShowFullEffect() {
    engine::Tweens::Scale(_fullHeart->GetTransform(), 1, 2).From(0.0f).SetEase(engine::Ease::OutElastic);
    if (_heartFX) _heartFX->Play();
}

void DatingProgressBar::Initialize() {
    for (int i = 0; i < GameSettings::Instance().DatingHeartsMax; ++i) {
        DatingProgressBarItem& heart = Clone(*_itemTemplate, _itemsRoot.Get());
        // Makes the clone visible even when the template is kept inactive.
        heart.Owner().SetActive(true);
        _hearts.emplace_back(&heart);
    }
    // The bar starts transparent, shrunk to nothing and inactive, so `Show()` has to activate it
    // before it animates the canvas.
    _canvas->SetAlpha(0);
    _canvas->GetTransform().SetLocalScale({});
    Owner().SetActive(false);
}

engine::Sequence DatingProgressBar::Show(bool animated) {
    Owner().SetActive(true);
    return ui::UIAnimationExtensions::ShowCanvasGroup(*_canvas, 0, 0.2f, animated);
}
engine::Sequence DatingProgressBar::Hide(bool animated) {
    return ui::UIAnimationExtensions::HideCanvasGroup(*_canvas, 0, 0.2f, animated);
}

void DatingProgressBar::Fill(int count, bool animated) {
    // With five hearts, a count of 7 fills five and -1 fills none. A lower count than before
    // empties nothing, as hearts are only ever filled here.
    const auto full = static_cast<std::size_t>(std::clamp(count, 0, static_cast<int>(_hearts.size())));
    for (std::size_t i = 0; i < full; ++i) _hearts[i]->SetFull(animated);
}

REGISTER_TYPE(DatingProgressBarItem)
REGISTER_TYPE(DatingProgressBar)

}  // namespace game

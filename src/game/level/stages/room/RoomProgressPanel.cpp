/*
 * Drives the stage bar, its popup and its stars. SetProgress stores a target, which Update
 * approaches frame by frame unless the animation is skipped. ShowPopup waits through a delayed
 * call before PopIn grows and shrinks the text; the call and both tweens carry _popup as their id,
 * so one Kill stops them all. ShowStars finds a gain by comparing with the count of the last call,
 * which HideStars resets.
 */
#include "game/level/stages/room/RoomProgressPanel.h"

#include "engine/data/Types.h"
#include "engine/maths/Numbers.h"
#include "engine/scene/Transform.h"
#include "engine/tween/TransformTweens.h"
#include "engine/ui/Image.h"
#include "game/core/effects/Vfx.h"
#include "game/core/feedbacks/FeedbacksLibrary.h"
#include "game/core/flow/GameManager.h"

#include <algorithm>
#include <cmath>

namespace game {

using engine::Ease;
namespace Tweens = engine::Tweens;

// The bar.

void RoomProgressPanel::StartNewProgressWithIcon(Icon icon) {
    _iconFurniture->Owner().SetActive(icon == Icon::Furniture);
    _iconBrush->Owner().SetActive(icon == Icon::Brush);
    _iconBox->Owner().SetActive(icon == Icon::Box);
    Tweens::Kill(GetTransform());
    Tweens::Scale(GetTransform(), 1, 0.75f).From(1.15f).SetEase(Ease::OutQuad);
    SetProgress(0, true);
    HideStars();
}

void RoomProgressPanel::SetProgress(float progress, bool noAnimation) {
    constexpr float sliver = 0.08f;
    // 0.02 becomes 0.08, while 0 or less empties the bar.
    _targetProgress = progress > 0 ? std::max(progress, sliver) : 0;
    if (noAnimation) _progress->SetFillAmount(_targetProgress);
}

void RoomProgressPanel::Update() {
    // It arrives exactly, so that a bar at rest doesn't rebuild its mesh in every frame.
    const float fill = _progress->FillAmount();
    if (fill == _targetProgress) return;
    const bool hasArrived = std::abs(_targetProgress - fill) < 0.001f;
    // Each frame covers a tenth of what is left: from 0 towards 0.5 come 0.05, then 0.095. Such
    // steps would only creep up to the target, so the last 0.001 is jumped.
    _progress->SetFillAmount(hasArrived ? _targetProgress : engine::Lerp(fill, _targetProgress, 0.1f));
}

// The popup.

void RoomProgressPanel::ShowPopup(Popup popup) {
    // The order must follow the enum Popup, whose value is the index.
    const Node bodies[] = {_packContainer,         _removeFurnitureContainer, _customizeContainer,
                           _newFurnitureContainer, _unpackContainer,          _sortingContainer};
    const Node& shown = bodies[static_cast<int>(popup)];
    for (const Node& body : bodies) body->Owner().SetActive(body == shown);
    Tweens::Kill(_popup);
    // A popup whose tweens were killed can't count on the callback that hides it, so it is hidden
    // here.
    _popup->Owner().SetActive(false);
    engine::DelayedCall(1, this, [this, shown] { PopIn(*shown); }).SetId(_popup);
}

void RoomProgressPanel::PopIn(engine::Transform& body) {
    constexpr float time = 0.5f, shownFor = 3;
    _popup->Owner().SetActive(true);
    FeedbacksLibrary::Instance().StageTitle.Play();
    Tweens::Scale(body, 1, time).From(0.0f).SetEase(Ease::OutBack).SetUnscaled().SetId(_popup);
    // The delay counts from the start of the growth: full size at 0.5 seconds, shrinking from 3 to
    // 3.5.
    Tweens::Scale(body, 0, time).SetEase(Ease::InBack).SetDelay(shownFor).SetId(_popup).OnComplete(this, [this] {
        _popup->Owner().SetActive(false);
    });
}

// The stars.

void RoomProgressPanel::HideStars() {
    _starsRoot->Owner().SetActive(false);
    _previousStarsCount = 0;
}

void RoomProgressPanel::ShowStars(int starsCount, bool firstTime) {
    _starsRoot->Owner().SetActive(true);
    for (int i = 0; i < std::ssize(_starsYes); ++i) {
        _starsYes[i]->Owner().SetActive(i < starsCount);
        _starsNo[i]->Owner().SetActive(i >= starsCount);
    }
    // The count is stored before the early return, so a loss is remembered too. Going from 1 to 3
    // pops just the third star.
    const bool hasGained = starsCount > std::exchange(_previousStarsCount, starsCount);
    const int newest = starsCount - 1;
    if (!hasGained || newest < 0 || newest >= std::ssize(_starsYes)) return;
    const GameManager* game = GameManager::Instance();
    if (!firstTime && game && game->IsInited()) FeedbacksLibrary::Instance().GetStar.Play();
    Tweens::Scale(*_starsYes[newest], 1, 2).From(0.0f).SetEase(Ease::OutElastic);
    if (newest < std::ssize(_starsFX) && _starsFX[newest]) _starsFX[newest]->Play();
}

void RoomProgressPanel::ShowStarsAnimation() {
    constexpr float interval = 0.25f;
    for (int i = 0; i < std::ssize(_starsYes); ++i) {
        // Both stars of a position are scaled, as either may be the visible one. The third
        // position starts after 0.5 seconds.
        for (const Node& star : {_starsYes[i], _starsNo[i]}) {
            Tweens::Kill(star);
            Tweens::Scale(*star, 1, 1.5f)
                .From(0.0f)
                .SetEase(Ease::OutElastic)
                .SetDelay(interval * static_cast<float>(i))
                .SetUnscaled();
        }
    }
}

REGISTER_TYPE(RoomProgressPanel)

}  // namespace game

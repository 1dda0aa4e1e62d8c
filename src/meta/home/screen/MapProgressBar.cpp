/*
 * Turns an experience total into a level, a fill and a "coming soon" state, and plays the change
 * as one sequence. Initialize must come first, because the figures are read from the map and the
 * queue. SetValue works out the new view and chains the fill, the flash and the bounce of the icon
 * as the change of level demands. ResetView writes a finished view, either at once or in the
 * middle of the flash.
 */
#include "meta/home/screen/MapProgressBar.h"

#include "engine/data/Types.h"
#include "engine/render/Camera.h"
#include "engine/tween/LookTweens.h"
#include "engine/tween/TransformTweens.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScreenPoint.h"
#include "engine/ui/Text.h"
#include "meta/home/actions/MapActionScriptsController.h"
#include "meta/home/conversations/MessageView.h"
#include "meta/home/data/HomeData.h"
#include "meta/home/data/HomeSettings.h"
#include "meta/home/map/HomeMap.h"
#include "meta/home/screen/MapProgressBarVfx.h"
#include "ui/controls/buttons/ZephraButton.h"

namespace home {

using engine::Ease;
using engine::Sequence;
using engine::Vector3;
namespace Tweens = engine::Tweens;

constexpr float FlashTime = 0.4f;

void MapProgressBar::Initialize(HomeMap& map, engine::Canvas& canvas, MapActionScriptsController& actionsController,
                                MessageView& messageView) {
    _map = &map;
    _canvas = &canvas;
    _actionsController = &actionsController;
    _comingSoonButton->Clicked.Add(&messageView, [&messageView] { messageView.ShowHint("coming_soon_msg", 2); });
    // Also sets `_level`, so the first animated call compares with the level on show and not with
    // 0.
    SetValue(map.ExperiencePoints(), false);
}

engine::RectTransform& MapProgressBar::RectTransform() const { return engine::RectOf(*this); }

MapProgressBar::View MapProgressBar::GetProgressData(int points) const {
    const HomeSettings& settings = *_map->Settings();
    const int level = settings.GetLevel(points);
    const auto [first, last] = settings.GetExperiencePointsRange(level);
    // The script that grants experience runs before its step is counted.
    const int stepsDone = _map->Data()->ProgressionStepIndex + (_actionsController->IsPlaying() ? 1 : 0);
    // In a range of 100 to 300, 150 points give a progress of 0.25. With 12 steps, index 11 counts
    // as 12 while the queue plays, so the last step already shows "coming soon".
    return {.Level = level,
            .Progress =
                engine::InverseLerp(static_cast<float>(first), static_cast<float>(last), static_cast<float>(points)),
            .IsComingSoon = stepsDone >= std::ssize(settings.Progression)};
}

void MapProgressBar::ResetView(const View& view) {
    _levelText->SetValue(std::to_string(view.Level));
    _comingSoonText->Owner().SetActive(view.IsComingSoon);
    _progressBarFillBack->Owner().SetActive(false);
    _progressBarFillFront->SetFillAmount(view.IsComingSoon ? 1 : view.Progress);
}

void MapProgressBar::SetValue(int points, bool animate, std::optional<Vector3> source) {
    Tweens::Kill(this);
    const View view = GetProgressData(points);
    const int shownLevel = std::exchange(_level, view.Level);
    if (!animate) return ResetView(view);

    // An active back fill means that an animation was cut off; it then goes on from where it
    // stands instead of jumping back to the front fill.
    if (!_progressBarFillBack->Owner().IsActive()) {
        _progressBarFillBack->SetFillAmount(_progressBarFillFront->FillAmount());
        _progressBarFillBack->Owner().SetActive(true);
    }
    Sequence sequence = Sequence::New().SetUnscaled().SetId(this);
    // Going from level 2 at 0.6 to level 3 at 0.25, the bar fills up to 1, flashes, and comes back
    // at 0.25. A lower level gets the flash alone.
    if (view.Level >= shownLevel) AppendFill(sequence, view.Level == shownLevel ? view.Progress : 1, source);
    if (view.Level != shownLevel || view.IsComingSoon) AppendFlash(sequence, view);
    if (view.Level > shownLevel)
        sequence.Append(Tweens::Scale(_levelIcon->Rect(), 1.3f, 0.2f).SetEase(Ease::InQuad))
            .Append(Tweens::Scale(_levelIcon->Rect(), 1, 0.3f).SetEase(Ease::OutBack));
}

void MapProgressBar::AppendFill(Sequence& sequence, float progress, const std::optional<Vector3>& source) {
    // Asks what is on show now, not the new view: a bar that already says "coming soon" is full,
    // so only the stars are played.
    const bool canFill = !_comingSoonText->Owner().IsActive();
    if (canFill) sequence.Append(Tweens::Fill(*_progressBarFillBack, progress, 0.7f).SetEase(Ease::InOutCubic));
    if (source) {
        const engine::Vector2 spawn =
            engine::ScreenToLocal(RectTransform(), _map->Camera()->WorldToScreen(*source).XY(), _canvas->WorldCamera())
                .value_or(engine::Vector2());
        const engine::RectTransform& fill = _progressBarFillFront->Rect();
        // With the front fill at 0.2 and a new progress of 0.6, the middle is 0.4; on a fill 300
        // wide that is x = -30. The front fill has not moved yet, as the sequence is still being
        // built.
        const float middleOfGain = (_progressBarFillFront->FillAmount() + progress) / 2;
        const Vector3 target = fill.PointToWorld({(middleOfGain - 0.5f) * fill.Width(), 0, 0});
        // The stars start now, during the back fill. The front fill runs from about 0.8 to 1.4 s,
        // while the ten stars arrive between 0.9 and 1.44 s.
        sequence.Append(_vfx->Play(10, {spawn.x, spawn.y, 0}, target, {}, &GetTransform()));
    }
    if (canFill)
        sequence.Append(Tweens::Fill(*_progressBarFillFront, progress, 0.6f).SetEase(Ease::InOutCubic))
            .Call(this, [this] { _progressBarFillBack->Owner().SetActive(false); });
}

void MapProgressBar::AppendFlash(Sequence& sequence, const View& view) {
    // These tweens run outside the sequence, so that a new value cannot leave the bar half swollen.
    const auto pulse = [this](float scale, float alpha) {
        Tweens::Scale(GetTransform(), scale, FlashTime).SetEase(Ease::InBack).SetUnscaled();
        return Tweens::Fade(*_overlay, alpha, FlashTime).SetEase(Ease::InBack).SetUnscaled();
    };
    const auto flash = [this, pulse] {
        _overlay->SetAlpha(0);
        _overlay->Owner().SetActive(true);
        pulse(1.2f, 1).OnComplete(
            this, [this, pulse] { pulse(1, 0).OnComplete(this, [this] { _overlay->Owner().SetActive(false); }); });
    };
    // The view changes when the overlay is opaque, which hides the jump of text and fill. The
    // second wait lets the bar shrink back before the icon bounces.
    sequence.Call(this, flash).Wait(FlashTime).Call(this, [this, view] { ResetView(view); }).Wait(FlashTime);
}

REGISTER_TYPE(MapProgressBar)

}  // namespace home

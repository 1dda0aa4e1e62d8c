/*
 * Judges the items of a stage and shows the verdict as outlines, emojis, stars and a final rating.
 * During play, MarkVisibleStuff checks the items and spreads the marks of newly misplaced ones
 * over time. Pressing the complete button sets a flag, after which ShowCompleteButton only hides
 * the button and marks still waiting are dropped. Rate then fixes the percentage and returns the
 * seconds that its own marks take, in the form that FinishAfter accepts. WatchItems and
 * UnwatchItems add and remove the same two handlers, so they belong in pairs.
 */
#include "game/level/stages/AbstractRatedStage.h"

#include "engine/render/SpriteRenderer.h"
#include "engine/scene/Transform.h"
#include "engine/tween/TransformTweens.h"
#include "framework/extensions/Chance.h"
#include "game/core/data/GameSettings.h"
#include "game/core/effects/EmojiManager.h"
#include "game/core/feedbacks/FeedbacksLibrary.h"
#include "game/core/flow/GameManager.h"
#include "game/hud/GameHudManager.h"
#include "game/level/items/shelves/GridShelf.h"
#include "game/level/items/stuff/Stuff.h"
#include "game/level/stages/Level.h"
#include "game/level/stages/StageRules.h"
#include "game/level/stages/StageServices.h"
#include "game/level/stages/room/Furniture.h"
#include "game/level/stages/room/Room.h"
#include "game/level/stages/room/RoomProgressPanel.h"

namespace game {

using engine::Ease;
using engine::Vector3;
namespace Tweens = engine::Tweens;

// Setting up.

void AbstractRatedStage::AcceptAnyPlaceIfUnrated() const {
    if (GameSettings::Instance().EnableQualityStars) return;
    for (const auto& stuff : _stuffs) stuff->AlwaysValidMode = true;
}

void AbstractRatedStage::PrepareShelves() const {
    for (Furniture* furniture : GetLevel().Owner().AllBelow<Furniture>()) furniture->OccupyShelfs();
    for (GridShelf* shelf : GetLevel().Owner().AllBelow<GridShelf>()) shelf->ApplyHoles();
}

void AbstractRatedStage::WatchItems() {
    for (const auto& stuff : _stuffs) {
        stuff->DefaultView().SetYellowOutline(true);
        if (StuffView* view = stuff->VerticalView()) view->SetYellowOutline(true);
        stuff->Snapped.Add(this, &AbstractRatedStage::OnStuffSnapped);
        stuff->Lost.Add(this, &AbstractRatedStage::OnStuffLost);
    }
}

void AbstractRatedStage::UnwatchItems() {
    for (const auto& stuff : _stuffs) {
        stuff->Snapped.Remove(this, &AbstractRatedStage::OnStuffSnapped);
        stuff->Lost.Remove(this, &AbstractRatedStage::OnStuffLost);
    }
}

// Playing.

void AbstractRatedStage::ShowCompleteButton(bool show) {
    if (!show || _isCompleting) return StageServices::HideCompleteButtons();
    StageServices::Hud().ShowCompleteButton(this, [this] {
        // The exchange returns the old value, so only the first press gets through to
        // CompleteStage.
        if (!std::exchange(_isCompleting, true)) CompleteStage();
    });
}

void AbstractRatedStage::ShowProgress(float progress, bool firstTime) const {
    const GameSettings& settings = GameSettings::Instance();
    StageServices::Progress().SetProgress(progress);
    if (!settings.EnableQualityStars) return;
    // Below half of the progress the stars stay at 0 and the quality isn't calculated; at exactly
    // 0.5 it is.
    const int stars = progress < 0.5f ? 0 : CalculateStars(CalculateQuality().Percent, settings);
    StageServices::Progress().ShowStars(stars, firstTime);
}

bool AbstractRatedStage::MarkVisibleStuff(const Stuff* snapped, float interval) {
    bool allAreValid = true;
    float delay = 0;
    for (const auto& stuff : _stuffs) {
        if (!stuff->Owner().IsActiveInHierarchy()) {
            // The button of a room that isn't shown warns of the mistakes in it.
            if (Room::IsActiveInRoom(stuff->Owner()) && !stuff->IsOnValidPlace()) stuff->ShowAsInvalid();
            continue;
        }
        // An item in the player's hand has no verdict yet, and doesn't turn the result false
        // either.
        if (stuff->IsDragged()) continue;
        // One emoji is enough for a whole stack.
        const bool hasEmoji = (stuff == snapped || !stuff->PartOfOtherStuff()) && MayShowEmoji(*stuff);
        if (stuff->CalculateIsOnValidPlace()) {
            // The good emoji rewards a correction, so it needs an item that was marked as invalid.
            // That has to be asked before the mark is taken away.
            if (stuff->ShownAsInvalid() && hasEmoji) ShowEmojiForStuff(*stuff, true);
            stuff->ShowAsValid();
            continue;
        }
        allAreValid = false;
        // An item that is already marked isn't announced again, and one that may have no emoji
        // gets its outline at once.
        if (stuff->ShownAsInvalid() || !hasEmoji) {
            stuff->ShowAsInvalid();
            continue;
        }
        MarkAsInvalidLater(*stuff, delay);
        // Only announced items use up time: with an interval of 0.2, three of them are marked
        // after 0, 0.2 and 0.4 seconds.
        delay += interval;
    }
    return allAreValid;
}

void AbstractRatedStage::MarkAsInvalidLater(Stuff& stuff, float delay) {
    engine::DelayedCall(delay, this, [this, stuff = engine::Ref<Stuff>(&stuff)] {
        // The player may have been quicker than the delay.
        if (_isCompleting || stuff->IsOnValidPlace() || stuff->IsDragged() || stuff->ShownAsInvalid()) return;
        ShowEmojiForStuff(*stuff, false);
        stuff->ShowAsInvalid();
    });
}

void AbstractRatedStage::ShowEmojiForStuff(const Stuff& stuff, bool isGood, float delay) const {
    constexpr float towardsCamera = 10, shownFor = 1;
    if (!GameSettings::Instance().UseEmoji || !stuff.Owner().IsActiveInHierarchy()) return;
    EmojiManager& pool = GameManager::Instance()->EmojiManager();
    engine::SpriteRenderer& emoji = isGood ? pool.GetGoodEmoji() : pool.GetSadEmoji();

    const float scale = EmojiScale();
    // The height in world units: a sprite 128 high with 100 pixels per unit and a scale of 0.5
    // gives 0.64.
    const float height = emoji.Sprite->Size().y / emoji.Sprite->PixelsPerUnit() * scale;
    const engine::Bounds bounds = stuff.GetVisibleBounds();
    const Vector3& view = GetLevel().CameraDirection();
    engine::Transform& place = emoji.GetTransform();
    // Half its own height above the top of the bounds, the emoji rests on the item: with the top
    // at 2 and a height of 0.64, its centre is at 2.32.
    place.SetPositionAndRotation(bounds.Center + Vector3::Up * (bounds.Extents().y + height / 2) - view * towardsCamera,
                                 engine::Quaternion::LookRotation(view));
    // Keeps the emoji unseen until the delay is over.
    place.SetLocalScale(Vector3::Zero);
    // The pool outlives the level, and kills the tweens of an emoji when it hands it out again.
    engine::DelayedCall(delay, &emoji, [&pool, &emoji, &place, scale] {
        Tweens::Scale(place, scale, 2).From(scale / 2).SetEase(Ease::OutElastic);
        Tweens::Scale(place, 0, 0.1f).SetEase(Ease::InQuad).SetDelay(shownFor).OnComplete(&pool, [&pool, &emoji] {
            pool.FreeEmoji(emoji);
        });
    }).SetId(place);
}

void AbstractRatedStage::PlaySnapFeedbacks(const Stuff& stuff, bool isJudged) {
    StageServices::PlaySnapFeedback();
    // Afterwards, because a new vibration ends the one before.
    if (isJudged && !stuff.IsOnValidPlace()) FeedbacksLibrary::Instance().WrongPlace.Play();
}

// Ending.

float AbstractRatedStage::Rate(float interval) {
    constexpr float timeToLook = 0.5f;
    // Nothing is fixed here without quality stars: the percentage stays at -1, and there is
    // nothing to wait for.
    if (!GameSettings::Instance().EnableQualityStars) return 0;
    const Quality quality = CalculateQuality();
    _qualityPercent = quality.Percent;
    float delay = 0;
    for (const auto& stuff : quality.Invalid) {
        stuff->ShowAsInvalid();
        ShowEmojiForStuff(*stuff, false, delay);
        delay += interval;
    }
    // Two invalid items 0.3 seconds apart are marked at 0 and 0.3, which leaves the delay at 0.6;
    // with the time to look, the result is 1.1.
    return quality.Invalid.empty() ? 0 : delay + timeToLook;
}

void AbstractRatedStage::FinishAfter(float seconds) {
    engine::DelayedCall(seconds, this, [this] {
        // Finish does nothing if the stage no longer runs, but the marks come off either way.
        Finish();
        for (const auto& stuff : _stuffs) stuff->ShowAsValid();
    });
}

bool AbstractRatedStage::TryToSnapToRandomShelf(Stuff& stuff, std::vector<AbstractShelf*>& shelves) {
    framework::Shuffle(shelves);
    // The search ends at the first shelf that takes the item. False means that none did, as with
    // an empty list.
    return std::ranges::any_of(shelves, [&](AbstractShelf* shelf) {
        // An item can carry shelves itself, and must not be put on one of its own.
        const bool isOwn = shelf->GetTransform().IsBelow(stuff.GetTransform());
        return !isOwn && stuff.SnapToResult(shelf->FindHintSnapping(stuff, true, true));
    });
}

}  // namespace game

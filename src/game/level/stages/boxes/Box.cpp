/*
 * Carries a box from set-up to removal: InitBox gathers and hides the items, taps open the box
 * clip by clip, later taps hand out one item each, and the emptied box leaves. Progress lives in
 * _completedOpenSteps, measured against OpenAnimations, and in _stuff with _lastShownStuff: an
 * item leaves the list before it is shown, and holds up the next one until it snaps. Clips go
 * through one queue that Update drains, while moves and scaling are tweens. Both ways out, HideBox
 * and RemoveStuff, end in HideAndUnpack. InitBox shuts the box, so LoadFromSaveData has to come
 * after it.
 */
#include "game/level/stages/boxes/Box.h"

#include "engine/animation/AnimationClip.h"
#include "engine/animation/Animator.h"
#include "engine/core/ScopeExit.h"
#include "engine/data/Types.h"
#include "engine/maths/Random.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Layer.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Transform.h"
#include "engine/time/Time.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/TransformTweens.h"
#include "framework/extensions/SceneSearch.h"
#include "game/core/data/GameSettings.h"
#include "game/core/feedbacks/FeedbacksLibrary.h"
#include "game/hud/GameHudManager.h"
#include "game/level/items/shelves/GridShelf.h"
#include "game/level/items/stuff/Stuff.h"
#include "game/level/items/stuff/StuffWrapper.h"
#include "game/level/stages/StageRules.h"
#include "game/level/stages/StageServices.h"
#include "game/level/stages/boxes/BoxMotions.h"
#include "game/level/stages/data/LevelData.h"
#include "game/level/stages/room/Room.h"

#include <algorithm>

namespace game {

using engine::Ease;
using engine::Vector3;
namespace Tweens = engine::Tweens;

// Setting up.

void Box::Awake() {
    const GameSettings& settings = GameSettings::Instance();
    _animator = Owner().Below<engine::Animator>(true);
    Owner().SetLayer(FurnitureBox ? engine::Layer::FurnitureBox : engine::Layer::Box);
    // The resting scale, to which each bounce returns.
    _defaultScale = GetTransform().LocalScale();
    if (settings.EnableBoxesNewPositions && PremiumBox && _newPosition != Vector3::Zero &&
        std::ranges::count(settings.ExcludedBoxesNewPositionsLevels, Owner().Scene()->Name()) == 0)
        GetTransform().SetPosition(_newPosition);
}

void Box::InitBox() {
    _stuff.clear();
    if (contentContainer) {
        // Wrappers go first, because the search for items below finds only objects that exist by
        // then.
        for (StuffWrapper* wrapper : contentContainer->Owner().AllBelow<StuffWrapper>())
            wrapper->CreateOriginalObject();
        for (game::Stuff* stuff : contentContainer->Owner().AllBelow<game::Stuff>()) _stuff.emplace_back(stuff);
    } else {
        framework::LogError("The box has no content container", Owner());
    }
    // A copy that keeps its length while _stuff shrinks; the filling's height and the analytics
    // count are worked out from it.
    _initialStuff = _stuff;
    // An empty box switches off without raising Unpacked, and skips the rest of the set-up.
    if (_stuff.empty()) return Owner().SetActive(false);

    for (const auto& stuff : _stuff) {
        stuff->PremiumStuff = PremiumBox;
        stuff->Box = this;
        stuff->Owner().SetActive(false);
    }
    CloseBox();
    ScheduleNextIdleAnimation();
    InitLockBox();
}

void Box::InitLockBox() {
    if (!lockBox) return;
    // MoveTo keeps this offset. With the box at (2, 0, 1) and the lock box at (2, 1, 1) it is (0,
    // 1, 0), so moving the box to (5, 0, 1) puts the lock box at (5, 1, 1).
    _lockBoxOffset = lockBox->GetTransform().Position() - GetTransform().Position();
    lockBox->_thisIsALockBox = true;
}

void Box::StealStuff(Box& other) {
    if (!contentContainer || !other.contentContainer) return;
    // Items are saved by their paths, which must stay unique.
    other.contentContainer->SetName(other.Name() + " " + other.contentContainer->Name());
    // Below this box's container, the items are found by the search in InitBox.
    other.contentContainer->SetParent(contentContainer.Get());
    // Undoes ExcludeFromLevel on the other box, if that ran first.
    other.contentContainer->Owner().SetActive(true);
}

void Box::ExcludeFromLevel() {
    Owner().SetActive(false);
    // The container need not lie below the box, as BoxButton::InitWithContent shows, so it is
    // switched off separately.
    if (contentContainer) contentContainer->Owner().SetActive(false);
}

void Box::SaveInsidesMin() { _insideLocalMin = openInside->LocalPosition(); }
void Box::SaveInsidesMax() { _insideLocalMax = openInside->LocalPosition(); }
void Box::SaveNewPosition() { _newPosition = GetTransform().Position(); }

// Taps.

bool Box::CanBeClicked() const {
    if (_isLeaving || _fall.IsPlaying()) return false;
    // An open box refuses taps while an item waits to be placed; a shut one refuses them while its
    // lock box is active.
    return IsOpened ? LastShownStuffIsAttachedToShelf() : !IsLocked();
}

void Box::OnClick(engine::Vector2) {
    // BoxButton calls this without asking CanBeClicked, so these two conditions are checked here
    // as well.
    if (IsLocked() || _isLeaving) return;
    InvokeOnClick();
    BoxBounce();
    // Asked before the plain IsOpened test, or a premium box would open without the offer. With
    // three opening clips, an ordinary box plays one on each of taps one to three, and tap four
    // brings the first item. While a clip still runs, such a tap only bounces the box.
    if (NotOpenedPremiumBox()) {
        ShowPremiumBoxPopup();
        FeedbacksLibrary::Instance().BoxClick.Play();
    } else if (!IsOpened) {
        OpenBox();
    } else if (!AllOpenStepsComplete()) {
        ContinueOpening();
    } else if (!AnimationsIsPlaying()) {
        FeedbacksLibrary::Instance().BoxClick.Play();
        ShowNextStuff();
    }
}

void Box::ShowPremiumBoxPopup() {
    StageServices::Hud().ShowPremiumBoxPopup(*this, [box = engine::Ref<Box>(this)](bool isRewarded) {
        // The answer comes later, when the box may be gone or already open; a second reward must
        // not play another opening step.
        if (!isRewarded || !box || box->IsOpened) return;
        // Opening precedes the save request, so that the record can say that the box is open.
        box->OpenBox();
        box->RaiseShouldSaveEvent();
        box->PremiumBoxGifted(*box);
    });
}

void Box::BoxBounce() {
    // The new bounce starts from _defaultScale and not from the present scale, so quick taps do
    // not add up their stretch.
    _bounceTween.Kill();
    _bounceTween = BoxMotions::Bounce(GetTransform(), _defaultScale);
}

// Opening.

void Box::OpenBox() {
    // Set before the event, so that handlers of StartOpening already see an open box.
    IsOpened = true;
    StartOpening(*this);
    OpenNextStep();
    PlayOpenBoxFeedback();
}

void Box::OpenNextStep() {
    IsOpened = true;
    // A step counts as soon as its clip is requested, not when it ends. AllOpenStepsComplete can
    // therefore be true while the last clip runs, which is why OnClick also asks
    // AnimationsIsPlaying.
    if (!AllOpenStepsComplete()) PlayAnimationInOrder(OpenAnimations[_completedOpenSteps++].Get(), 0);
}

void Box::ContinueOpening() {
    OpenNextStep();
    FeedbacksLibrary::Instance().BoxOpen.Play();
    if (AllOpenStepsComplete()) InvokeOnOpened();
}

void Box::OpenWithoutAnimation() {
    IsOpened = true;
    // All steps count as done, so the next tap hands out an item. This holds without an animator
    // too, and no opening event is raised.
    _completedOpenSteps = static_cast<int>(OpenAnimations.size());
    // A clip left waiting would be played by Update over the final pose.
    _animationQueue.clear();
    if (!_animator) return;
    // Each clip writes its last pose at once, so that not even the first frame shows a shut box.
    for (const auto& clip : OpenAnimations) {
        if (!clip) continue;
        _animator->Play(clip->Name(), -1, 1);
        _animator->Step(0);
    }
}

void Box::CloseBox() {
    _completedOpenSteps = 0;
    IsOpened = false;
}

void Box::PlayOpenBoxFeedback() {
    // A ribbon is untied; tape is cut with a knife, which has to get there first.
    if (PremiumBox) return FeedbacksLibrary::Instance().BoxOpen.Play();
    constexpr float knifeDelay = 0.4f;
    engine::DelayedCall(knifeDelay, this, [] { FeedbacksLibrary::Instance().BoxKnife.Play(); });
}

// Clips.

bool Box::AnimationsIsPlaying() const {
    // Waiting clips count as playing. Without an animator nothing is ever queued, so the answer is
    // false and taps are not held up.
    return !_animationQueue.empty() || (_animator && !framework::AnimationIsFinished(*_animator));
}

void Box::PlayAnimationInOrder(engine::AnimationClip* clip, float normalizedTime) {
    if (!clip || !_animator) return;
    // A new clip also waits when the current one has ended but others are queued, which keeps the
    // order. A clip that the animator is already on is dropped instead of being repeated.
    if (!AnimationsIsPlaying())
        _animator->Play(clip->Name(), -1, normalizedTime);
    else if (_animator->Clip() != clip)
        _animationQueue.push_back({clip, normalizedTime});
}

void Box::Update() {
    // The animator is used unchecked, because PlayAnimationInOrder queues nothing without one.
    if (!_animationQueue.empty() && framework::AnimationIsFinished(*_animator)) {
        const AnimationClipProps next = _animationQueue.front();
        _animationQueue.pop_front();
        _animator->Play(next.clip->Name(), -1, next.normalizedTime);
    }
    PlayIdleAnimationIfNeeded();
}

void Box::PlayIdleAnimationIfNeeded() {
    // The countdown is part of the condition and comes last, so it stands still while the box is
    // open or has no idle clip.
    if (!IdleAnimation || IsOpened || (_timeBeforeNextIdleAnimation -= engine::Time::Delta()) > 0) return;
    PlayAnimationInOrder(IdleAnimation.Get(), 0);
    ScheduleNextIdleAnimation();
}

void Box::ScheduleNextIdleAnimation() {
    _timeBeforeNextIdleAnimation = engine::Random::Float(_idleAnimationDelayMin, _idleAnimationDelayMax);
}

// Items.

Stuff* Box::LastShownStuff() const { return _lastShownStuff.Get(); }

int Box::GetValidBoxStuffCountForAnalytics() const {
    // Counts over the initial list, so items already handed out are included; references that have
    // become empty are skipped.
    return static_cast<int>(std::ranges::count_if(
        _initialStuff, [](const auto& stuff) { return stuff && stuff->IsValidPlaceForAnalytics(); }));
}

void Box::ShowNextStuff() {
    // This test comes before the one for emptiness, or a tap could remove the box while its last
    // item still hovers.
    if (_lastShownStuff) return;
    if (_stuff.empty()) return HideBox();
    HandOut(GetNextStuffAndRemoveItFromList());
}

Stuff& Box::GetNextStuffAndRemoveItFromList() {
    // Needs a non-empty list, which ShowNextStuff has made sure of.
    const auto next = _stuff.begin() + (_showInOrder ? 0 : engine::Random::Int(0, CurrentStuffCount()));
    game::Stuff& stuff = **next;
    // The item leaves the list before ShowStuff runs, so the counts used there no longer include
    // it.
    _stuff.erase(next);
    return stuff;
}

void Box::HandOut(game::Stuff& stuff) {
    ShowStuff(stuff);
    _lastShownStuff = &stuff;
    stuff.JustShownFromBox();
    stuff.Snapped.Add(this, &Box::LastShownStuffOnSnapped);
}

void Box::LastShownStuffOnSnapped(game::Stuff& stuff, bool) {
    // Only the first placement matters to the box; later moves of the item must not reach it.
    stuff.Snapped.Remove(this, &Box::LastShownStuffOnSnapped);
    if (_lastShownStuff == &stuff) _lastShownStuff = nullptr;
    // An emptied premium box leaves without another tap. _lastShownStuff has to be cleared by now,
    // or ShowNextStuff would return at once.
    if (PremiumBox && IsEmpty()) ShowNextStuff();
}

void Box::ShowStuff(game::Stuff& stuff) {
    constexpr float hoverGap = 0.25f, sinkTime = 0.4f;
    const float time = GameSettings::Instance().ShowStuffTime;
    stuff.Owner().SetActive(true);
    // Raised before the pose is read, because BoxButton's handler changes the item's scale and
    // parent, and the scale taken below must include that.
    StuffStartShowing(*this, stuff);

    // Measured without the bounce, which stretches the box and an item below it.
    const Vector3 bounceScale = GetTransform().LocalScale();
    if (_bounceTween.IsPlaying()) GetTransform().SetLocalScale(_defaultScale);
    const engine::Bounds box = GetVisibleBounds();
    const Vector3 center = box.Center + stuff.GetCenterOffset();
    // Leaves hoverGap between box and item: with half-heights of 0.5 and 0.3 the rise is 1.05, so
    // the item's underside is 0.75 above the centre and 0.25 above the lid.
    const float rise = box.Extents().y + stuff.GetSnappingBounds().Extents().y + hoverGap;
    GetTransform().SetLocalScale(bounceScale);

    engine::Transform& place = stuff.GetTransform();
    const Vector3 scale = place.LocalScale();
    // The item starts at the bottom of the box with no size, and grows while it rises.
    place.SetPosition(center - Vector3::Up * box.Extents().y);
    place.SetLocalScale(Vector3::Zero);
    stuff.SetEntrance(
        engine::Sequence::New()
            .Append(Tweens::Scale(place, scale, time).SetEase(Ease::OutBack))
            .Join(Tweens::Position(place, center + GetTransform().Up() * rise, time).SetEase(Ease::OutBack))
            .LinkTo(&stuff)
            .OnComplete(this, [this, &stuff] { StuffShown(*this, stuff); }));

    // A box without a filling also skips the unpacking effect.
    if (!openInside) return;
    // With an interval of 5 and 12 items, the filling sinks at the 5th, the 10th and the 12th,
    // each time straight to the height for the items left.
    if (++_itemsWithoutInsideAnimation >= _animateInsideInterval || _stuff.empty()) {
        _itemsWithoutInsideAnimation = 0;
        Tweens::LocalPosition(*openInside, InsidePosition(), sinkTime);
    }
    // The delay equals the sinking time, so the filling shrinks only after it has come down.
    if (_stuff.empty()) Tweens::Scale(*openInside, 0, sinkTime).SetDelay(sinkTime);
    StageServices::PlayEffect(openInside->Position(), PremiumBox ? FXType::Premiumbox_Unpack : FXType::Box_Unpack);
}

Vector3 Box::InsidePosition() const {
    // With 10 items at first and 4 left, progress is that of 6 out of 10.
    const float unpacked = CalculateProgress(InitialStuffCount() - CurrentStuffCount(), InitialStuffCount());
    return Lerp(_insideLocalMax, _insideLocalMin, unpacked);
}

void Box::UpdateBoxInsideProgress() {
    if (!openInside) return;
    openInside->SetLocalPosition(InsidePosition());
    if (_stuff.empty()) openInside->SetLocalScale(Vector3::Zero);
}

void Box::RemoveStuff(game::Stuff& stuff) {
    // An item that is not in the list, such as one already handed out, changes nothing.
    if (std::erase(_stuff, &stuff) == 0) return;
    UpdateBoxInsideProgress();
    // Skips the sound, effect and delay of HideBox. While an item still hovers, the box stays.
    if (IsEmpty() && !_lastShownStuff) HideAndUnpack();
}

// Arrival and removal.

engine::Bounds Box::GetVisibleBounds() const {
    const auto* collider = Get<engine::Collider>();
    // Without a collider the bounds have no size and lie at the box's origin.
    return collider ? collider->Bounds() : engine::Bounds{GetTransform().Position(), {}};
}

void Box::ShowBoxWithAnimation(float delay, std::function<void()> onComplete) {
    constexpr float skyHeight = 30;
    const GameSettings& settings = GameSettings::Instance();
    engine::Transform& place = GetTransform();
    Owner().SetActive(true);
    // Ends an earlier drop first, so that the pose read below is the resting one; a box caught in
    // mid-fall would otherwise land in the air.
    FinishMoving();
    Tweens::Kill(place);
    const Vector3 position = place.Position(), scale = place.LocalScale();
    const float time = settings.ShowBoxFromSkyTime;
    // Done at once and not after the delay, so the box waits out of sight of its place.
    place.SetPosition(position + Vector3::Up * skyHeight);
    _fall = Tweens::Position(place, position, time).SetEase(settings.ShowBoxFromSkyEasing).SetDelay(delay);
    _squeeze = Tweens::Scale(place, scale * Vector3{1, settings.ShowBoxFromSkyScale, 1}, time)
                   .SetEase(settings.ShowBoxFromSkyEasing)
                   .SetDelay(delay);
    // Begins when the fall and the squeeze end: with a delay of 0.5 and a time of 1, at 1.5.
    _settle = Tweens::Scale(place, scale, settings.ShowBoxFromSkyScaleTime)
                  .SetEase(settings.ShowBoxFromSkyScaleEasing)
                  .SetDelay(delay + time);
    if (!FurnitureBox) _fall.OnComplete(this, [] { FeedbacksLibrary::Instance().BoxLand.Play(); });
    if (onComplete) _settle.OnComplete(this, std::move(onComplete));
}

void Box::FinishMoving() {
    // The order counts: _squeeze ends at the altered height, and _settle after it restores the
    // full scale.
    for (engine::Tween* tween : {&_fall, &_squeeze, &_settle, &_bounceTween}) tween->Finish();
}

void Box::HideBox() {
    // A second call would schedule another removal and raise Unpacked twice.
    if (std::exchange(_isLeaving, true)) return;
    const GameSettings& settings = GameSettings::Instance();
    if (CloseAnimation)
        PlayAnimationInOrder(CloseAnimation.Get(), 0);
    else
        Tweens::Scale(GetTransform(), 0, settings.BoxHideDelay);
    FeedbacksLibrary::Instance().BoxHide.Play();
    // Worked out now, because the box may have shrunk by the time the effect plays.
    const Vector3 center = GetTransform().Position() + Vector3::Up * GetVisibleBounds().Extents().y;
    engine::DelayedCall(settings.BoxHideFXDelay, this, [center] { StageServices::PlayEffect(center, FXType::Poof); });
    // This delay decides when the box goes, whether or not the closing clip has ended.
    engine::DelayedCall(settings.BoxHideDelay, this, &Box::HideAndUnpack);
}

void Box::HideAndUnpack() {
    _isLeaving = false;
    FreeShelfArea();
    Owner().SetActive(false);
    // Raised last, so that handlers find the box already inactive.
    Unpacked(*this);
}

// Occupied cells.

void Box::PlaceBoxToClosestValidSnap() {
    constexpr float radius = 5;
    // A lock box is moved by the box it lies on, through MoveTo.
    if (_thisIsALockBox || _fixedPlace) return;
    SnapSettings settings;
    settings.SearchRadius = 50;
    settings.VisibilityCheckOffset = 1;
    settings.ShouldBeVisiblePointsCount = 4;
    settings.RespectVisibility = !_ignoreVisibilityForPlacing;
    settings.ValidateSideSnapping = false;
    settings.SetDirectionToCamera(FindDirectionToCamera(Owner()));

    const engine::Bounds bounds = GetVisibleBounds();
    const Vector3 position = GetTransform().Position();
    {
        // The box must not hide the floor that it stands on from the search.
        SetCollidersEnabled(false);
        // Runs at the closing brace, before the box is moved, and also if the search is left
        // early.
        const engine::ScopeExit restore([this] { SetCollidersEnabled(true); });
        _snap = GridShelf::LookForClosestValidSnapInRadius(GetTransform(), position, bounds.Size, radius,
                                                           ShelfOrientation::Floor, settings);
    }
    // The snap position is meant for the centre of the bounds, so the origin keeps its distance
    // from it: origin (2, 0, 1), centre (2, 0.5, 1) and snap (4, 0.5, 3) give (4, 0, 3). Without a
    // result the box stays where it is.
    if (_snap) MoveTo(position - bounds.Center + _snap->snapPosition);
    RaiseShouldSaveEvent();
}

void Box::SetCollidersEnabled(bool enabled) {
    for (auto* collider : Owner().AllBelow<engine::Collider>()) collider->SetEnabled(enabled);
    // A box that names itself as its lock box would call itself without end.
    if (lockBox && lockBox != this) lockBox->SetCollidersEnabled(enabled);
}

void Box::MoveTo(const Vector3& position) {
    GetTransform().SetPosition(position);
    if (lockBox && lockBox != this) lockBox->MoveTo(position + _lockBoxOffset);
}

void Box::OccupyShelfArea() {
    // A place found earlier is taken as it is; otherwise an active box looks for a shelf close by,
    // and _snap keeps the result for FreeShelfArea.
    if (_snap)
        GridShelf::OccupyArea(*_snap);
    else if (Owner().IsActiveInHierarchy())
        _snap = GridShelf::TryToOccupyAreaInCloseShelf(GetTransform(), GetVisibleBounds(), 0.5f);
}

void Box::FreeShelfArea() { GridShelf::TryToFreeArea(_snap); }

// Saving and loading.

void Box::SaveToSaveData(LevelData& record) {
    // An ordinary box is recorded as shut even when open. A premium box counts as open from its
    // first step, and loads with all steps done.
    record.Boxes[ID()] = {.worldPos = GetTransform().Position(), .opened = PremiumBox && IsOpened};
}

void Box::LoadFromSaveData(LevelData& record, const LevelObjects&) {
    const auto entry = record.Boxes.find(ID());
    if (entry == record.Boxes.end()) return;
    // A damaged position must not put the box out of the player's reach.
    const Room* room = Owner().InParents<Room>();
    // Outside the room's bounds the saved position is ignored, but the opened state below still
    // applies.
    if (!room || room->Bounds().Contains(entry->second.worldPos)) MoveTo(entry->second.worldPos);
    if (entry->second.opened) OpenWithoutAnimation();
}

REGISTER_TYPE(Box)

}  // namespace game

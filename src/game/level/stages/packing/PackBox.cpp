/*
 * Packs the items assigned to a box, closes its covers once none is left, and sends the box out of
 * the room. InitBox claims the items; a dropped item arrives in OccupyCells, which packs the box's
 * own and keeps a foreign one waiting on top. The list of target items shrinks with each packed
 * one and drives both the height of the inside and the closing. Closed covers bring up a pin, and
 * the pin or a tap starts the taping, after which Packed is raised. Loading takes the same route
 * without animation.
 */
#include "game/level/stages/packing/PackBox.h"

#include "engine/animation/Animator.h"
#include "engine/core/Log.h"
#include "engine/data/Types.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Layer.h"
#include "engine/scene/Transform.h"
#include "engine/tween/TransformTweens.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/core/data/GameSettings.h"
#include "game/core/feedbacks/FeedbacksLibrary.h"
#include "game/hud/GameHudManager.h"
#include "game/hud/pins/Pin.h"
#include "game/level/items/shelves/GridShelf.h"
#include "game/level/items/stuff/Stuff.h"
#include "game/level/stages/StageRules.h"
#include "game/level/stages/StageServices.h"
#include "game/level/stages/boxes/BoxMotions.h"
#include "game/level/stages/room/Room.h"
#include "ui/localization/LocalizedTextModule.h"

#include <algorithm>

namespace game {

using engine::Ease;
using engine::Vector3;
namespace Tweens = engine::Tweens;

static constexpr float coverInterval = 0.25f;  // seconds between two covers closing

// Setting up.

void PackBox::Awake() {
    // An animator set beforehand wins over the search. It stays off until PlayFinalAnimation;
    // until then tweens move the covers and the box.
    if (!_animatorInternal) _animatorInternal = Owner().Below<engine::Animator>(true);
    if (_animatorInternal)
        _animatorInternal->SetEnabled(false);
    else
        engine::Log::Error("Animator is null " + Owner().Path(), this);
    // Read before any bounce, because BoxBounce uses it as the scale at rest.
    _defaultScale = GetTransform().LocalScale();
    _insideMinY *= _defaultScale.y;
    SaveCurrentRoom();
    SaveCamera();
    Owner().SetLayer(engine::Layer::Box);
}

void PackBox::InitBox() {
    InitLabel();
    FindAllStuff();
    // A box that could claim no item is switched off instead of standing open with nothing to
    // take.
    if (_targetStuff.empty()) return Owner().SetActive(false);
    if (covers.empty()) engine::Log::Error("A pack box without covers takes no item: " + Owner().Path(), this);
    OpenWithoutAnimation(true);
}

void PackBox::InitLabel() {
    const PackBoxLabels::Label* label = PackBoxLabels::Instance().GetLabel(_labelID);
    if (!label) return;
    // Images that have no sprite yet are left without one.
    for (const auto& icon : _labelIcons)
        if (icon && icon->Sprite()) icon->SetSprite(label->icon.Get());
    for (const auto& text : _labelTexts) {
        if (!text) continue;
        text->SetColor(label->textColor);
        text->SetValue(label->DefaultText);
        if (auto* words = text->Get<ui::LocalizedTextModule>()) {
            words->SetInactiveServiceText(label->DefaultText);
            words->SetKey(label->LocalisationKey);
        }
    }
}

void PackBox::FindAllStuff() {
    if (!contentContainer) return;
    for (Stuff* stuff : contentContainer->Owner().AllBelow<Stuff>()) {
        // Items already claimed are passed over, so none is listed or subscribed to twice.
        if (Owns(*stuff)) continue;
        _targetStuff.emplace_back(stuff);
        stuff->InvalidStateCanBeShown = _outlineTargetStuff;
        stuff->PackBox = this;
        stuff->Snapped.Add(this, &PackBox::TargetStuffOnSnapped);
    }
    // Kept as the fixed total for BoxProgress, while the list itself shrinks.
    _initialTargetStuffCount = static_cast<int>(_targetStuff.size());
}

void PackBox::SetBoxAndContentActive(bool active) {
    Owner().SetActive(active);
    // The content can lie beside the box rather than below it, as CreateContentNode places it, so
    // switching the box alone would not reach it.
    if (contentContainer) contentContainer->Owner().SetActive(active);
}

engine::Bounds PackBox::Bounds() const {
    const auto* collider = Get<engine::Collider>();
    // Without a working collider the bounds are a single point at the box's position, with no
    // extent.
    return collider && collider->IsWorking() ? collider->Bounds() : engine::Bounds{GetTransform().Position(), {}};
}

void PackBox::OccupyShelfArea() {
    // An area already held is kept, so repeated calls don't take a second one.
    if (!_snap) _snap = GridShelf::TryToOccupyAreaInCloseShelf(GetTransform(), Bounds(), 0.5f);
}

void PackBox::FreeShelfArea() { GridShelf::TryToFreeArea(_snap); }

void PackBox::CreateContentNode() {
    contentContainer = &engine::SceneObject::New(Name() + "_Content").GetTransform();
    contentContainer->SetParent(GetTransform().Parent(), false);
}

void PackBox::SaveCoverOpenRotations() {
    // The covers must stand open when this is called. Angles are stored by cover index, so a
    // change in the order of covers needs a new call.
    coversOpenRotation.clear();
    for (const auto& cover : covers) coversOpenRotation.push_back(cover->LocalEulerAngles());
}

// Taking items.

bool PackBox::Owns(const Stuff& stuff) const { return stuff.PackBox == this; }

float PackBox::BoxProgress() const {
    // With 4 items at the start and 1 left, this passes 3 of 4.
    return CalculateProgress(_initialTargetStuffCount - static_cast<int>(_targetStuff.size()),
                             _initialTargetStuffCount);
}

bool PackBox::IsAllTargetStuffPacked() const {
    // An item that is gone or not active in the room counts as packed even while it is still
    // listed. An empty list counts as packed too.
    return std::ranges::none_of(_targetStuff,
                                [](const auto& stuff) { return stuff && Room::IsActiveInRoom(stuff->Owner()); });
}

bool PackBox::CanReceiveStuff(Stuff&) {
    // One foreign item on top blocks the box until it is moved away or hidden. Closed covers block
    // it as well.
    return !(_invalidStuff && _invalidStuff->Owner().IsActiveInHierarchy()) && !AllCoversAreClosed();
}

std::optional<SnapResult> PackBox::FindHintSnapping(Stuff& stuff, bool, bool) {
    SnapSettings settings;
    // Hints are given only for the box's own items, whereas LookForSnap accepts any item, so that
    // a wrong one can be dropped and refused.
    return Owns(stuff) ? LookForSnap({}, stuff, settings) : std::nullopt;
}

std::optional<SnapResult> PackBox::LookForSnap(const Vector3&, Stuff& stuff, SnapSettings&) {
    constexpr float hoverGap = 0.1f;
    const engine::Bounds box = Bounds();
    SnapResult snap;
    snap.shelf = this;
    // A snapped item keeps its rotation; another takes its first possible one, so it must have at
    // least one.
    snap.rotation = stuff.IsSnapped() ? stuff.CurrentSnap()->rotation : stuff.PossibleRotations().front();
    snap.snapRotation = snap.rotation->angles;
    snap.positionForHint = box.Center + Vector3::Up * box.Extents().y;
    // Leaves a small gap above the box: with the top at 1 and an item of half height 0.3, the
    // result is 1.4.
    snap.snapPosition = snap.positionForHint + Vector3::Up * (stuff.GetSnappingBounds().Extents().y + hoverGap);
    // Every item gets the same area, since the box doesn't sort its items into cells.
    snap.cellsArea = {{0, 0}, {1, 1}};
    return snap;
}

void PackBox::OccupyCells(const SnapResult&, Stuff& stuff) { Owns(stuff) ? Pack(stuff) : Refuse(stuff); }

void PackBox::Pack(Stuff& stuff) {
    const bool isLoading = Stuff::LoadingFromSaveIsInProgress();
    // Goes through the items carried along as well. One that belongs to another box is reported
    // there, or that box would keep waiting for it.
    for (Stuff* carried : stuff.Owner().AllBelow<Stuff>()) {
        carried->DisableDrag = true;
        if (Owns(*carried))
            std::erase(_targetStuff, carried);
        else if (carried->PackBox)
            carried->PackBox->StuffWasPackedToOtherBox(*carried, !isLoading);
    }
    // The list is up to date by now, which both ways of hiding need for the inside height and for
    // the check whether the box is full.
    isLoading ? HideStuffInsideBoxNoAnimation(stuff) : HideStuffInsideBoxWithAnimation(stuff);
}

void PackBox::Refuse(Stuff& stuff) {
    // A repeated drop of the same item must not add the badge and the handler again.
    if (_invalidStuff == &stuff) return;
    _invalidStuff = &stuff;
    stuff.InvalidStateCanBeShown = true;
    if (!Stuff::LoadingFromSaveIsInProgress()) StageServices::Hud().ShowInvalidStuffBadge(stuff);
    stuff.Snapped.Add(this, &PackBox::InvalidStuffOnSnapped);
}

void PackBox::InvalidStuffOnSnapped(Stuff& stuff, bool) {
    // Still lying on this box, so it goes on blocking.
    if (stuff.IsSnapped() && stuff.CurrentSnap()->shelf == this) return;
    stuff.Snapped.Remove(this, &PackBox::InvalidStuffOnSnapped);
    // Another item may have taken its place meanwhile, as a hidden one doesn't block; that newer
    // entry is kept.
    if (_invalidStuff == &stuff) _invalidStuff = nullptr;
}

void PackBox::TargetStuffOnSnapped(Stuff& stuff, bool) {
    // It went into a waste basket, or was loaded on top of an item that is packed already.
    if (!Room::IsActiveInRoom(stuff.Owner())) StuffWasPackedToOtherBox(stuff, !Stuff::LoadingFromSaveIsInProgress());
}

void PackBox::StuffWasPackedToOtherBox(Stuff& stuff, bool showAnimation) {
    // Only an item that was still awaited can close the box, so a second report of the same item
    // has no effect.
    if (std::erase(_targetStuff, &stuff) > 0) CloseIfFull(showAnimation);
}

// A progress of 0.5 between heights 0.2 and 0.6 gives 0.4.
float PackBox::InsideHeight() const { return engine::Lerp(_insideMinY, _insideMaxY, BoxProgress()); }

void PackBox::HideStuffInsideBoxWithAnimation(Stuff& stuff) {
    constexpr float riseTime = 0.4f;
    const float time = GameSettings::Instance().ShowStuffTime;
    // Measured before BoxBounce starts to change the box's scale.
    const engine::Bounds box = Bounds();
    // The bounce of the drop would fight the tweens below.
    stuff.UseBounce = stuff.EmulateBottomPivot = false;
    BoxBounce();
    engine::DelayedCall(time * 0.1f, this, [] { FeedbacksLibrary::Instance().BoxPackStuff.Play(); });

    const Vector3 bottom = box.Center - Vector3::Up * box.Extents().y + stuff.GetCenterOffset();
    Tweens::Scale(stuff.GetTransform(), 0, time).SetEase(Ease::InBack);
    // Pack has already taken the item off the list, so the check for a full box waits here until
    // the item has sunk in. Otherwise the covers would close over a visible item.
    Tweens::Position(stuff.GetTransform(), bottom, time).SetEase(Ease::InBack).OnComplete(this, [this, &stuff] {
        stuff.Owner().SetActive(false);
        CloseIfFull(true);
    });
    if (!openInside) return;
    // The inside makes a quarter turn with each animated item; the path without animation only
    // sets its height.
    openInside->RotateInWorld(GetTransform().Up(), 90);
    Tweens::LocalPosition(*openInside, engine::Coordinate::Y, InsideHeight(), riseTime);
}

void PackBox::HideStuffInsideBoxNoAnimation(Stuff& stuff) {
    stuff.Owner().SetActive(false);
    if (openInside) {
        const Vector3 position = openInside->LocalPosition();
        openInside->SetLocalPosition({position.x, InsideHeight(), position.z});
    }
    CloseIfFull(false);
}

// Covers.

Vector3 PackBox::CoverOpenRotation(int index) const {
    // A cover without a stored rotation opens at zero angles.
    return index < std::ssize(coversOpenRotation) ? coversOpenRotation[index] : Vector3::Zero;
}

void PackBox::OpenWithoutAnimation(bool openCovers) {
    if (openInside) openInside->Owner().SetActive(true);
    if (openCovers) OpenAllCovers();
}

void PackBox::OpenAllCovers() {
    // The count and the rotations must change together, because the count decides whether the box
    // takes items.
    _closedCovers = 0;
    for (int i = 0; i < std::ssize(covers); ++i) covers[i]->SetLocalEulerAngles(CoverOpenRotation(i));
}

void PackBox::CloseIfFull(bool showAnimation) {
    // Closed covers end it here, so a late report can't play the closing again.
    if (!IsAllTargetStuffPacked() || AllCoversAreClosed()) return;
    showAnimation ? CloseAllCoversWithAnimation() : CloseAllCovers();
}

void PackBox::CloseAllCovers() {
    _closedCovers = static_cast<int>(covers.size());
    for (const auto& cover : covers) cover->SetLocalRotation({});
    ShowSkotchPin(0);
}

engine::Tween PackBox::CloseCover(int index) {
    // A cover swings by more than half a turn, so the shortest way would lead through the box.
    engine::Transform& cover = *covers[index];
    // The angles themselves are interpolated: a cover open at 200 degrees passes 100 on its way to
    // 0, instead of turning 160 degrees the other way.
    const Vector3 open = CoverOpenRotation(index);
    cover.SetLocalEulerAngles(open);
    return Tweens::To(
        &cover, [open] { return open; }, [&cover](const Vector3& angles) { cover.SetLocalEulerAngles(angles); },
        Vector3::Zero, GameSettings::Instance().BoxCoverOpenTime);
}

void PackBox::CloseAllCoversWithAnimation() {
    // All covers count as closed before the first one moves, so no item can be dropped in during
    // the animation.
    _closedCovers = static_cast<int>(covers.size());
    // Four covers start at 0, 0.25, 0.5 and 0.75 s, and the pin follows at 1 s.
    for (int i = 0; i < _closedCovers; ++i)
        CloseCover(i).SetDelay(static_cast<float>(i) * coverInterval).OnStart(this, [] {
            FeedbacksLibrary::Instance().BoxClose.Play();
        });
    ShowSkotchPin(static_cast<float>(_closedCovers) * coverInterval);
}

void PackBox::CloseNextCover() {
    // Closes the cover at the current count, then counts it. Unlike the other ways of closing, it
    // brings up no pin, even after the last cover.
    if (!AllCoversAreClosed()) CloseCover(_closedCovers++);
}

// Leaving.

void PackBox::ShowSkotchPin(float delay) {
    // A pin that is already there stays, with its place and its callback.
    if (_skotchPin.Get()) return;
    const engine::Bounds box = Bounds();
    Pin& pin = _skotchPin.Take(this, [this] { PlayFinalAnimation(); });
    pin.LinkToTransform(GetTransform(), box.Center + GetTransform().Up() * (box.Extents().y + 1));
    pin.ShowPin(Pin::PinType::Skotch, delay);
    // A box that isn't working keeps its pin hidden until SetPinVisible shows it.
    SetPinVisible(IsWorking());
}

void PackBox::SetPinVisible(bool visible) {
    if (Pin* pin = _skotchPin.Get()) pin->Owner().SetActive(visible);
}

void PackBox::BoxBounce() {
    // A running bounce is stopped first, and the new one gets the scale at rest, so quick taps
    // don't add up to a wrong size.
    Tweens::Kill(GetTransform());
    BoxMotions::Bounce(GetTransform(), _defaultScale);
}

void PackBox::OnClick(engine::Vector2) {
    if (!CanBeClicked()) return;
    BoxBounce();
    // A tap on an open box only closes it; another tap or the pin then sends it away.
    if (!AllCoversAreClosed()) return CloseAllCoversWithAnimation();
    FeedbacksLibrary::Instance().BoxClick.Play();
    PlayFinalAnimation();
}

void PackBox::PlayFinalAnimation() {
    constexpr float tapeSoundDelay = 0.3f, tapeTime = 1.7f;
    SetEnabled(false);
    // The pin and a tap both lead here, and only the first of them starts the departure.
    if (std::exchange(_isLeaving, true)) return;
    if (_animatorInternal) {
        _animatorInternal->SetEnabled(true);
        _animatorInternal->Play("Packing");
    }
    engine::DelayedCall(tapeSoundDelay, this, [] { FeedbacksLibrary::Instance().BoxSkotch.Play(); });
    // The time is fixed and not read from the clip, so a longer Packing clip would still be
    // running when the box slides out.
    engine::DelayedCall(tapeTime, this, &PackBox::RemoveFromLevelAndPack);
}

void PackBox::RemoveFromLevelAndPack() {
    BoxMotions::SlideOutOfRoom(GetTransform()).OnComplete(this, [this] {
        IsPackedAndRemoved = true;
        Owner().SetActive(false);
        FreeShelfArea();
        FreeSkotchPin();
        // Raised last, so listeners find the box marked as packed, inactive, and its shelf area
        // and pin given back.
        Packed(*this);
    });
}

REGISTER_TYPE(PackBox)

}  // namespace game

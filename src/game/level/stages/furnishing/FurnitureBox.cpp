/*
 * Turns taps on a crate into steps: planks first, then the lid, then the furniture with the
 * variant panel. The current index of the variants is the central state: it picks the one active
 * piece, goes into the save, and tells whether the box still has something to give. While the
 * first panel is open, two tweens lift the piece and flatten the crate; both are finished before
 * listeners hear of the choice. Later changes come through the pin, which opens the same panel but
 * raises its own events.
 */
#include "game/level/stages/furnishing/FurnitureBox.h"

#include "engine/animation/AnimationClip.h"
#include "engine/animation/Animator.h"
#include "engine/data/Types.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Transform.h"
#include "engine/tween/TransformTweens.h"
#include "game/core/data/GameSettings.h"
#include "game/core/feedbacks/FeedbacksLibrary.h"
#include "game/hud/GameHudManager.h"
#include "game/hud/pins/Pin.h"
#include "game/level/stages/Level.h"
#include "game/level/stages/StageServices.h"
#include "game/level/stages/data/LevelData.h"
#include "game/level/stages/room/Furniture.h"

#include <algorithm>

namespace game {

using engine::Ease;
using engine::Vector3;
namespace Tweens = engine::Tweens;

// Has to run before LoadFromSaveData, because Choose looks the saved index up among the variants
// gathered here.
void FurnitureBox::InitBox() {
    CloseBox();
    if (!contentContainer) return;
    for (Furniture* furniture : contentContainer->Owner().InChildren<Furniture>(true)) {
        CustomizeVariant& variant = furniture->Owner().GetOrAdd<CustomizeVariant>();
        variant.Type = CustomizeType::ReplaceObject;
        _variants.All.emplace_back(&variant);
    }
    // The key joins the level's name and the container's, so two containers need different names
    // to get different keys in one level.
    _variants.Init(LevelName() + "/box/" + contentContainer->Name());
    for (const auto& variant : _variants.All) variant->NotApply();
}

// The crate.

void FurnitureBox::ShowBoxWithAnimation(float delay, std::function<void()> onComplete) {
    engine::DelayedCall(GameSettings::Instance().ShowBoxFromSkyTime * 0.8f, this,
                        [] { FeedbacksLibrary::Instance().ShowFurnitureBox.Play(); });
    Box::ShowBoxWithAnimation(delay, std::move(onComplete));
}

// Changes neither IsOpened nor the choice, so afterwards UnpackedAndHidden holds only for a box
// that was opened before.
void FurnitureBox::PutAway() {
    FinishMoving();
    FreeShelfArea();
    Owner().SetActive(false);
}

Vector3 FurnitureBox::GetCameraFocusPosition() const {
    const engine::Bounds bounds = _boxRenderer ? _boxRenderer->Bounds() : GetVisibleBounds();
    // The top is taken along the crate's own up axis: an upright crate with its centre at height 1
    // and a half height of 0.5 gives 1.5.
    return bounds.Center + GetTransform().Up() * bounds.Extents().y;
}

void FurnitureBox::OnClick(engine::Vector2) {
    if (_chooseFurnitureMode) return;
    InvokeOnClick();
    BoxBounce();
    // Set by the first tap, even with planks left, so the stage's search for the next unopened box
    // passes this one from now on.
    IsOpened = true;
    if (!AllPlanksDone()) {
        ShowNextPlanksAnimation();
    } else if (!AllOpenStepsComplete()) {
        // A tap during the last opening animation only bounces the crate; the furniture waits for
        // a tap after it.
        ContinueOpening();
    } else if (!AnimationsIsPlaying()) {
        FeedbacksLibrary::Instance().BoxClick.Play();
        ShowNextStuff();
    }
}

// True without any plank steps, so the first tap goes straight to the lid. It asks for started
// steps, not finished ones, so a quick second tap can start the next step while planks still move.
bool FurnitureBox::AllPlanksDone() const { return std::ranges::all_of(_planksSteps, &PlankStep::started); }

void FurnitureBox::ShowNextPlanksAnimation() {
    const GameSettings& settings = GameSettings::Instance();
    // The search can't come back empty, because OnClick calls this only while some step has not
    // started.
    PlankStep& step = *std::ranges::find(_planksSteps, false, &PlankStep::started);
    step.started = true;
    float delay = 0;
    // Planks leave one after another: with 0.1 s per plank they start moving at 0, 0.1 and 0.2 s.
    // An entry without a plank takes no slot.
    for (const auto& [plank, direction] : step.planksAnimations) {
        if (!plank) continue;
        const float time = settings.BoxPlankMoveDuration;
        for (engine::Tween tween :
             {Tweens::LocalPosition(*plank, plank->LocalPosition() + direction * settings.BoxPlankMovement, time),
              Tweens::Scale(*plank, plank->LocalScale() * settings.BoxPlankScale, time)})
            tween.SetEase(settings.BoxPlankMoveEasing).SetDelay(delay);
        engine::DelayedCall(settings.BoxPlankHideDelay, plank.Get(), [plank] { plank->Owner().SetActive(false); });
        FeedbacksLibrary::Instance().RemoveBoxPlank.Play();
        delay += settings.BoxPlankDelayPerPlank;
    }
}

void FurnitureBox::PlayAnimationInOrder(engine::AnimationClip* clip, float normalizedTime) {
    if (!clip || !_animator) return;
    // The clip's place in the list is its layer, so the third clip plays on layer 2. A clip that
    // isn't listed passes -1.
    const auto step = std::ranges::find_if(OpenAnimations, [clip](const auto& one) { return one.Get() == clip; });
    const int layer = step == OpenAnimations.end() ? -1 : static_cast<int>(step - OpenAnimations.begin());
    _animator->SetEnabled(true);
    _animator->Play(clip->Name(), layer, normalizedTime);
}

// The furniture.

Furniture& FurnitureBox::ChosenFurniture() const { return *_variants.Current()->Get<Furniture>(); }

// Takes an index into all variants, not a cell. One that has no variant changes nothing, so an
// earlier choice stays.
void FurnitureBox::Choose(int variantIndex) {
    CustomizeVariant* chosen = _variants.At(variantIndex);
    if (!chosen) return;
    _variants.CurrentIndex = variantIndex;
    for (const auto& variant : _variants.All) variant->Owner().SetActive(variant == chosen);
}

// Once UseThisVariantAsV3 has swapped cells, a cell's index is no longer the variant's, so it is
// translated first.
void FurnitureBox::ApplyVariant(int iconIndex, bool) { Choose(_variants.GetRealVariantIndex(iconIndex)); }

void FurnitureBox::FillVariantsUI(const Cells& cells) {
    for (const auto& variant : _variants.All)
        if (variant->Icon) variant->Icon->SetRotation(variant->GetTransform().Rotation());
    _variants.TurnIcons(UIIconOrientation::Furniture);
    _variants.ShowIcons(cells);
}

void FurnitureBox::ShowNextStuff() {
    _chooseFurnitureMode = true;
    // The first cell is chosen before anything is shown, because ChosenFurniture dereferences the
    // current variant. From here on the box counts as empty.
    ApplyVariant(0, false);
    ShowVariant(ChosenFurniture());
    // Dragging stays off until OnFirstPanelClosed turns it on again.
    if (Level* level = Level::Current()) level->DisableStuffDrag();
    StageServices::Hud().ShowCustomizePanel(*this, [this] { OnFirstPanelClosed(); });
}

void FurnitureBox::ShowVariant(Furniture& furniture) {
    constexpr float hoverGap = 0.25f;
    const float time = GameSettings::Instance().ShowStuffTime;
    FinishMoving();
    const engine::Bounds box = GetVisibleBounds();
    StageServices::PlayEffect(box.Center + Vector3::Up * box.Extents().y, FXType::Furniture_Box_Unpack);
    FurnitureStartShowing(*this, furniture);

    engine::Transform& place = furniture.GetTransform();
    // Bounds, position and scale are read before the piece is moved and shrunk to nothing; the
    // tweens bring it back to these values.
    const engine::Bounds bounds = furniture.CalculateCurrentBounds();
    const Vector3 home = place.Position(), scale = place.LocalScale();
    // Corrects for the pivot, so that the piece's centre and not its pivot meets the crate's
    // centre. With the pivot at height 0 and the centre at 0.5, the correction is -0.5.
    const Vector3 center = box.Center + (home - bounds.Center);
    // With half heights of 0.5 and 0.4, the piece's centre hovers 1.15 above the crate's, which
    // leaves the gap of 0.25 between them.
    const Vector3 hover = center + GetTransform().Up() * (box.Extents().y + bounds.Extents().y + hoverGap);
    place.SetPosition(center - Vector3::Up * box.Extents().y);
    place.SetLocalScale(Vector3::Zero);
    // Growing and rising run together, then the piece drops home in half the time: 1 s up and 0.5
    // s down. The crate is flat after the first 0.5 s.
    _rise = engine::Sequence::New()
                .Append(Tweens::Scale(place, scale, time).SetEase(Ease::OutBack))
                .Join(Tweens::Position(place, hover, time).SetEase(Ease::OutQuad))
                .Append(Tweens::Position(place, home, time / 2).SetEase(Ease::InQuad))
                .LinkTo(this)
                .OnComplete(this, [this, &furniture] { FurnitureShown(*this, furniture); });
    _squash = Tweens::Scale(GetTransform(), engine::Coordinate::Y, 0, time / 2)
                  .SetEase(Ease::InBack)
                  .OnComplete(this, [this] { HideAndUnpack(); });
}

void FurnitureBox::OnFirstPanelClosed() {
    // The player may have been quicker than the animation; listeners count on the crate being gone.
    _squash.Finish();
    _rise.Finish();
    if (Level* level = Level::Current()) level->EnableStuffDrag();
    RaiseShouldSaveEvent();
    // May be another piece than the one that rose, since the player could change cells while the
    // panel was open.
    FurnitureChoosen(*this, ChosenFurniture());
}

// The pin.

void FurnitureBox::ShowBoxPin(float delay) {
    if (!StuffWasChoosen()) return;
    Pin& pin = _pin.Take(this, [this] { OnPinClicked(); });
    PlacePintOnTopOfCurrentVariant(pin);
    pin.ShowPin(Pin::PinType::Done, delay);
}

void FurnitureBox::HideBoxPin() {
    if (Pin* pin = _pin.Get()) pin->HidePinWithAnimation();
}

void FurnitureBox::PlacePintOnTopOfCurrentVariant(Pin& pin) const {
    const engine::Bounds bounds = ChosenFurniture().CalculateCurrentBounds();
    // Linked to the furniture, as the crate is hidden by now. The pin sits one unit above the top:
    // centre 0.5 and half height 0.5 give 2, plus the offset.
    pin.LinkToTransform(ChosenFurniture().GetTransform(),
                        bounds.Center + Vector3::Up * (bounds.Extents().y + 1) + _pinOffset);
}

void FurnitureBox::OnPinClicked() {
    HideBoxPin();
    // Closing this panel saves again but does not raise FurnitureChoosen, so the stage won't move
    // on to another box.
    StageServices::Hud().ShowCustomizePanel(*this, [this] {
        RaiseShouldSaveEvent();
        Pin_CustomizePanelClosed(*this);
    });
    Pin_CustomizePanelOpened(*this);
}

// Saving and loading.

void FurnitureBox::SaveToSaveData(LevelData& record) {
    Box::SaveToSaveData(record);
    record.Customizables[ID()] = {_variants.CurrentIndex};
}

void FurnitureBox::LoadFromSaveData(LevelData& record, const LevelObjects& objects) {
    Box::LoadFromSaveData(record, objects);
    const auto entry = record.Customizables.find(ID());
    if (entry != record.Customizables.end()) Choose(entry->second.variantIndex);
    // Depends on the choice, not on earlier taps: a crate that lost its planks but gave no
    // furniture comes back as unopened.
    IsOpened = StuffWasChoosen();
}

REGISTER_TYPE(FurnitureBox)

}  // namespace game

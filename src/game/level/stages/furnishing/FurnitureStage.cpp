/*
 * Leads the player through the furniture boxes in list order and ends once the complete button is
 * pressed. A box reports its first choice, which brings the next crate, either directly or through
 * the next button; when none is left, pins and the complete button appear. Changing a piece
 * through a pin hides both until the panel closes. The first box is special: the cell chosen there
 * can reorder the cells of the later ones.
 */
#include "game/level/stages/furnishing/FurnitureStage.h"

#include "engine/data/Types.h"
#include "engine/scene/Transform.h"
#include "framework/extensions/SceneSearch.h"
#include "game/core/analytics/AnalyticsHelper.h"
#include "game/core/data/GameSettings.h"
#include "game/hud/GameHudManager.h"
#include "game/level/items/input/RoomCamera.h"
#include "game/level/stages/Level.h"
#include "game/level/stages/StageRules.h"
#include "game/level/stages/StageServices.h"
#include "game/level/stages/customization/CustomizePanel.h"
#include "game/level/stages/data/LevelData.h"
#include "game/level/stages/furnishing/FurnitureBox.h"
#include "game/level/stages/room/Furniture.h"
#include "game/level/stages/room/Room.h"
#include "game/level/stages/room/RoomProgressPanel.h"

#include <algorithm>

namespace game {

// Setting up.

void FurnitureStage::OnInitStageBeforeLoadFromSave() {
    for (const auto& box : FindStageContent<FurnitureBox>()) {
        // InitBox gathers the variants, so the counts below mean nothing before it.
        box->InitBox();
        if (box->Variants().size() != 3) framework::LogError("A furniture box needs three pieces", box->Owner());
        // A box without variants stays out of the list, so it is never dropped and doesn't count
        // in the progress. One with another wrong number is logged but still used.
        if (box->Variants().empty())
            box->PutAway();
        else
            _boxes.push_back(box);
    }
}

void FurnitureStage::OnWasLoadedFromSave(LevelData& record, bool isCurrentStage) {
    // The record counts from 1, so that 0 can mean no choice yet: a stored 2 stands for cell 1.
    // The swap is made again here on loading.
    if (record.FirstChoosenFurnitureVariantNumber >= 1 && IsAutoReorderEnabled())
        SetRewardedVariantForAllBoxesExceptFirst(record.FirstChoosenFurnitureVariantNumber - 1);
    // A box that the record doesn't know must not leave later stages without its shelves.
    if (!isCurrentStage) SkipStage();
}

void FurnitureStage::OnRunStage() {
    // Each handler added here is removed in OnCleanUpAfterComplete; a new one needs both lines.
    for (const auto& box : _boxes) {
        box->Unpacked.Add(this, &FurnitureStage::OnBoxUnpacked);
        box->FurnitureStartShowing.Add(this, &FurnitureStage::OnBoxStuffStartShowing);
        box->FurnitureChoosen.Add(this, &FurnitureStage::OnFurnitureChoosen);
        box->Pin_CustomizePanelOpened.Add(this, &FurnitureStage::OnPin_CustomizePanelOpened);
        box->Pin_CustomizePanelClosed.Add(this, &FurnitureStage::OnPin_CustomizePanelClosed);
    }
    GetLevel().RoomChanged.Add(this, &FurnitureStage::OnRoomChanged);
    // Loading marks boxes with a choice as opened, so a resumed stage goes on with the first box
    // that has none.
    if (FurnitureBox* next = GetNextNotOpenedBox())
        ShowOnlyThisBox(*next);
    else
        ShowOrHideCompleteButton();
    ShowTutorialsIfNeeded(_boxes);
    StageServices::Progress().StartNewProgressWithIcon(RoomProgressPanel::Icon::Furniture);
    StageServices::Progress().ShowPopup(RoomProgressPanel::Popup::NewFurniture);
    UpdateStageProgress();
}

void FurnitureStage::OnCleanUpAfterComplete() {
    for (const auto& box : _boxes) {
        box->Unpacked.Remove(this, &FurnitureStage::OnBoxUnpacked);
        box->FurnitureStartShowing.Remove(this, &FurnitureStage::OnBoxStuffStartShowing);
        box->FurnitureChoosen.Remove(this, &FurnitureStage::OnFurnitureChoosen);
        box->Pin_CustomizePanelOpened.Remove(this, &FurnitureStage::OnPin_CustomizePanelOpened);
        box->Pin_CustomizePanelClosed.Remove(this, &FurnitureStage::OnPin_CustomizePanelClosed);
        // The pins go with the handlers; otherwise a tap on one could still open a panel whose
        // events the stage no longer hears.
        box->RemovePin();
    }
    GetLevel().RoomChanged.Remove(this, &FurnitureStage::OnRoomChanged);
}

// Boxes.

FurnitureBox* FurnitureStage::GetNextNotOpenedBox() const {
    const auto next = std::ranges::find_if(_boxes, [](const auto& box) { return !box->IsOpened; });
    return next == _boxes.end() ? nullptr : next->Get();
}

void FurnitureStage::HideAllBoxes() const {
    for (const auto& box : _boxes) box->PutAway();
}

void FurnitureStage::ShowOnlyThisBox(FurnitureBox& box) {
    constexpr float zoomTime = 0.5f;
    Level& level = GetLevel();
    // Puts this box away too, which finishes its motion and frees its shelf area before it drops
    // anew.
    HideAllBoxes();
    // The room is shown before the camera moves and the crate drops. The box must lie below a
    // Room, since the result is dereferenced.
    if (!IsInRoom(box, level.ActiveRoom())) level.ShowRoom(*box.Owner().InParents<Room>());
    box.Owner().SetActive(true);
    if (RoomCamera* camera = level.RoomCamera()) {
        if (camera->DefaultZoomFitsRoom)
            camera->ZoomToFitRoomBounds(zoomTime);
        else
            camera->LookAtAndZoomWithAnimation(box.GetCameraFocusPosition(), RoomCamera::DefaultOrtoSize, zoomTime);
    }
    // The shelf area is taken only once the crate has landed.
    box.ShowBoxWithAnimation(0, [&box] { box.OccupyShelfArea(); });
}

void FurnitureStage::UpdateStageProgress() const {
    // Counts boxes that are both opened and hidden, so a crate that is still being flattened is
    // not included until it has gone.
    const auto done = std::ranges::count_if(_boxes, [](const auto& box) { return box->UnpackedAndHidden(); });
    StageServices::Progress().SetProgress(CalculateProgress(static_cast<int>(done), static_cast<int>(_boxes.size())));
}

void FurnitureStage::OnBoxUnpacked(Box&) {
    UpdateStageProgress();
    StageServices::ShowInterstitial("ad_interstitial_open_big_box");
}

void FurnitureStage::OnFurnitureChoosen(FurnitureBox& box, Furniture& furniture) {
    // Only the first panel of the first box sets the order; a later change through its pin leaves
    // the other boxes alone. A piece from cell 0 is recorded as 1 and swaps cells 0 and 2 in the
    // later boxes.
    if (_boxes.front() == &box && IsAutoReorderEnabled()) {
        GetLevel().SaveData()->FirstChoosenFurnitureVariantNumber = box.GetSelectedIconIdx() + 1;
        SetRewardedVariantForAllBoxesExceptFirst(box.GetSelectedIconIdx());
    }
    // The box just used is already marked as opened, so this finds a different one or none.
    FurnitureBox* next = GetNextNotOpenedBox();
    // With pins enabled the next crate drops right away. Without them ShowOrHideCompleteButton
    // offers the next button, or the complete button after the last box.
    if (next && GameSettings::Instance().ShowPinForFurnitureBoxes)
        ShowOnlyThisBox(*next);
    else
        ShowOrHideCompleteButton();
    UpdateStageProgress();
    PlaySnapInterstitialIfNeeded("ad_interstitial_stuff_snap");
    StageServices::PlaySnapFeedback();
    InvokePlayerAction(true, true, furniture.GetTransform().Position());
}

bool FurnitureStage::IsAutoReorderEnabled() const {
    return GameSettings::Instance().IsAutoReorderEnabled(GetLevel().LevelSceneName());
}

void FurnitureStage::SetRewardedVariantForAllBoxesExceptFirst(int iconIndex) const {
    for (std::size_t i = 1; i < _boxes.size(); ++i) _boxes[i]->UseThisVariantAsV3(iconIndex);
}

// Buttons and pins.

void FurnitureStage::ShowOrHideCompleteButton() {
    // While a box is left, this returns before the pins and the complete button are reached.
    if (FurnitureBox* next = GetNextNotOpenedBox())
        return StageServices::Hud().ShowNextButton(this, [this, next] { ShowOnlyThisBox(*next); });
    // Remembered so that OnRoomChanged knows whether to place the pins again for the new room.
    _arePinsShown = GameSettings::Instance().ShowPinForFurnitureBoxes;
    if (_arePinsShown) ShowAllPins();
    StageServices::Hud().ShowCompleteButton(this, [this] { Complete(); });
}

void FurnitureStage::ShowAllPins() const {
    constexpr float interval = 0.1f;
    // Pin i waits i times 0.1 s, so the third appears after 0.2 s. Boxes in other rooms lose their
    // pin but keep their slot in this count.
    for (int i = 0; i < std::ssize(_boxes); ++i) {
        if (IsInRoom(*_boxes[i], GetLevel().ActiveRoom()))
            _boxes[i]->ShowBoxPin(static_cast<float>(i) * interval);
        else
            _boxes[i]->RemovePin();
    }
}

void FurnitureStage::OnPin_CustomizePanelOpened(FurnitureBox&) {
    // Cleared so that a change of room can't bring the pins back under the open panel.
    // ShowOrHideCompleteButton sets it again when the panel closes.
    _arePinsShown = false;
    for (const auto& box : _boxes) box->HideBoxPin();
    StageServices::HideCompleteButtons();
}

void FurnitureStage::OnRoomChanged(Room&) {
    if (_arePinsShown) ShowAllPins();
}

// Ending.

void FurnitureStage::Complete() {
    StageServices::ShowInterstitial("ad_interstitial_all_big_boxes_opened");
    // Choices are reported only here; those that SkipStage fills in are not.
    TrackSelectedVariants();
    Finish();
}

void FurnitureStage::TrackSelectedVariants() const {
    const GameSettings& settings = GameSettings::Instance();
    const std::string& level = GetLevel().LevelSceneName();
    for (const auto& box : _boxes) {
        const CustomizeVariant* variant = box->GetCurrentChoosenVariant();
        if (!variant) continue;
        // The first cell never counts as rewarded, the second depends on the level, and the third
        // on one setting for all levels. Cells are reported from 1, so cell 2 is sent as 3.
        const bool isRewarded = (variant->IconIdx == 1 && settings.IsBoxRewardedV2Enabled(level)) ||
                                (variant->IconIdx == 2 && settings.EnableBoxRewardedV3);
        AnalyticsHelper::TrackSelectedVariant(variant->IconIdx + 1, isRewarded, level, box->Name(), variant->Name());
    }
}

void FurnitureStage::SkipStage() {
    HideAllBoxes();
    // The handlers go before the missing choices are filled in, so the stage doesn't react to its
    // own changes.
    OnCleanUpAfterComplete();
    for (const auto& box : _boxes) {
        // Keeps what the player has already chosen, unlike the debug completion below.
        if (box->StuffWasChoosen()) continue;
        box->ApplyVariant(0, false);
        box->RaiseShouldSaveEvent();
    }
}

void FurnitureStage::ForDebugConsole_TryToAutoComplete(int variantIdx, bool) {
    if (!IsRunning()) return;
    // Closing can run the panel's callback, which may drop another crate or show a button. It
    // therefore comes first, and the lines below clear that away.
    StageServices::Hud().CustomizePanel().ClosePanel();
    StageServices::HideCompleteButtons();
    for (const auto& box : _boxes) {
        // Opened and put away together make the box count as done, and leave
        // ShowOrHideCompleteButton no box to offer.
        box->IsOpened = true;
        box->PutAway();
        box->ApplyVariant(variantIdx, false);
        box->RaiseShouldSaveEvent();
    }
    UpdateStageProgress();
    ShowOrHideCompleteButton();
    ShowWholeRoom();
}

REGISTER_TYPE(FurnitureStage)

}  // namespace game

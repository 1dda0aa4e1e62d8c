#include "game/level/stages/packing/PackingStage.h"

#include "engine/data/Types.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Transform.h"
#include "framework/extensions/SceneSearch.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/feedbacks/FeedbacksLibrary.h"
#include "game/hud/GameHudManager.h"
#include "game/level/items/grid/PhysicsHelper.h"
#include "game/level/items/stuff/Stuff.h"
#include "game/level/stages/Level.h"
#include "game/level/stages/StageRules.h"
#include "game/level/stages/StageServices.h"
#include "game/level/stages/packing/PackBox.h"
#include "game/level/stages/packing/RemovableFurniture.h"
#include "game/level/stages/room/Furniture.h"
#include "game/level/stages/room/Room.h"
#include "game/level/stages/room/RoomProgressPanel.h"

#include <algorithm>

namespace game {

// Setting up.

void PackingStage::OnInitStageBeforeLoadFromSave() {
    _removables = FindStageContent<RemovableFurniture>();
    _packBoxes = FindStageContent<PackBox>();
    _stuffs = FindStageContent<Stuff>();
    for (const auto& box : _packBoxes) box->InitBox();
    for (const auto& piece : _removables) piece->DisableTaps();

    // What the player can't clear away must not hold up the stage.
    std::erase_if(_packBoxes, [](const auto& box) { return box->TargetStuff().empty(); });
    std::erase_if(_removables, [](const engine::Ref<RemovableFurniture>& piece) {
        if (piece->Get<engine::Collider>()) return false;
        framework::LogError("Old furniture needs a collider", piece->Owner());
        return true;
    });
}

void PackingStage::OnRunStage() {
    _firstTutorialLevel = StageServices::LevelName().find("001_tutorial") != std::string::npos;
    GetLevel().InEveryRoom([this](const Room& room) { OccupyCells(room); });
    GetLevel().RoomChanged.Add(this, &PackingStage::OnRoomChanged);
    for (const auto& box : _packBoxes) box->Packed.Add(this, &PackingStage::OnBoxPacked);
    for (const auto& stuff : _stuffs) {
        if (!stuff->IsSnapped()) stuff->RestoreStartLevelRotation();
        stuff->SearchSnapSettings.NotOverlapLayerMask = PhysicsHelper::PackStuffOverlapCheckLayerMask;
        stuff->SearchSnapSettings.StuffVisibilityTolerance = 0;
        stuff->Snapped.Add(this, &PackingStage::OnStuffSnapped);
    }

    StageServices::Progress().StartNewProgressWithIcon(RoomProgressPanel::Icon::Box);
    StageServices::Progress().ShowPopup(RoomProgressPanel::Popup::Pack);
    if (UpdatePackingProgress() <= 0) {
        TutorialsShouldBeShown();
        TrackFirstLevelStep("first_room");
    }
    ValidateLevelAndShowCompleteButtonIfNeeded();
}

void PackingStage::OccupyCells(const Room& room) {
    for (const auto& box : _packBoxes)
        if (IsInRoom(*box, &room)) box->OccupyShelfArea();
    for (const auto& piece : _removables)
        if (IsInRoom(*piece, &room)) piece->OccupyShelfArea();
    // Built-in furniture too: an item dropped half inside it would count as visible, and be out of reach.
    for (Furniture* furniture : GetLevel().Owner().AllBelow<Furniture>()) {
        furniture->OccupyShelfs();
        _furniture.emplace_back(furniture);
    }
}

void PackingStage::OnCleanUpAfterComplete() {
    GetLevel().RoomChanged.Remove(this, &PackingStage::OnRoomChanged);
    for (const auto& box : _packBoxes) {
        box->FreeShelfArea();
        box->Packed.Remove(this, &PackingStage::OnBoxPacked);
    }
    for (const auto& piece : _removables) {
        piece->FreeShelfArea();
        piece->DisableTaps();
        piece->Removed.Remove(this, &PackingStage::OnFurnitureRemoved);
    }
    for (const auto& furniture : _furniture) furniture->FreeShelfs();
    for (const auto& stuff : _stuffs) stuff->Snapped.Remove(this, &PackingStage::OnStuffSnapped);
}

// The phases.

bool PackingStage::AllBoxesPackedAndRemoved() const {
    return std::ranges::all_of(_packBoxes, [](const auto& box) { return box->IsPackedAndRemoved; });
}

bool PackingStage::AllFurnitureRemoved() const {
    return std::ranges::all_of(_removables, [](const auto& piece) { return piece->IsRemoved(); });
}

float PackingStage::UpdatePackingProgress() const {
    const auto total = static_cast<int>(_stuffs.size() + _packBoxes.size());
    int left = 0;
    for (const auto& box : _packBoxes) left += static_cast<int>(box->TargetStuff().size()) + !box->IsPackedAndRemoved;
    const float progress = CalculateProgress(total - left, total);
    if (IsPacking()) StageServices::Progress().SetProgress(progress);
    return progress;
}

void PackingStage::ValidateLevelAndShowCompleteButtonIfNeeded() {
    if (!IsRunning()) return;
    ValidateVisibleStuff(_stuffs, true);
    if (!AllBoxesPackedAndRemoved()) return;
    EnableRemovableFurnitureIfNeeded();
    if (!AllFurnitureRemoved()) return;
    TrackSecondLevelStep("2lvl_first_chunk");
    StageServices::ShowInterstitial("ad_interstitial_old_furniture_removed");
    Finish();
}

void PackingStage::EnableRemovableFurnitureIfNeeded() {
    if (std::exchange(_removablesEnabled, true)) return;
    StageServices::Progress().StartNewProgressWithIcon(RoomProgressPanel::Icon::Furniture);
    StageServices::Progress().ShowPopup(RoomProgressPanel::Popup::RemoveFurniture);
    for (const auto& piece : _removables) {
        piece->EnableTaps();
        piece->Removed.Add(this, &PackingStage::OnFurnitureRemoved);
    }
    ShowRemovePins();
    ShowWholeRoom();
    StageServices::ShowInterstitial("ad_interstitial_depacking_complete");
}

void PackingStage::ShowRemovePins() const {
    constexpr float interval = 0.1f;
    for (int i = 0; i < std::ssize(_removables); ++i)
        if (_removables[i]->IsWorking()) _removables[i]->ShowRemovePin(static_cast<float>(i) * interval);
}

// The player's moves.

void PackingStage::OnStuffSnapped(Stuff& stuff, bool playFeedbacks) {
    const bool isValid = stuff.CalculateIsOnValidPlace();
    UpdatePackingProgress();
    ValidateLevelAndShowCompleteButtonIfNeeded();
    PlaySnapInterstitialIfNeeded("ad_interstitial_stuff_depacking");
    if (playFeedbacks && !isValid) {
        StageServices::PlaySnapFeedback();
        FeedbacksLibrary::Instance().WrongPlace.Play();
    }
    if (isValid) {
        if (GameSaveData::Instance()->Tutorials().SkipTrashButton) StageServices::Hud().ShowSkipTrashButtonTutorial();
        if (++_packedStuffCounter == 1) TrackFirstLevelStep("first_object");
        if (_packedStuffCounter == std::ssize(_stuffs)) TrackFirstLevelStep("finish_first_packing");
    }
    InvokePlayerAction(isValid, false, stuff.GetTransform().Position());
}

void PackingStage::OnBoxPacked(PackBox&) {
    UpdatePackingProgress();
    ValidateLevelAndShowCompleteButtonIfNeeded();
    StageServices::ShowInterstitial("ad_interstitial_depacking_box_complete");
}

void PackingStage::OnFurnitureRemoved(RemovableFurniture& piece) {
    if (++_removedFurnitureCount <= 2)
        TrackFirstLevelStep(_removedFurnitureCount == 1 ? "floor_walls_first_obj" : "floor_walls_second_obj");
    const auto total = static_cast<int>(_removables.size());
    StageServices::Progress().SetProgress(CalculateProgress(_removedFurnitureCount, total));
    ValidateLevelAndShowCompleteButtonIfNeeded();
    InvokePlayerAction(true, false, piece.GetTransform().Position());
}

void PackingStage::OnRoomChanged(Room&) {
    ValidateVisibleStuff(_stuffs, true);
    ShowRemovePins();  // a piece gives its pin back while its room is hidden
}

// Shortcuts.

void PackingStage::SkipPackingTrash() {
    if (!IsPacking() || std::exchange(_isSkipping, true)) return;
    // The level hosts the routine: the stage's own object may be in a room that gets hidden meanwhile.
    StartRoutine(&GetLevel(), ClearEverything());
}

engine::Routine PackingStage::ClearEverything() {
    constexpr engine::Seconds interval{0.1f};
    for (const auto& stuff : _stuffs) stuff->DisableDrag = true;
    // An item that another finger holds would be put down, and saved, after it was cleared.
    while (std::ranges::any_of(_stuffs, [](const auto& stuff) { return stuff->IsDragged(); }))
        co_yield engine::NextFrame{};
    for (const auto& stuff : _stuffs) {
        const bool isPacked = stuff->IsSnapped() && stuff->CurrentSnap()->shelf.Get() == stuff->PackBox.Get();
        if (!stuff->Owner().IsActive() || isPacked) continue;
        FeedbacksLibrary::Instance().SkipStuff.Play();
        StageServices::PlayEffect(stuff->GetTransform().Position(), FXType::Poof);
        co_yield interval;
        // One that the player had put down elsewhere must not keep its cells, nor come back with the next start.
        stuff->RemoveFromLevel();
        stuff->Owner().SetActive(false);
    }
    for (const auto& box : _packBoxes) {
        if (box->Owner().IsActive()) StageServices::PlayEffect(box->GetTransform().Position(), FXType::Big_Poof);
        co_yield interval;
        box->Owner().SetActive(false);
        box->FreeSkotchPin();
        box->IsPackedAndRemoved = true;
    }
    ValidateLevelAndShowCompleteButtonIfNeeded();
}

void PackingStage::ForDebugConsole_TryToAutoComplete(int, bool almostComplete) {
    for (const auto& box : _packBoxes) {
        if (box->CanBeClicked()) box->OnClick({});
        while (std::ssize(box->TargetStuff()) > (almostComplete ? 1 : 0)) {
            Stuff& stuff = *box->TargetStuff().front();
            stuff.Debug_TryPackToTheBox(*box);
            box->StuffWasPackedToOtherBox(stuff, true);  // in a hidden room the box doesn't see it
        }
    }
    for (const auto& piece : _removables)
        if (piece->CanBeTapped()) piece->OnTap({});
}

REGISTER_TYPE(PackingStage)

}  // namespace game

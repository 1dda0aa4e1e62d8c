/*
 * Clears a room in two phases, packing and then removal, driven by the events of the items, boxes
 * and furniture. Init takes over the three lists, and Begin subscribes to their events. The
 * handlers refresh the progress and call Validate, the one place that decides whether to go on to
 * the removal or to complete. A skip, or a loaded one, sets the flags of the boxes without their
 * events and leaves the next step to Validate as well. The flags for the removal and for the
 * completion never go back to false, so neither happens twice.
 */
#include "game/level/stages/packing/PackingSession.h"

#include "engine/data/Types.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Transform.h"
#include "framework/extensions/SceneSearch.h"
#include "game/core/feedbacks/FeedbacksLibrary.h"
#include "game/level/items/grid/PhysicsHelper.h"
#include "game/level/items/stuff/Stuff.h"
#include "game/level/stages/AbstractSnapStuffStage.h"
#include "game/level/stages/StageRules.h"
#include "game/level/stages/StageServices.h"
#include "game/level/stages/data/LevelData.h"
#include "game/level/stages/packing/PackBox.h"
#include "game/level/stages/packing/RemovableFurniture.h"
#include "game/level/stages/room/RoomProgressPanel.h"

#include <algorithm>

namespace game {

// Before and after.

void PackingSession::Init(std::vector<engine::Ref<PackBox>> boxes,
                          std::vector<engine::Ref<RemovableFurniture>> removables,
                          std::vector<engine::Ref<Stuff>> stuffs) {
    _packBoxes = std::move(boxes);
    _removables = std::move(removables);
    _stuffs = std::move(stuffs);
    // Comes before the filter below, which can recognise an empty box only after the box has
    // collected its items.
    for (const auto& box : _packBoxes) box->InitBox();
    // Taps stay off until the removal phase enables them, so furniture can't go while boxes are
    // left.
    for (const auto& piece : _removables) piece->DisableTaps();

    // What the player can't clear away must not hold up the session.
    std::erase_if(_packBoxes, [](const auto& box) { return box->TargetStuff().empty(); });
    std::erase_if(_removables, [](const engine::Ref<RemovableFurniture>& piece) {
        if (piece->Get<engine::Collider>()) return false;
        framework::LogError("Old furniture needs a collider", piece->Owner());
        return true;
    });
}

void PackingSession::Begin() {
    _isStarted = true;
    for (const auto& box : _packBoxes) box->Packed.Add(this, &PackingSession::OnBoxPacked);
    for (const auto& piece : _removables) piece->Removed.Add(this, &PackingSession::OnFurnitureRemoved);
    for (const auto& stuff : _stuffs) {
        // An item that is already snapped keeps the rotation it has there.
        if (!stuff->IsSnapped()) stuff->RestoreStartLevelRotation();
        stuff->SearchSnapSettings.NotOverlapLayerMask = PhysicsHelper::PackStuffOverlapCheckLayerMask;
        stuff->SearchSnapSettings.StuffVisibilityTolerance = 0;
        stuff->Snapped.Add(this, &PackingSession::OnStuffSnapped);
    }
    // An empty list counts as all packed. Without boxes the packing popup is skipped, and Validate
    // goes straight to the removal.
    if (!AllBoxesPackedAndRemoved()) {
        StageServices::Progress().StartNewProgressWithIcon(RoomProgressPanel::Icon::Box);
        StageServices::Progress().ShowPopup(RoomProgressPanel::Popup::Pack);
        UpdatePackingProgress();
    }
    // With all boxes gone already, no Packed event will come to start the removal, so it is
    // checked here. Without furniture even Completed is raised before Begin returns, so listeners
    // have to subscribe before they call Begin.
    Validate();
}

void PackingSession::End() {
    // From here on Validate returns at once, so nothing that happens during the cleanup can start
    // a phase or complete the session.
    _isStarted = false;
    for (const auto& box : _packBoxes) {
        box->FreeShelfArea();
        box->Packed.Remove(this, &PackingSession::OnBoxPacked);
    }
    for (const auto& piece : _removables) {
        piece->FreeShelfArea();
        piece->DisableTaps();
        piece->Removed.Remove(this, &PackingSession::OnFurnitureRemoved);
    }
    for (const auto& stuff : _stuffs) stuff->Snapped.Remove(this, &PackingSession::OnStuffSnapped);
}

// The phases.

std::vector<const engine::Component*> PackingSession::Remaining() const {
    std::vector<const engine::Component*> remaining;
    if (_removablesEnabled) {
        for (const auto& piece : _removables)
            if (!piece->IsRemoved()) remaining.push_back(piece.Get());
        return remaining;
    }
    // A box stays in the list until it has left the room, even when it is full and only waits for
    // a tap. It precedes its own items.
    for (const auto& box : _packBoxes) {
        if (box->IsPackedAndRemoved) continue;
        remaining.push_back(box.Get());
        for (const auto& stuff : box->TargetStuff()) remaining.push_back(stuff.Get());
    }
    return remaining;
}

// Each item and each box counts as one step. With 2 boxes of 3 items the total is 8; if the first
// box still waits for 1 item and the second for 3, then 2 + 4 = 6 are left and 2 of 8 are done. A
// removed box counts as done together with its items, whatever its list still holds.
float PackingSession::PackingProgress() const {
    const auto total = static_cast<int>(_stuffs.size() + _packBoxes.size());
    int left = 0;
    for (const auto& box : _packBoxes)
        if (!box->IsPackedAndRemoved) left += static_cast<int>(box->TargetStuff().size()) + 1;
    return CalculateProgress(total - left, total);
}

void PackingSession::UpdatePackingProgress() const {
    // In the removal phase the progress bar counts furniture, and a late item or box must not
    // overwrite it.
    if (!_removablesEnabled) StageServices::Progress().SetProgress(PackingProgress());
}

bool PackingSession::AllBoxesPackedAndRemoved() const {
    return std::ranges::all_of(_packBoxes, [](const auto& box) { return box->IsPackedAndRemoved; });
}

bool PackingSession::AllFurnitureRemoved() const {
    return std::ranges::all_of(_removables, [](const auto& piece) { return piece->IsRemoved(); });
}

void PackingSession::Validate() {
    if (!_isStarted || _isCompleted) return;
    AbstractSnapStuffStage::ValidateVisibleStuff(_stuffs, true);
    if (!AllBoxesPackedAndRemoved()) return;
    EnableRemovableFurnitureIfNeeded();
    // An empty furniture list passes too, so the removal can start and complete within one call.
    if (!AllFurnitureRemoved()) return;
    // Set before the event, so that a listener that leads back here doesn't raise Completed again.
    _isCompleted = true;
    Completed();
}

void PackingSession::EnableRemovableFurnitureIfNeeded() {
    // The exchange gives the old value: the first call gets false and goes on, later ones get true
    // and leave. The flag is already set when RemovalStarted is raised, so a listener that asks
    // for Remaining gets the furniture.
    if (std::exchange(_removablesEnabled, true)) return;
    StageServices::Progress().StartNewProgressWithIcon(RoomProgressPanel::Icon::Furniture);
    StageServices::Progress().ShowPopup(RoomProgressPanel::Popup::RemoveFurniture);
    for (const auto& piece : _removables) piece->EnableTaps();
    ShowMarks();
    RemovalStarted();
}

void PackingSession::ShowMarks() const {
    constexpr float pinInterval = 0.1f;
    AbstractSnapStuffStage::ValidateVisibleStuff(_stuffs, true);
    // The delay follows the place in the whole list. If the second of three pieces isn't working,
    // the other two pins appear after 0 and 0.2 seconds.
    for (int i = 0; i < std::ssize(_removables); ++i)
        if (_removables[i]->IsWorking()) _removables[i]->ShowRemovePin(static_cast<float>(i) * pinInterval);
}

// The player's moves.

void PackingSession::OnStuffSnapped(Stuff& stuff, bool playFeedbacks) {
    const bool isValid = stuff.CalculateIsOnValidPlace();
    UpdatePackingProgress();
    Validate();
    if (playFeedbacks && !isValid) {
        StageServices::PlaySnapFeedback();
        FeedbacksLibrary::Instance().WrongPlace.Play();
    }
    StuffSnapped(stuff);
}

// Validate runs before BoxPacked. If there is no furniture, listeners hear Completed before they
// hear of the last box.
void PackingSession::OnBoxPacked(PackBox&) {
    UpdatePackingProgress();
    Validate();
    BoxPacked();
}

void PackingSession::OnFurnitureRemoved(RemovableFurniture& piece) {
    // Counted before the event, so a listener reads 1 for the first piece. The event in turn
    // precedes Validate, so the last piece is announced before Completed.
    ++_removedFurnitureCount;
    const auto total = static_cast<int>(_removables.size());
    StageServices::Progress().SetProgress(CalculateProgress(_removedFurnitureCount, total));
    FurnitureRemoved(piece);
    Validate();
}

// The skip.

static void Clear(Stuff& stuff) {
    // An item that the player had put down elsewhere must not keep its cells, nor its entry in the save.
    stuff.RemoveFromLevel();
    stuff.Owner().SetActive(false);
}

// Sets the flag without raising Packed, so somebody has to call Validate afterwards:
// ClearEverything at its end, or Begin after a load.
static void Clear(PackBox& box) {
    box.Owner().SetActive(false);
    box.FreeSkotchPin();
    box.IsPackedAndRemoved = true;
}

void PackingSession::SkipPacking(engine::Component& host) {
    if (!CanSkipPacking()) return;
    // Set before the save is requested, because SaveToSaveData writes nothing without it. It also
    // makes CanSkipPacking refuse a second skip while the routine runs.
    _isSkipped = true;
    ShouldSave(*this);
    StartRoutine(&host, ClearEverything());
}

engine::Routine PackingSession::ClearEverything() {
    constexpr engine::Seconds interval{0.1f};
    // Comes before the wait, so that no new drag begins once the running ones have ended.
    for (const auto& stuff : _stuffs) stuff->DisableDrag = true;
    // An item that another finger holds would be put down, and saved, after it was cleared.
    while (std::ranges::any_of(_stuffs, [](const auto& stuff) { return stuff->IsDragged(); }))
        co_yield engine::NextFrame{};
    for (const auto& stuff : _stuffs) {
        // Packed means lying in its own box; an item on top of a wrong box is still cleared.
        // IsSnapped is asked first because the snap is read right after it.
        const bool isPacked = stuff->IsSnapped() && stuff->CurrentSnap()->shelf.Get() == stuff->PackBox.Get();
        if (!stuff->Owner().IsActive() || isPacked) continue;
        FeedbacksLibrary::Instance().SkipStuff.Play();
        StageServices::PlayEffect(stuff->GetTransform().Position(), FXType::Poof);
        // The pause lies between the puff and the clearing, so the item vanishes under the effect.
        // It also spaces the items: ten of them take about a second.
        co_yield interval;
        Clear(*stuff);
    }
    // Inactive boxes go through this as well, without a puff, because Validate waits for the flag
    // of every box.
    for (const auto& box : _packBoxes) {
        if (box->Owner().IsActive()) StageServices::PlayEffect(box->GetTransform().Position(), FXType::Big_Poof);
        co_yield interval;
        Clear(*box);
    }
    Validate();
}

void PackingSession::SaveToSaveData(LevelData& record) {
    // The path of the owner is the key, and loading looks it up in the same way.
    if (_isSkipped) record.SkippedPackings.insert(Owner().Path());
}

void PackingSession::LoadFromSaveData(LevelData& record, const LevelObjects&) {
    _isSkipped = record.SkippedPackings.contains(Owner().Path());
    if (!_isSkipped) return;
    // Unlike the routine, this clears packed items too, at once and without effects. Begin then
    // finds all boxes gone and starts the removal.
    for (const auto& stuff : _stuffs) Clear(*stuff);
    for (const auto& box : _packBoxes) Clear(*box);
}

REGISTER_TYPE(PackingSession)

}  // namespace game

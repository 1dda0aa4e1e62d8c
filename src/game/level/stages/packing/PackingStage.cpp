/*
 * Ties a PackingSession to the level: it creates the session, feeds it the content of the stage
 * and turns its events into room changes, interstitials, tracking and player actions. The session
 * decides when a phase ends, and the stage finishes when Completed arrives. The handlers are
 * attached during the initialisation, because Begin can already raise RemovalStarted and even
 * Completed.
 */
#include "game/level/stages/packing/PackingStage.h"

#include "engine/data/Types.h"
#include "engine/scene/Transform.h"
#include "game/core/data/GameSaveData.h"
#include "game/hud/GameHudManager.h"
#include "game/level/items/stuff/Stuff.h"
#include "game/level/stages/Level.h"
#include "game/level/stages/StageServices.h"
#include "game/level/stages/packing/PackBox.h"
#include "game/level/stages/packing/RemovableFurniture.h"
#include "game/level/stages/room/Furniture.h"
#include "game/level/stages/room/Room.h"

#include <algorithm>

namespace game {

// Before and after.

void PackingStage::OnInitStageBeforeLoadFromSave() {
    // The session sits on the stage's own object, so a skip is saved under the path of that
    // object.
    _session = &Owner().Add<PackingSession>();
    _session->Init(FindStageContent<PackBox>(), FindStageContent<RemovableFurniture>(), FindStageContent<Stuff>());
    _session->StuffSnapped.Add(this, &PackingStage::OnStuffSnapped);
    _session->BoxPacked.Add(this, &PackingStage::OnBoxPacked);
    _session->RemovalStarted.Add(this, &PackingStage::OnRemovalStarted);
    _session->FurnitureRemoved.Add(this, &PackingStage::OnFurnitureRemoved);
    _session->Completed.Add(this, &PackingStage::OnPackingCompleted);
}

void PackingStage::OnRunStage() {
    // Any level name that contains this text counts, and CanSkipStage then refuses the skip.
    _firstTutorialLevel = StageServices::LevelName().find("001_tutorial") != std::string::npos;
    GetLevel().InEveryRoom([this](const Room& room) { OccupyCells(room); });
    GetLevel().RoomChanged.Add(this, &PackingStage::OnRoomChanged);
    _session->Begin();
    // Progress above zero means that something was packed or skipped before, so this isn't a fresh
    // start and the tutorials are left out.
    if (_session->PackingProgress() > 0) return;
    TutorialsShouldBeShown();
    TrackFirstLevelStep("first_room");
}

void PackingStage::OccupyCells(const Room& room) {
    for (const auto& box : _session->PackBoxes())
        if (IsInRoom(*box, &room)) box->OccupyShelfArea();
    for (const auto& piece : _session->Removables())
        if (IsInRoom(*piece, &room)) piece->OccupyShelfArea();
    // Built-in furniture too: an item dropped half inside it would count as visible, and be out of reach.
    for (Furniture* furniture : GetLevel().Owner().AllBelow<Furniture>()) {
        furniture->OccupyShelfs();
        _furniture.emplace_back(furniture);
    }
}

void PackingStage::OnCleanUpAfterComplete() {
    GetLevel().RoomChanged.Remove(this, &PackingStage::OnRoomChanged);
    _session->End();
    // The session frees the cells of its boxes and removable pieces in End, but it doesn't know
    // the built-in furniture.
    for (const auto& furniture : _furniture) furniture->FreeShelfs();
}

void PackingStage::OnPackingCompleted() {
    TrackSecondLevelStep("2lvl_first_chunk");
    StageServices::ShowInterstitial("ad_interstitial_old_furniture_removed");
    Finish();
}

// The player's moves.

void PackingStage::OnStuffSnapped(Stuff& stuff) {
    const bool isValid = stuff.IsOnValidPlace();
    PlaySnapInterstitialIfNeeded("ad_interstitial_stuff_depacking");
    if (isValid) {
        if (GameSaveData::Instance()->Tutorials().SkipTrashButton) StageServices::Hud().ShowSkipTrashButtonTutorial();
        // Counts valid drops since Begin, as the session listens to the items only from then on.
        // With 6 items the first drop tracks one step and the sixth the other; with a single item
        // both are tracked at once.
        if (++_packedStuffCounter == 1) TrackFirstLevelStep("first_object");
        if (_packedStuffCounter == std::ssize(_session->Stuffs())) TrackFirstLevelStep("finish_first_packing");
    }
    InvokePlayerAction(isValid, false, stuff.GetTransform().Position());
}

void PackingStage::OnBoxPacked() {
    // For the last box the removal has already begun, so this looks for a room with furniture
    // instead of boxes.
    ShowNextRoomIfNeeded();
    StageServices::ShowInterstitial("ad_interstitial_depacking_box_complete");
}

void PackingStage::OnRemovalStarted() {
    // The room is switched first, so that the whole of the new room is shown and not of the one
    // being left.
    ShowNextRoomIfNeeded();
    ShowWholeRoom();
    StageServices::ShowInterstitial("ad_interstitial_depacking_complete");
}

void PackingStage::OnFurnitureRemoved(RemovableFurniture& piece) {
    // The count already includes this piece, so it is 1 for the first. From the third piece on
    // nothing is tracked.
    if (const int count = _session->RemovedFurnitureCount(); count <= 2)
        TrackFirstLevelStep(count == 1 ? "floor_walls_first_obj" : "floor_walls_second_obj");
    InvokePlayerAction(true, false, piece.GetTransform().Position());
    ShowNextRoomIfNeeded();
}

void PackingStage::ShowNextRoomIfNeeded() {
    const std::vector<const engine::Component*> remaining = _session->Remaining();
    const auto isHere = [this](const engine::Component* one) { return IsInRoom(*one, GetLevel().ActiveRoom()); };
    // Stays while the active room has anything left in this phase, or when nothing is left
    // anywhere. Otherwise the first entry decides: if room A is shown and the rest lies in B and
    // C, the room of the front entry comes next. Every entry needs a Room among its parents, since
    // the result is dereferenced.
    if (!remaining.empty() && std::ranges::none_of(remaining, isHere))
        GetLevel().ShowRoom(*remaining.front()->Owner().InParents<Room>());
}

void PackingStage::OnRoomChanged(Room&) {
    _session->ShowMarks();  // a piece gives its pin back while its room is hidden
}

// Shortcuts.

void PackingStage::SkipPackingTrash() {
    // The level hosts the routine: the stage's own object may be in a room that gets hidden meanwhile.
    _session->SkipPacking(GetLevel());
}

void PackingStage::ForDebugConsole_TryToAutoComplete(int, bool almostComplete) {
    for (const auto& box : _session->PackBoxes()) {
        // Tested before the items are packed, so a box that the loop below fills is not clicked
        // until the next call.
        if (box->CanBeClicked()) box->OnClick({});
        // Leaves one item in the box if almostComplete is set: with 3 items it runs twice,
        // otherwise three times. It ends only because each pass takes the front item off the list.
        while (std::ssize(box->TargetStuff()) > (almostComplete ? 1 : 0)) {
            Stuff& stuff = *box->TargetStuff().front();
            stuff.Debug_TryPackToTheBox(*box);
            box->StuffWasPackedToOtherBox(stuff, true);  // in a hidden room the box doesn't see it
        }
    }
    // Pieces become tappable once the removal has begun, so while boxes are left this normally
    // does nothing.
    for (const auto& piece : _session->Removables())
        if (piece->CanBeTapped()) piece->OnTap({});
}

REGISTER_TYPE(PackingStage)

}  // namespace game

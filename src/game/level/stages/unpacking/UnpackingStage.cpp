/*
 * Runs a stage in which boxes are emptied and their items placed. The setup unwraps items,
 * initializes the boxes and mends locks that could never open; the run then sets up each room,
 * drops the boxes in and subscribes to their events. Afterwards an unpacked box, a snapped item
 * and a change of room all lead to one check, which shows the complete button once no box is left
 * to unpack. Events added when the run starts are removed in the cleanup, so the two lists have to
 * match.
 */
#include "game/level/stages/unpacking/UnpackingStage.h"

#include "engine/data/Types.h"
#include "engine/scene/Transform.h"
#include "framework/extensions/SceneSearch.h"
#include "game/core/analytics/AnalyticsHelper.h"
#include "game/hud/GameHudManager.h"
#include "game/level/items/input/RoomCamera.h"
#include "game/level/items/shelves/AbstractShelf.h"
#include "game/level/items/shelves/TrashShelf.h"
#include "game/level/items/stuff/Stuff.h"
#include "game/level/items/stuff/StuffTargetPlaces.h"
#include "game/level/items/stuff/StuffWrapper.h"
#include "game/level/stages/Level.h"
#include "game/level/stages/StageRules.h"
#include "game/level/stages/StageServices.h"
#include "game/level/stages/boxes/Box.h"
#include "game/level/stages/room/Room.h"
#include "game/level/stages/room/RoomProgressPanel.h"

#include <algorithm>

namespace game {

// Setting up.

/// Whether the player can clear the boxes that lie on this one without paying, and without opening it first.
static bool CanBeUnlocked(const Box& box, std::size_t boxCount) {
    // Boxes that lock each other form a ring without an end, so the count limits the walk. With
    // two such boxes, two steps pass and the third finds the count at 0. A premium lock is an
    // obstacle only to a box that isn't premium itself.
    for (const Box* lock = box.lockBox.Get(); lock; lock = lock->lockBox.Get())
        if (boxCount-- == 0 || (lock->PremiumBox && !box.PremiumBox)) return false;
    return true;
}

void UnpackingStage::OnInitStageBeforeLoadFromSave() {
    // Wrappers come first, so that the searches for boxes and items below also find what the
    // wrappers create.
    for (const auto& wrapper : FindStageContent<StuffWrapper>()) {
        wrapper->CreateOriginalObject();
        wrapper->Owner().SetActive(false);  // it is destroyed only at the end of the frame
    }
    _boxes = FindStageContent<Box>();
    _stuffs = FindStageContent<Stuff>();
    for (const auto& box : _boxes) {
        if (!CanBeUnlocked(*box, _boxes.size())) {
            framework::LogError("The box's lock box can never be cleared away", box->Owner());
            // The lock is removed at once, so boxes checked later see the mended chain: of two
            // boxes that lock each other, only the first loses its lock.
            box->lockBox = nullptr;
        }
        box->InitBox();
    }
    // Boxes without items leave the list, so they are neither dropped into the room nor waited for
    // at the end.
    std::erase_if(_boxes, [](const auto& box) { return box->IsEmpty(); });
    AcceptAnyPlaceIfUnrated();
}

void UnpackingStage::OnRunStage() {
    Level& level = GetLevel();
    level.InEveryRoom([this](const Room& room) { SetUpRoom(room); });
    if (RoomCamera* camera = level.RoomCamera()) camera->LookToCenterWithDefaultZoom(1);
    for (const auto& box : _boxes) {
        box->Unpacked.Add(this, &UnpackingStage::OnBoxUnpacked);
        box->Clicked.Add(this, &UnpackingStage::OnBoxClicked);
        box->PremiumBoxGifted.Add(this, &UnpackingStage::OnPremiumBoxGifted);
    }
    DropBoxes();
    WatchItems();
    level.RoomChanged.Add(this, &UnpackingStage::OnRoomChanged);
    ShowTutorialsIfNeeded(_boxes);
    // After loading, all boxes may be gone already, and then no box event would come to show the
    // button.
    ValidateLevelAndShowCompleteButtonIfNeeded(nullptr);

    RoomProgressPanel& panel = StageServices::Progress();
    panel.StartNewProgressWithIcon(RoomProgressPanel::Icon::Box);
    panel.ShowPopup(RoomProgressPanel::Popup::Unpack);
    UpdateStageProgress(true);
    panel.ShowStarsAnimation();
}

void UnpackingStage::SetUpRoom(const Room& room) {
    PrepareShelves();
    for (const auto& box : _boxes) {
        if (box->IsEmpty() || !IsInRoom(*box, &room)) continue;
        // A box from a save keeps its saved place; only in a new game is it moved to the closest
        // valid one. Either way it occupies its cells before the loose items below are snapped.
        if (!_wasLoadedFromSave) box->PlaceBoxToClosestValidSnap();
        box->OccupyShelfArea();
    }
    // Items outside boxes stand where the scene has them.
    for (const auto& stuff : _stuffs) {
        if (!stuff->Owner().IsActiveInHierarchy() || !IsInRoom(*stuff, &room)) continue;
        if (!stuff->IsSnapped()) stuff->SnapToClosestPossibleShelf();
        stuff->CalculateIsOnValidPlace();
    }
}

void UnpackingStage::DropBoxes() {
    constexpr float resumeDelay = 0.1f, interval = 0.25f;
    // In a new game the boxes fall one after another, at 0, 0.25, 0.5 seconds and so on. In a
    // loaded game they all appear together after 0.1 seconds.
    float delay = 0;
    for (const auto& box : _boxes) {
        if (box->IsEmpty()) continue;
        box->ShowBoxWithAnimation(_wasLoadedFromSave ? resumeDelay : delay);
        delay += interval;
    }
}

void UnpackingStage::OnCleanUpAfterComplete() {
    for (const auto& box : _boxes) {
        box->FreeShelfArea();
        box->Unpacked.Remove(this, &UnpackingStage::OnBoxUnpacked);
        box->Clicked.Remove(this, &UnpackingStage::OnBoxClicked);
        box->PremiumBoxGifted.Remove(this, &UnpackingStage::OnPremiumBoxGifted);
    }
    UnwatchItems();
    GetLevel().RoomChanged.Remove(this, &UnpackingStage::OnRoomChanged);
}

// Progress and quality.

bool UnpackingStage::IsAllBoxesFullyUnpacked() const {
    // A stage without boxes counts as unpacked, since `all_of` is true for an empty list.
    return std::ranges::all_of(
        _boxes, [](const auto& box) { return box->NotOpenedPremiumBox() || box->FullyUnpackedAndHidden(); });
}

void UnpackingStage::ValidateLevelAndShowCompleteButtonIfNeeded(const Stuff* snapped) {
    constexpr float markInterval = 0.25f;
    // This is called after nearly every event, so it has to do nothing while boxes remain, and
    // nothing once the stage is being completed.
    if (IsCompleting() || !IsAllBoxesFullyUnpacked()) return;
    // Until this line is reached the hint stays off, because the field starts as false. From here
    // on it depends on the result of the latest marking.
    _canShowHint = !MarkVisibleStuff(snapped, markInterval);
    ShowCompleteButton(true);
}

void UnpackingStage::UpdateStageProgress(bool firstTime) const {
    // With boxes of 6 and 4 items and 3 items still inside, the bar shows 7 of 10. When the boxes
    // are gone `total` stays 10, and 2 misplaced items make it 8 of 10. Premium boxes and premium
    // items count in neither phase.
    int total = 0, left = 0;
    for (const auto& box : _boxes) {
        if (box->PremiumBox) continue;
        total += box->InitialStuffCount();
        left += box->CurrentStuffCount();
    }
    // Once the boxes are gone, the bar shows the share of correctly placed items.
    if (IsAllBoxesFullyUnpacked())
        left = static_cast<int>(std::ranges::count_if(_stuffs, [](const auto& stuff) {
            return !stuff->PremiumStuff && Room::IsActiveInRoom(stuff->Owner()) && !stuff->IsOnValidPlace();
        }));
    ShowProgress(CalculateProgress(total - left, total), firstTime);
}

/// A waste basket takes only what belongs there.
static bool IsThrownAway(const Stuff& stuff) { return stuff.IsSnapped() && As<TrashShelf>(stuff.CurrentSnap()->shelf); }

UnpackingStage::Quality UnpackingStage::CalculateQuality() const {
    Quality quality;
    int total = 0, valid = 0;
    for (const auto& stuff : _stuffs) {
        // Items that aren't active in a room are judged apart. Premium ones are left out of the
        // total; others count as valid only if they were thrown away. The rest lower the
        // percentage without being listed as invalid. With 8 items placed well, 1 in the basket
        // and 1 misplaced, the result is 9 of 10.
        if (!Room::IsActiveInRoom(stuff->Owner())) {
            if (stuff->PremiumStuff) continue;
            valid += IsThrownAway(*stuff);
        } else if (stuff->Owner().IsActiveInHierarchy() ? stuff->IsValidPlaceForAnalytics() : stuff->IsOnValidPlace()) {
            ++valid;
        } else {
            quality.Invalid.push_back(stuff);
        }
        ++total;
    }
    quality.Percent = CalculateQualityPercent(valid, total);
    return quality;
}

// The player's moves.

void UnpackingStage::OnBoxClicked(Box&) {
    if (++_tapsCounter == 1) TrackFirstLevelStep("tap_unpacking");
}

void UnpackingStage::OnBoxUnpacked(Box& box) {
    ValidateLevelAndShowCompleteButtonIfNeeded(nullptr);
    if (IsAllBoxesFullyUnpacked()) TrackFirstLevelStep("finish_unpacking");
    // The counter goes up with every box, but only the first two are tracked.
    if (++_boxCounter <= 2) TrackSecondLevelStep(_boxCounter == 1 ? "2lvl_first_box" : "2lvl_second_box");
    StageServices::PlayHaptic(framework::HapticFeedbackType::Success);
    AnalyticsHelper::TrackBoxUnpacked(box.GetValidBoxStuffCountForAnalytics(), box.InitialStuffCount(),
                                      StageServices::LevelName(), box.Name());
    UpdateStageProgress(false);
    StageServices::ShowInterstitial("ad_interstitial_open_box");
    InvokePlayerAction(true, false, box.GetTransform().Position());
}

void UnpackingStage::OnStuffSnapped(Stuff& stuff, bool playFeedbacks) {
    // The validity has to be fresh before the calls below, since the progress and the reported
    // player action both read it.
    stuff.CalculateIsOnValidPlace();
    ValidateLevelAndShowCompleteButtonIfNeeded(&stuff);
    UpdateStageProgress(false);
    PlaySnapInterstitialIfNeeded("ad_interstitial_stuff_snap");
    if (playFeedbacks) PlaySnapFeedbacks(stuff, IsAllBoxesFullyUnpacked());
    InvokePlayerAction(stuff.IsOnValidPlace(), false, stuff.GetTransform().Position());
    if (++_stuffSnapCounter == 1) TrackFirstLevelStep("first_object_unpacking");
}

// A valid place is tried first, and the closest possible shelf only if that fails, so an item may
// end up in a wrong place rather than in none.
void UnpackingStage::OnStuffLost(Stuff& stuff) {
    // The offer of a premium box shows its first item on the HUD, which may lie below the room.
    if (!stuff.Owner().InParents<Level>()) return;
    // A full toy box pushes toys out.
    if (!stuff.SnapToResult(stuff.TargetPlaces().FindValidSnap(stuff, true, false))) stuff.SnapToClosestPossibleShelf();
}

void UnpackingStage::OnPremiumBoxGifted(Box&) {
    for (const auto& stuff : _stuffs) stuff->ShowAsValid();
    // There is a new box to deal with, so the button goes away until a later check finds
    // everything unpacked again.
    ShowCompleteButton(false);
}

void UnpackingStage::CompleteStage() {
    constexpr float markInterval = 0.1f, zoomTime = 1;
    TrackFirstLevelStep("result_screen");
    // Whoever paid for a premium box now could no longer place its items.
    StageServices::Hud().HidePremiumBoxPopup();
    // A box that is its own lock waits for itself, so a premium box that is still closed can't be
    // opened during the ending.
    for (const auto& box : _boxes)
        if (box->NotOpenedPremiumBox()) box->lockBox = box;
    const float markTime = Rate(markInterval);
    const RoomCamera* camera = GetLevel().RoomCamera();
    // A negative percentage doesn't count as a mistake, so only 0 to 99 does.
    const bool hasMistakes = QualityPercent() >= 0 && QualityPercent() < 100;
    // Without a camera, or with a fixed one and no mistakes to look at, there is nothing to wait
    // for. Otherwise the ending waits for the marks and for one more second of zooming.
    if (!camera || (camera->StaticCamera && !hasMistakes)) return FinishAfter(0);
    ShowWholeRoom();
    FinishAfter(markTime + zoomTime);
}

void UnpackingStage::ForDebugConsole_TryToAutoComplete(int, bool almostComplete) {
    GetLevel().InEveryRoom([&](const Room& room) {
        std::vector<AbstractShelf*> shelves = GetLevel().Owner().AllBelow<AbstractShelf>();
        const auto place = [&](Stuff& stuff) {
            return stuff.Debug_TrySnapToAnyValidPlace() || TryToSnapToRandomShelf(stuff, shelves);
        };
        for (const auto& box : _boxes) {
            if (box->PremiumBox || !box->Owner().IsActive() || !IsInRoom(*box, &room)) continue;
            box->OpenWithoutAnimation();
            // The item shown last has left the box but may still wait for a place, so it is
            // handled apart from those inside.
            if (Stuff* waiting = box->LastShownStuff()) place(*waiting);
            // The loop works on its own list, because `RemoveStuff` changes the contents of the
            // box on the way.
            StuffList items = box->Stuff();
            if (items.empty()) box->ShowNextStuff();
            // One item stays in each box that has any, so of 4 items 3 are placed and the tester
            // can finish by hand.
            if (almostComplete && !items.empty()) items.pop_back();
            for (const auto& stuff : items) {
                stuff->Owner().SetActive(true);
                // The item starts from where its box stands. If no place is found it is hidden
                // again and remains in the box.
                stuff->GetTransform().SetPosition(box->GetTransform().Position());
                if (place(*stuff))
                    box->RemoveStuff(*stuff);
                else
                    stuff->Owner().SetActive(false);
            }
        }
    });
}

REGISTER_TYPE(UnpackingStage)

}  // namespace game

/*
 * Runs a stage in which items leave a line and find places in the room. The setup counts the items
 * on the line and collects those of the whole stage; the line is then laid out once, either after
 * a save was loaded or when the stage starts to run. From then on each snap clears away emptied
 * carriers, moves the line up, checks the items again, and updates the complete button and the
 * progress.
 */
#include "game/level/stages/sorting/SortingStage.h"

#include "engine/core/ScopeExit.h"
#include "engine/data/Types.h"
#include "engine/scene/Transform.h"
#include "framework/extensions/SceneSearch.h"
#include "game/level/items/input/RoomCamera.h"
#include "game/level/items/input/UserInputController.h"
#include "game/level/items/shelves/ContainerShelf.h"
#include "game/level/items/shelves/GridShelf.h"
#include "game/level/items/shelves/PhysicsContainerShelf.h"
#include "game/level/items/shelves/StuffLine.h"
#include "game/level/items/shelves/TrashShelf.h"
#include "game/level/items/stuff/PhysicsStuff.h"
#include "game/level/items/stuff/StackableStuff.h"
#include "game/level/items/stuff/Stuff.h"
#include "game/level/items/stuff/StuffTargetPlaces.h"
#include "game/level/stages/Level.h"
#include "game/level/stages/StageRules.h"
#include "game/level/stages/StageServices.h"
#include "game/level/stages/room/Door.h"
#include "game/level/stages/room/RoomProgressPanel.h"
#include "game/level/stages/sorting/AutoSort.h"

#include <algorithm>

namespace game {

StuffLine* SortingStage::Line() const { return _stuffLine.Get(); }

// Setting up.

void SortingStage::OnAwakeStage() {
    _trash = &engine::SceneObject::New("special_trash_shelf", Owner()).Add<TrashShelf>();
    for (Door* door : Owner().AllBelow<Door>())
        door->CanBeBlockedByOtherDynamicObject = door->CanBeBlockedByStuffAndBox = false;
}

void SortingStage::OnInitStageBeforeLoadFromSave() {
    // A line without a shelf is dropped here, so that the code below needs to test only
    // `_stuffLine` before it uses `Shelf()`.
    if (_stuffLine && !_stuffLine->Shelf()) _stuffLine = nullptr;
    // This is counted before a save is applied, so progress after loading is still measured
    // against the full line and not against what was left of it.
    if (_stuffLine)
        _initialLineStuffCount = static_cast<int>(_stuffLine->Owner().AllBelow<Stuff>().size());
    else
        framework::LogError("The sorting stage has no line with a grid shelf", Owner());
    _stuffs = FindStageContent<Stuff>();
}

void SortingStage::InitAfterLoadFromSave() {
    // Both loading and `OnRunStage` come here. `std::exchange` returns the old flag, so the first
    // call does the work and any later one returns at once.
    if (std::exchange(_isLineLaidOut, true)) return;
    for (const auto& container : FindStageContent<PhysicsContainerShelf>()) {
        // Only containers carried by an item are remembered: `HideEmptyPhysicsContainerStuff`
        // throws that item away once its container is empty.
        if (container->Owner().InParents<Stuff>()) _physicsContainersStuff.push_back(container);
        container->InitAfterLoadFromSave();
    }
    if (_stuffLine) _stuffLine->InitAfterLoadFromSave();
}

void SortingStage::OnRunStage() {
    InitAfterLoadFromSave();
    // The previous setting is kept, because `OnCleanUpAfterComplete` has to put it back for
    // whatever follows this stage.
    if (UserInputController* input = GetLevel().UserInput())
        _userInputEnableInvalidStuffMode = std::exchange(input->EnableInvalidStuffMode, true);
    AcceptAnyPlaceIfUnrated();
    PrepareShelves();
    if (_static)
        for (Stuff* stuff : _static->Owner().AllBelow<Stuff>())
            if (stuff->ParentID().empty()) stuff->SnapToClosestPossibleShelf();
    WatchItems();
    // With a line that is empty from the start, as after loading a nearly finished stage, no
    // further snap may come to bring up the button.
    if (IsLineEmpty()) ValidateLevelAndShowCompleteButton(nullptr);

    RoomProgressPanel& panel = StageServices::Progress();
    panel.StartNewProgressWithIcon(RoomProgressPanel::Icon::Box);
    panel.ShowPopup(RoomProgressPanel::Popup::Sorting);
    const float progress = UpdateStageProgress(true);
    panel.ShowStarsAnimation();
    if (progress <= 0) TutorialsShouldBeShown(1);
}

void SortingStage::OnCleanUpAfterComplete() {
    if (UserInputController* input = GetLevel().UserInput())
        input->EnableInvalidStuffMode = _userInputEnableInvalidStuffMode;
    UnwatchItems();
}

// Progress and quality.

bool SortingStage::IsOnLine(const Stuff& stuff) const {
    // This asks about the scene hierarchy, not about distance, so an item inside a container that
    // is still on the line counts as on the line too.
    return _stuffLine && stuff.GetTransform().IsBelow(_stuffLine->Shelf()->GetTransform());
}

bool SortingStage::IsLineEmpty() const { return !_stuffLine || _stuffLine->IsEmpty(); }

float SortingStage::UpdateStageProgress(bool firstTime) const {
    // With 20 items at first and 5 still on the line, the progress is that of 15 out of 20.
    // Whether the 15 are placed correctly doesn't matter here.
    const auto left = std::ranges::count_if(_stuffs, [this](const auto& stuff) { return IsOnLine(*stuff); });
    const float progress = CalculateProgress(_initialLineStuffCount - static_cast<int>(left), _initialLineStuffCount);
    ShowProgress(progress, firstTime);
    return progress;
}

SortingStage::Quality SortingStage::CalculateQuality() const {
    Quality quality;
    // An item left on the line is a mistake whatever its place says. With 10 items, one misplaced
    // and one on the line, the percentage is worked out from 8 of 10.
    for (const auto& stuff : _stuffs)
        if (!stuff->IsValidPlaceForAnalytics() || IsOnLine(*stuff)) quality.Invalid.push_back(stuff);
    const auto total = static_cast<int>(_stuffs.size());
    quality.Percent = CalculateQualityPercent(total - static_cast<int>(quality.Invalid.size()), total);
    return quality;
}

void SortingStage::ValidateLevelAndShowCompleteButton(const Stuff* snapped) {
    constexpr float markInterval = 0.2f;
    MarkVisibleStuff(snapped, markInterval);
    ShowCompleteButton(true);
}

void SortingStage::CompleteStage() {
    constexpr float markInterval = 0.05f;
    FinishAfter(Rate(markInterval));
}

// The player's moves.

void SortingStage::OnStuffSnapped(Stuff& stuff, bool playFeedbacks) {
    // `ForDebugConsole_TryToAutoComplete` moves many items in a row and does the updates itself,
    // once, at its end.
    if (_debugPlacementInProgress) return;
    // An emptied carrier may still be on the line itself, so it goes before the line moves up and
    // before `IsLineEmpty` is asked.
    HideEmptyPhysicsContainerStuff();
    if (_stuffLine) _stuffLine->MoveStuffToScreenIfPossible();
    stuff.CalculateIsOnValidPlace();
    if (IsLineEmpty()) {
        ValidateLevelAndShowCompleteButton(&stuff);
    } else {
        ShowCompleteButton(false);
        // One move can make or break the group of another item, so every active item is checked
        // again, not just the one that was snapped.
        for (const auto& other : _stuffs)
            if (other->Owner().IsActiveInHierarchy()) other->CalculateIsOnValidPlace();
    }
    ShowEmojiIfNeeded(stuff);
    UpdateStageProgress(false);
    PlaySnapInterstitialIfNeeded("ad_interstitial_stuff_snap_sorting");
    if (playFeedbacks) PlaySnapFeedbacks(stuff, IsLineEmpty());
    InvokePlayerAction(stuff.IsOnValidPlace(), false, stuff.GetTransform().Position());
}

void SortingStage::OnStuffLost(Stuff& stuff) {
    if (_stuffLine) _stuffLine->InsertLostStuff(stuff);
}

void SortingStage::HideEmptyPhysicsContainerStuff() {
    for (const auto& container : _physicsContainersStuff) {
        if (!container->Owner().IsActiveInHierarchy() || container->GetTransform().ChildCount() > 0) continue;
        // Only containers with a parent item were put in the list, so the result is used without a
        // null check.
        Stuff& carrier = *container->Owner().InParents<Stuff>();
        SnapSettings settings = SnapSettings::LookForHint();
        carrier.SnapToResult(_trash->LookForSnap({}, carrier, settings));
    }
}

/// Whether the item has just completed a pair, a group, a row of slots or a stack of its kind.
static bool CompletesSomething(const Stuff& stuff) {
    if (stuff.TargetPlaces().HasGroupOrPair()) return stuff.TargetPlaces().AllGroupIsValid();
    // The item must be snapped by now, since its snap is used unchecked. `ShowEmojiIfNeeded`
    // therefore asks for a valid place first.
    const engine::Ref<IShelf>& place = stuff.CurrentSnap()->shelf;
    if (const auto container = As<ContainerShelf>(place)) return container->StuffGroupIsCompleteAndValid(stuff);
    const auto stack = As<StackableStuff>(place);
    return stack && (stack->Quality_SameMaterialStack || stack->Quality_SameMeshStack);
}

void SortingStage::ShowEmojiIfNeeded(const Stuff& stuff) const {
    if (stuff.IsOnValidPlace() && !IsOnLine(stuff) && CompletesSomething(stuff)) ShowEmojiForStuff(stuff, true);
}

float SortingStage::EmojiScale() const {
    const RoomCamera* camera = GetLevel().RoomCamera();
    return camera ? camera->EmojiScale() : 1;
}

void SortingStage::ForDebugConsole_TryToAutoComplete(int, bool) {
    if (!_stuffLine) return;
    const engine::SceneObject& level = GetLevel().Owner();
    std::vector<AbstractShelf*> shelves = level.AllBelow<AbstractShelf>();
    // Without this, the random placing below could put items straight back on the line.
    std::erase(shelves, _stuffLine->Shelf());
    // The list is taken before anything moves, because each successful placement takes an item out
    // from below the shelf.
    const std::vector<Stuff*> items = _stuffLine->Shelf()->Owner().AllBelow<Stuff>();
    {
        _debugPlacementInProgress = true;
        // The flag is reset even if placing throws; otherwise `OnStuffSnapped` would ignore every
        // later move of the player.
        const engine::ScopeExit restore([this] { _debugPlacementInProgress = false; });
        AutoSort::PlaceGroups(items, level.AllBelow<ContainerShelf>(), shelves);
        for (Stuff* stuff : items) {
            if (!IsOnLine(*stuff) || stuff->GetExtension<PhysicsStuff>()) continue;
            // A valid place may be on the line itself, so a successful snap doesn't prove that the
            // item has left it.
            if (!stuff->Debug_TrySnapToAnyValidPlace() || IsOnLine(*stuff)) TryToSnapToRandomShelf(*stuff, shelves);
        }
        _stuffLine->MoveStuffToScreenIfPossible();
    }
    if (IsLineEmpty()) ValidateLevelAndShowCompleteButton(nullptr);
    UpdateStageProgress(false);
}

REGISTER_TYPE(SortingStage)

}  // namespace game

/*
 * Lets the player put loose items onto shelves, marks the misplaced ones and offers to finish once
 * everything is placed. `Start` prepares furniture, shelves, lines and boxes, then subscribes to
 * the events of each item; every later snap or loss comes back through a handler that decides anew
 * about the complete button. `Update` measures the time without a move and leads to a hint for the
 * item that `NextToTidy` picks. `_lyingAbout` keeps the cells taken under items that were unplaced
 * at the start, until their first move.
 */
#include "game/level/stages/PracticeStage.h"

#include "engine/assets/Resources.h"
#include "engine/core/Time.h"
#include "engine/data/Types.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Canvas.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/feedbacks/Announcer.h"
#include "game/core/feedbacks/FeedbacksLibrary.h"
#include "game/core/flow/GameManager.h"
#include "game/hud/GameHudManager.h"
#include "game/level/items/hints/StuffBadges.h"
#include "game/level/items/hints/StuffHint.h"
#include "game/level/items/input/RoomCamera.h"
#include "game/level/items/shelves/GridShelf.h"
#include "game/level/items/shelves/IShelf.h"
#include "game/level/items/shelves/PhysicsContainerShelf.h"
#include "game/level/items/shelves/StuffLine.h"
#include "game/level/items/stuff/Stuff.h"
#include "game/level/items/stuff/StuffTargetPlaces.h"
#include "game/level/items/stuff/StuffWrapper.h"
#include "game/level/stages/Level.h"
#include "game/level/stages/room/Furniture.h"

#include <algorithm>

namespace game {

void PracticeStage::Awake() {
    // Before the level puts everything where it stood.
    for (StuffWrapper* wrapper : Owner().AllBelow<StuffWrapper>()) wrapper->CreateOriginalObject();
}

void PracticeStage::Start() {
    for (auto* furniture : Owner().AllBelow<Furniture>()) furniture->OccupyShelfs();
    for (auto* shelf : Owner().AllBelow<GridShelf>()) shelf->ApplyHoles();
    for (auto* line : Owner().AllBelow<StuffLine>()) line->InitAfterLoadFromSave();
    for (auto* box : Owner().AllBelow<PhysicsContainerShelf>()) box->InitAfterLoadFromSave();
    // Subscribing comes after the set-up above, so a snap raised during it doesn't reach
    // `OnSnapped` and is neither sounded nor commented on.
    for (Stuff* stuff : Owner().AllBelow<Stuff>()) {
        stuff->Snapped.Add(this, &PracticeStage::OnSnapped);
        stuff->Lost.Add(this, &PracticeStage::OnLost);
        stuff->DragStarted.Add(this, &PracticeStage::OnDragStarted);
        // What still lies about has no place, but nothing is to be put into it.
        if (!stuff->IsSnapped())
            _lyingAbout[stuff] =
                GridShelf::TryToOccupyAreaInCloseShelf(stuff->GetTransform(), stuff->GetVisibleBounds(), 0.5f);
    }
    // No handler has run for the starting state, so the marks and the button are set here once.
    MarkWrongPlaces();
    OfferToComplete();
    if (RoomCamera* camera = Level::Current()->Camera()) camera->ZoomToFitRoomBounds(0);
    ShowMoveHint();
}

void PracticeStage::ShowMoveHint() const {
    const GameSaveData* save = GameSaveData::Instance();
    GameHudManager* hud = GameHudManager::Instance();
    Stuff* stuff = NextToTidy();
    if (hud && stuff && save && save->CompletedLevelsCount() == 0) hud->ShowMoveHint(*stuff);
}

void PracticeStage::ForDebugConsole_TryToAutoComplete(int, bool almostComplete) {
    // Picked before the loop, so the item to be left over stays the same while the others move.
    // When it is null, no item is spared.
    Stuff* last = almostComplete ? NextToTidy() : nullptr;
    for (Stuff* stuff : Owner().AllBelow<Stuff>())
        if (stuff != last && !stuff->IsOnValidPlace() && !stuff->IsDragged()) stuff->Debug_TrySnapToAnyValidPlace();
}

void PracticeStage::Complete() {
    // The picture is a memory: it shows the room, and nothing that was said about it.
    if (_hint) _hint->SetActive(false);
    for (Stuff* stuff : Owner().AllBelow<Stuff>()) stuff->ShowAsValid();
    if (RoomCamera* camera = Level::Current()->Camera()) _photo = &engine::Sprite::New(camera->MakeRoomPhoto({}));
    GameManager::Instance()->CompleteLevel(true, _photo, -1, false);
}

// Marks and the button follow each snap, also a silent one; only the sound and the comment depend
// on `playFeedbacks`. `LeaveSpot` also covers an item that is snapped without a drag.
void PracticeStage::OnSnapped(Stuff& stuff, bool playFeedbacks) {
    LeaveSpot(stuff);
    for (auto* line : Owner().AllBelow<StuffLine>()) line->MoveStuffToScreenIfPossible();
    MarkWrongPlaces();
    OfferToComplete();
    if (!playFeedbacks) return;
    if (const Feedback* snap = FeedbacksLibrary::Instance().StuffSnaps()) snap->Play();
    Comment(stuff);
}

// A right item is praised only if it leaves no other wrong; otherwise nothing is said.
void PracticeStage::Comment(Stuff& stuff) const {
    GameHudManager* hud = GameHudManager::Instance();
    if (!hud) return;
    if (!stuff.CalculateIsOnValidPlace()) {  // what is thrown away is not among those that were marked
        hud->Announcer()->ShowBad();
        hud->ShowInvalidStuffBadge(stuff);
    } else if (std::ranges::all_of(Owner().AllBelow<Stuff>(), &Stuff::IsOnValidPlace)) {
        hud->Announcer()->ShowGood();
    }
}

void PracticeStage::OnDragStarted(Stuff& stuff) {
    _quietSince = 0;
    LeaveSpot(stuff);
}

void PracticeStage::LeaveSpot(Stuff& stuff) {
    if (GameHudManager* hud = GameHudManager::Instance()) hud->HideMoveHint();
    // `extract` removes the entry, so the cells are freed once at most. For an item without an
    // entry the handle is empty and nothing happens.
    if (auto cells = _lyingAbout.extract(&stuff)) GridShelf::TryToFreeArea(cells.mapped());
}

void PracticeStage::MarkWrongPlaces() {
    // One item can make others right or wrong: a pair, a shelf for one kind of thing.
    for (Stuff* stuff : Owner().AllBelow<Stuff>()) {
        if (!stuff->IsSnapped() || stuff->IsDragged()) continue;
        // What still lies on the line is for the player to sort: nobody has put it wrong.
        const bool isWrong = !stuff->CalculateIsOnValidPlace() && !stuff->Owner().InParents<StuffLine>();
        // The finger has taken the outline off, also of what is as wrong as before.
        if (isWrong) stuff->ShowAsInvalid();
        // Only an item that still shows the mark is reset; the others are left alone.
        if (!isWrong && stuff->ShownAsInvalid()) stuff->ShowAsValid();
    }
}

void PracticeStage::OnLost(Stuff& stuff) {
    auto* line = Owner().Below<StuffLine>();
    // The line gets the first chance; without one, or if it refuses, the item returns to its
    // starting position.
    if (!line || !line->InsertLostStuff(stuff)) stuff.RestoreStartLevelPosition();
    OfferToComplete();
}

void PracticeStage::OfferToComplete() {
    GameHudManager* hud = GameHudManager::Instance();
    if (!hud) return;
    // `all_of` holds for an empty range, so a room without a line depends on its items alone.
    if (std::ranges::all_of(Owner().AllBelow<StuffLine>(), &StuffLine::IsEmpty) &&
        std::ranges::all_of(Owner().AllBelow<Stuff>(), &Stuff::IsSnapped))
        hud->ShowCompleteButton(this, [this] { Complete(); });
    else
        hud->HideCompleteButton();
}

void PracticeStage::Update() {
    _quietSince += engine::Time::Delta();
    // The time runs from the start of the last drag, not its end: with 8 seconds, a drag of 3
    // leaves 5 until the hint.
    if (_quietSince >= _hintAfter) ShowHint();
}

Stuff* PracticeStage::NextToTidy() const {
    // What the player has just put down wrong is on his mind.
    const auto putWrongAt = [](const Stuff& stuff) { return stuff.ShownAsInvalid() ? stuff.LastSnapTime() : 0; };
    Stuff* next = nullptr;
    for (Stuff* stuff : Owner().AllBelow<Stuff>()) {
        if (stuff->IsOnValidPlace() || stuff->IsDragged() || !stuff->CanBeDraggedNow()) continue;
        // Items not marked wrong count as 0. Of two marked ones snapped at 12 and 30, the latter
        // wins; on a tie the one found first stays.
        if (!next || putWrongAt(*stuff) > putWrongAt(*next)) next = stuff;
    }
    return next;
}

void PracticeStage::ShowHint() {
    // Reset even if no hint can be shown, so the next try waits the full time instead of coming in
    // every frame.
    _quietSince = 0;
    Stuff* stuff = _hint ? nullptr : NextToTidy();
    const auto pattern = engine::Resources::Load<engine::SceneObject>("StuffHint");
    if (!stuff || !pattern) return;
    const auto snap = stuff->TargetPlaces().FindValidSnap(*stuff, false, true);
    const AbstractTargetPlace* place = snap ? nullptr : stuff->TargetPlaces().GetRandomValidSuitableShelf(*stuff);
    // Past this check, `place` is set whenever `snap` is empty, which the choice of transform
    // below relies on.
    if (!snap && !place) return;
    _hint = &Clone(*pattern, &Owner());
    FeedbacksLibrary::Instance().UseHint.Play();
    _hint->Get<StuffHint>()->ShowHint(*stuff, snap ? snap->shelf->ShelfTransform() : place->GetTransform(), snap);
}

REGISTER_TYPE(PracticeStage)

}  // namespace game

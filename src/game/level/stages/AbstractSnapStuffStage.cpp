/*
 * Checks whether the visible items stand on valid places, and chooses and shows hints for
 * misplaced ones. IsHintCandidate is the test behind both HasHintCandidate and ShowBestStuffHint,
 * so the two agree on which items qualify. From the candidates IsHintedBefore picks the best, and
 * ShowHintForStuff then shows its room, looks for a target and clones the hint under the level.
 */
#include "game/level/stages/AbstractSnapStuffStage.h"

#include "engine/assets/Resources.h"
#include "engine/scene/Transform.h"
#include "game/core/analytics/AnalyticsHelper.h"
#include "game/core/feedbacks/FeedbacksLibrary.h"
#include "game/hud/controls/RoomButton.h"
#include "game/level/items/hints/StuffHint.h"
#include "game/level/items/shelves/AbstractTargetPlace.h"
#include "game/level/items/shelves/IShelf.h"
#include "game/level/items/stuff/Stuff.h"
#include "game/level/items/stuff/StuffTargetPlaces.h"
#include "game/level/stages/Level.h"
#include "game/level/stages/StageRules.h"
#include "game/level/stages/StageServices.h"
#include "game/level/stages/room/Room.h"

#include <functional>

namespace game {

// Null when there is no snap, when the snap has no shelf, or when the shelf's object is no target
// place.
static AbstractTargetPlace* PlaceOf(const SnapResult* snap) {
    return snap && snap->shelf ? snap->shelf->ShelfTransform().Get<AbstractTargetPlace>() : nullptr;
}

void AbstractSnapStuffStage::PlaySnapInterstitialIfNeeded(const std::string& placement) {
    StageServices::CountSnapForAds(_snapsCounter, placement);
}

bool AbstractSnapStuffStage::ValidateVisibleStuff(const StuffList& items, bool showInvalidOutline) {
    bool allAreValid = true;
    for (const auto& stuff : items) {
        if (!stuff->Owner().IsActiveInHierarchy() || stuff->IsDragged()) continue;
        // Goes on after the first failure, because the loop also sets the outline of each item.
        if (stuff->CalculateIsOnValidPlace()) {
            stuff->ShowAsValid();
            continue;
        }
        allAreValid = false;
        if (showInvalidOutline && stuff->InvalidStateCanBeShown) stuff->ShowAsInvalid();
    }
    return allAreValid;
}

// The last condition leaves out an item that has no current snap, or whose shelf is no target
// place.
static bool IsHintCandidate(const engine::Ref<Stuff>& stuff) {
    // What lies in a cup is right once the cup is.
    return !stuff->IsOnValidPlace() && !stuff->HintIsShownRightNow && !stuff->DraggedWithRootStuff &&
           PlaceOf(stuff->CurrentSnap());
}

bool AbstractSnapStuffStage::HasHintCandidate(const StuffList& items) {
    return std::ranges::any_of(items, IsHintCandidate);
}

Stuff* AbstractSnapStuffStage::ShowBestStuffHint(const StuffList& items) {
    StuffList candidates = items;
    std::erase_if(candidates, std::not_fn(IsHintCandidate));
    return ShowBestFromPossibleHints(candidates);
}

Stuff* AbstractSnapStuffStage::ShowBestFromPossibleHints(const StuffList& candidates) {
    // An empty list has to be caught here, because min_element would return its end, which can't
    // be dereferenced.
    if (!CanShowHint() || candidates.empty()) return nullptr;
    const Room* activeRoom = GetLevel().ActiveRoom();
    // Items are compared by their last snap time and by whether they are in the shown room;
    // between equals, the earlier one in the list wins.
    Stuff& best = **std::ranges::min_element(candidates, IsHintedBefore, [&](const auto& stuff) {
        return HintCandidate{stuff->LastSnapTime(), stuff->Room() == activeRoom};
    });
    ShowHintForStuff(best, true);
    FeedbacksLibrary::Instance().UseHint.Play();
    AnalyticsHelper::TrackHintUse(best.Name(), StageServices::LevelName());
    return &best;
}

void AbstractSnapStuffStage::ShowHintForStuff(Stuff& stuff, bool moveCameraToStuff) {
    Level& level = GetLevel();
    // The item's room comes first, because the search sees only the places of the shown room.
    if (stuff.Room() && stuff.Room() != level.ActiveRoom()) level.ShowRoom(*stuff.Room());
    const auto snap = stuff.TargetPlaces().FindValidSnap(stuff, false, true);
    // Without a valid snap, a random suitable shelf still gives the hint a target, and the snap is
    // passed on empty.
    const AbstractTargetPlace* place = snap ? PlaceOf(&*snap) : stuff.TargetPlaces().GetRandomValidSuitableShelf(stuff);
    const auto pattern = engine::Resources::Load<StuffHint>("StuffHint");
    if (!place || !pattern) return;
    if (moveCameraToStuff) level.MakeStuffVisibleOnCamera(stuff);
    const RoomButton* button = level.FindRoomButton(place->GetTargetRoom());
    engine::Clone(*pattern, &level.Owner())
        .ShowHint(stuff, place->GetTransform(), snap, button ? &button->GetTransform() : nullptr);
}

}  // namespace game

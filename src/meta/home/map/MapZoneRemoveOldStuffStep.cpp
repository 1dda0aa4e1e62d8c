/*
 * Runs the clearing of a zone's old things on the home map by driving a PackingSession over the
 * boxes, items and furniture below the step's object. InitStep builds the session and hides the
 * boxes and items; StartStep shows them, locks the rest of the map and begins the session;
 * CleanUpAfterCompleteStep ends it and undoes the locks. InitStep has to come first, since
 * StartStep, AlreadyFinished and the cleanup use the session without a check. The object's own
 * active flag tells whether the step is still to be done, and a static reference to the last
 * started step serves the skip.
 */
#include "meta/home/map/MapZoneRemoveOldStuffStep.h"

#include "engine/core/StaticState.h"
#include "engine/data/Types.h"
#include "engine/render/Camera.h"
#include "framework/extensions/SceneSearch.h"
#include "game/core/analytics/AnalyticsHelper.h"
#include "game/core/data/GameSaveData.h"
#include "game/economy/gifts/HomeScreenBox.h"
#include "game/hud/GameHudManager.h"
#include "game/hud/tutorials/TutorialController.h"
#include "game/hud/tutorials/level/AbstractTutorial.h"
#include "game/level/items/stuff/Stuff.h"
#include "game/level/stages/StageServices.h"
#include "game/level/stages/packing/PackBox.h"
#include "game/level/stages/packing/PackingSession.h"
#include "game/level/stages/packing/RemovableFurniture.h"
#include "meta/home/map/HomeMap.h"
#include "meta/home/screen/MapProgressBar.h"

namespace home {

using game::PackBox;
using game::RemovableFurniture;
using game::Stuff;

/// A reference, so that a home that is closed in mid-step offers no skip afterwards.
static engine::StaticState<engine::Ref<MapZoneRemoveOldStuffStep>> runningStep;

template <class T>
static std::vector<engine::Ref<T>> RefsBelow(const engine::Component& root) {
    const std::vector<T*> all = root.Owner().AllBelow<T>();
    return {all.begin(), all.end()};
}

// The cast gives null for a shelf that is no box, so an item snapped elsewhere still counts as
// loose.
static bool IsInPackBox(const Stuff& stuff) {
    return stuff.IsSnapped() && dynamic_cast<const PackBox*>(stuff.CurrentSnap()->shelf.Get());
}

/// The room progress takes the place of the home's own bar.
static void SetRoomProgressVisible(bool visible) {
    if (auto* hud = game::GameHudManager::Instance()) hud->SetRoomProgressVisible(visible);
    if (auto* bar = framework::FindObjectInOpenScenes<MapProgressBar>(true)) bar->Owner().SetActive(!visible);
}

// Before and after.

void MapZoneRemoveOldStuffStep::InitStep() {
    const auto boxes = RefsBelow<PackBox>(*this);
    for (const auto& box : boxes) box->SetOutlineTargetStuff(true);
    _session = &Owner().Add<game::PackingSession>();
    _session->Init(boxes, RefsBelow<RemovableFurniture>(*this), RefsBelow<Stuff>(*this));
    _session->StuffSnapped.Add(this, &MapZoneRemoveOldStuffStep::OnStuffSnapped);
    _session->FurnitureRemoved.Add(this, &MapZoneRemoveOldStuffStep::OnFurnitureRemoved);
    for (const auto& stuff : _session->Stuffs()) {
        stuff->RestoreStartLevelPosition();
        stuff->RestoreStartLevelRotation();
    }
    // Comes after the session is set, because without one the call returns at once and nothing
    // would be hidden.
    SetTrashAndBoxesVisible(false);
}

void MapZoneRemoveOldStuffStep::SetTrashAndBoxesVisible(bool visible) {
    // An inactive step is over, so a late call can't bring its things back.
    if (!_session || !IsActive()) return;
    for (const auto& box : _session->PackBoxes()) box->Owner().SetActive(visible && !box->IsPackedAndRemoved);
    // Once the packing was skipped, loose items stay hidden even when the step is shown.
    for (const auto& stuff : _session->Stuffs())
        if (!IsInPackBox(*stuff)) stuff->Owner().SetActive(visible && !_session->IsPackingSkipped());
}

void MapZoneRemoveOldStuffStep::AlreadyFinished() {
    // Hiding has to precede switching off the step: SetTrashAndBoxesVisible does nothing on an
    // inactive one.
    SetTrashAndBoxesVisible(false);
    Owner().SetActive(false);
    for (const auto& box : _session->PackBoxes()) box->FreeSkotchPin();
}

void MapZoneRemoveOldStuffStep::StartStep(HomeMap& map) {
    *runningStep = this;
    _isStartedStep = true;
    // Fixed once per start, before the first TrackFirstTime reads it. With 1 completed level the
    // steps are tracked; with 0 or 2 they are not.
    _firstTimeUserCleanTrashInHome = game::GameSaveData::Instance()->CompletedLevelsCount() == 1;
    TrackFirstTime("house");
    LockRestOfMap(map);
    SetTrashAndBoxesVisible(true);
    for (const auto& box : _session->PackBoxes()) {
        if (box->IsPackedAndRemoved) continue;
        box->ShowBoxAndContent();
        box->OccupyShelfArea();
    }
    for (const auto& piece : _session->Removables()) piece->OccupyShelfArea();
    // Has to follow LockRestOfMap, whose search of the map can take in this step's own items and
    // disable them.
    for (const auto& stuff : _session->Stuffs()) stuff->SetEnabled(true);
    SetRoomProgressVisible(true);
    _session->Begin();
    game::TutorialController::Current().GameCamera = map.Camera();
    for (auto* tutorial : Owner().AllBelow<game::AbstractTutorial>()) tutorial->ShouldBeShown();
    map.ZoomTo(0.9f, true);
}

bool MapZoneRemoveOldStuffStep::IsCompleted() const { return _session->IsCompleted(); }

// Keeps lists of what it locks, from which the cleanup later unlocks the same items and boxes.
void MapZoneRemoveOldStuffStep::LockRestOfMap(HomeMap& map) {
    _visibleStuffBeforeStep = RefsBelow<Stuff>(map);
    for (const auto& stuff : _visibleStuffBeforeStep) stuff->SetEnabled(false);
    for (game::Box* box : map.Owner().AllBelow<game::HomeScreenBox>()) {
        // The box serves as its own lock; the cleanup sets this back to null.
        box->lockBox = box;
        _homeBoxes.emplace_back(box);
    }
}

void MapZoneRemoveOldStuffStep::CleanUpAfterCompleteStep() {
    _isStartedStep = false;
    SetRoomProgressVisible(false);
    _session->End();
    // The exchange empties the member list, so a second cleanup finds nothing to unlock.
    for (const auto& stuff : std::exchange(_visibleStuffBeforeStep, {})) stuff->SetEnabled(true);
    for (const auto& box : std::exchange(_homeBoxes, {})) box->lockBox = nullptr;
    Owner().SetActive(false);
}

void MapZoneRemoveOldStuffStep::OnDestroy() {
    // The HUD outlives the home.
    if (auto* hud = game::GameHudManager::Instance(); hud && _isStartedStep) hud->SetRoomProgressVisible(false);
}

// The player's moves.

void MapZoneRemoveOldStuffStep::OnStuffSnapped(Stuff&) {
    game::StageServices::CountSnapForAds(_snapsCounter, "ad_interstitial_stuff_depacking_meta");
}

void MapZoneRemoveOldStuffStep::OnFurnitureRemoved(RemovableFurniture&) {
    // With 3 pieces, the first removal tracks the start and the third the end. With a single
    // piece, one removal tracks both, the start first.
    const int count = _session->RemovedFurnitureCount();
    if (count == 1) TrackFirstTime("house_start_clean");
    if (count == std::ssize(_session->Removables())) TrackFirstTime("house_cleaned");
}

void MapZoneRemoveOldStuffStep::TrackFirstTime(const char* step) const {
    if (_firstTimeUserCleanTrashInHome) game::AnalyticsHelper::TrackTutorialStep(step);
}

// Skipping.

bool MapZoneRemoveOldStuffStep::CanSkipStep() {
    // The reference still names a step after its cleanup, so _isStartedStep has to be tested as
    // well.
    const MapZoneRemoveOldStuffStep* step = runningStep->Get();
    return step && step->_isStartedStep && step->_session->CanSkipPacking();
}

void MapZoneRemoveOldStuffStep::SkipRunningStep() {
    // Also guards the dereference below, as it passes only when there is a started step.
    if (!CanSkipStep()) return;
    game::TutorialController::Current().HideAll();
    MapZoneRemoveOldStuffStep& step = **runningStep;
    step._session->SkipPacking(step);
}

REGISTER_TYPE(MapZoneRemoveOldStuffStep)

}  // namespace home

#include "meta/home/map/MapZoneRemoveOldStuffStep.h"

#include "engine/core/StaticState.h"
#include "engine/data/Types.h"
#include "engine/render/Camera.h"
#include "engine/scene/Transform.h"
#include "framework/extensions/SceneSearch.h"
#include "game/core/analytics/AnalyticsHelper.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"
#include "game/core/effects/FXManager.h"
#include "game/core/feedbacks/FeedbacksLibrary.h"
#include "game/economy/gifts/HomeScreenBox.h"
#include "game/hud/GameHudManager.h"
#include "game/hud/tutorials/TutorialController.h"
#include "game/hud/tutorials/level/AbstractTutorial.h"
#include "game/level/items/grid/PhysicsHelper.h"
#include "game/level/items/stuff/Stuff.h"
#include "game/level/stages/StageServices.h"
#include "game/level/stages/packing/PackBox.h"
#include "game/level/stages/packing/RemovableFurniture.h"
#include "game/level/stages/room/RoomProgressPanel.h"
#include "meta/home/map/HomeMap.h"
#include "meta/home/screen/MapProgressBar.h"

#include <algorithm>

namespace home {

using game::PackBox;
using game::RemovableFurniture;
using game::RoomProgressPanel;
using game::Stuff;
namespace StageServices = game::StageServices;

/// A reference, so that a home that is closed in mid-step offers no skip afterwards.
static engine::StaticState<engine::Ref<MapZoneRemoveOldStuffStep>> runningStep;

template <class T>
static std::vector<engine::Ref<T>> RefsBelow(const engine::Component& root) {
    const std::vector<T*> all = root.Owner().AllBelow<T>();
    return {all.begin(), all.end()};
}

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
    _removables = RefsBelow<RemovableFurniture>(*this);
    _packBoxes = RefsBelow<PackBox>(*this);
    _stuffs = RefsBelow<Stuff>(*this);
    for (const auto& box : _packBoxes) {
        box->SetOutlineTargetStuff(true);
        box->InitBox();
    }
    // A box without items could never be packed.
    std::erase_if(_packBoxes, [](const auto& box) { return box->TargetStuff().empty(); });
    for (const auto& piece : _removables) piece->DisableTaps();
    for (const auto& stuff : _stuffs) {
        stuff->RestoreStartLevelPosition();
        stuff->RestoreStartLevelRotation();
    }
    SetTrashAndBoxesVisible(false);
}

void MapZoneRemoveOldStuffStep::SetTrashAndBoxesVisible(bool visible) {
    if (!IsActive()) return;
    for (const auto& box : _packBoxes) box->Owner().SetActive(visible && !box->IsPackedAndRemoved);
    for (const auto& stuff : _stuffs)
        if (!IsInPackBox(*stuff)) stuff->Owner().SetActive(visible);
}

void MapZoneRemoveOldStuffStep::AlreadyFinished() {
    SetTrashAndBoxesVisible(false);
    Owner().SetActive(false);
    for (const auto& box : _packBoxes) box->FreeSkotchPin();
}

void MapZoneRemoveOldStuffStep::StartStep(HomeMap& map) {
    *runningStep = this;
    _isStartedStep = true;
    _firstTimeUserCleanTrashInHome = game::GameSaveData::Instance()->CompletedLevelsCount() == 1;
    TrackFirstTime("house");
    LockRestOfMap(map);
    SetTrashAndBoxesVisible(true);
    for (const auto& box : _packBoxes) {
        if (box->IsPackedAndRemoved) continue;
        box->ShowBoxAndContent();
        box->OccupyShelfArea();
        box->Packed.Add(this, &MapZoneRemoveOldStuffStep::OnBoxPacked);
    }
    for (const auto& piece : _removables) piece->OccupyShelfArea();
    for (const auto& stuff : _stuffs) {
        stuff->SetEnabled(true);
        if (!stuff->IsSnapped()) stuff->RestoreStartLevelRotation();
        stuff->SearchSnapSettings.NotOverlapLayerMask = game::PhysicsHelper::PackStuffOverlapCheckLayerMask;
        stuff->SearchSnapSettings.StuffVisibilityTolerance = 0;
        stuff->Snapped.Add(this, &MapZoneRemoveOldStuffStep::OnStuffSnapped);
    }
    if (!_stuffs.empty()) {
        SetRoomProgressVisible(true);
        StageServices::Progress().StartNewProgressWithIcon(RoomProgressPanel::Icon::Box);
        StageServices::Progress().ShowPopup(RoomProgressPanel::Popup::Pack);
        UpdatePackingProgress();
    }
    Validate();
    game::TutorialController::Current().GameCamera = map.Camera();
    for (auto* tutorial : Owner().AllBelow<game::AbstractTutorial>()) tutorial->ShouldBeShown();
    map.ZoomTo(0.9f, true);
}

void MapZoneRemoveOldStuffStep::LockRestOfMap(HomeMap& map) {
    _visibleStuffBeforeStep = RefsBelow<Stuff>(map);
    for (const auto& stuff : _visibleStuffBeforeStep) stuff->SetEnabled(false);
    for (game::Box* box : map.Owner().AllBelow<game::HomeScreenBox>()) {
        box->lockBox = box;
        _homeBoxes.emplace_back(box);
    }
}

void MapZoneRemoveOldStuffStep::CleanUpAfterCompleteStep() {
    _isStartedStep = false;
    SetRoomProgressVisible(false);
    for (const auto& box : _packBoxes) {
        box->FreeShelfArea();
        box->Packed.Remove(this, &MapZoneRemoveOldStuffStep::OnBoxPacked);
    }
    for (const auto& piece : _removables) {
        piece->FreeShelfArea();
        piece->DisableTaps();
        piece->Removed.Remove(this, &MapZoneRemoveOldStuffStep::OnFurnitureRemoved);
    }
    for (const auto& stuff : _stuffs) stuff->Snapped.Remove(this, &MapZoneRemoveOldStuffStep::OnStuffSnapped);
    for (const auto& stuff : std::exchange(_visibleStuffBeforeStep, {})) stuff->SetEnabled(true);
    for (const auto& box : std::exchange(_homeBoxes, {})) box->lockBox = nullptr;
    Owner().SetActive(false);
}

void MapZoneRemoveOldStuffStep::OnDestroy() {
    // The HUD outlives the home.
    if (auto* hud = game::GameHudManager::Instance(); hud && _isStartedStep) hud->SetRoomProgressVisible(false);
}

// The player's moves.

void MapZoneRemoveOldStuffStep::Validate() {
    for (const auto& stuff : _stuffs) {
        if (!stuff->Owner().IsActiveInHierarchy()) continue;
        if (stuff->CalculateIsOnValidPlace())
            stuff->ShowAsValid();
        else if (stuff->InvalidStateCanBeShown)
            stuff->ShowAsInvalid();
    }
    if (!std::ranges::all_of(_packBoxes, [](const auto& box) { return box->IsPackedAndRemoved; })) return;
    if (!std::exchange(_removablesEnabled, true)) EnableRemovableFurniture();
    _isCompleted |= std::ranges::all_of(_removables, [](const auto& piece) { return piece->IsRemoved(); });
}

void MapZoneRemoveOldStuffStep::UpdatePackingProgress() const {
    std::size_t remaining = 0;
    for (const auto& box : _packBoxes) remaining += box->TargetStuff().size() + !box->IsPackedAndRemoved;
    const std::size_t total = _packBoxes.size() + _stuffs.size();
    StageServices::Progress().SetProgress(1 - static_cast<float>(remaining) / static_cast<float>(total));
}

void MapZoneRemoveOldStuffStep::EnableRemovableFurniture() {
    SetRoomProgressVisible(true);
    StageServices::Progress().StartNewProgressWithIcon(RoomProgressPanel::Icon::Furniture);
    StageServices::Progress().ShowPopup(RoomProgressPanel::Popup::RemoveFurniture);
    float delay = 0;
    for (const auto& piece : _removables) {
        piece->EnableTaps();
        piece->ShowRemovePin(delay);
        piece->Removed.Add(this, &MapZoneRemoveOldStuffStep::OnFurnitureRemoved);
        delay += 0.1f;
    }
}

void MapZoneRemoveOldStuffStep::OnStuffSnapped(Stuff& stuff, bool playFeedback) {
    UpdatePackingProgress();
    Validate();
    if (++_snapsCounter >= game::GameSettings::Instance().MinimumSnapsBeforeAds) {
        _snapsCounter = 0;
        StageServices::ShowInterstitial("ad_interstitial_stuff_depacking_meta");
    }
    if (!playFeedback || stuff.CalculateIsOnValidPlace()) return;
    StageServices::PlaySnapFeedback();
    game::FeedbacksLibrary::Instance().WrongPlace.Play();
}

void MapZoneRemoveOldStuffStep::OnBoxPacked(PackBox&) {
    UpdatePackingProgress();
    Validate();
}

void MapZoneRemoveOldStuffStep::OnFurnitureRemoved(RemovableFurniture&) {
    ++_removedFurnitureCount;
    StageServices::Progress().SetProgress(static_cast<float>(_removedFurnitureCount) /
                                          static_cast<float>(_removables.size()));
    if (_removedFurnitureCount == 1) TrackFirstTime("house_start_clean");
    if (_removedFurnitureCount == std::ssize(_removables)) TrackFirstTime("house_cleaned");
    Validate();
}

void MapZoneRemoveOldStuffStep::TrackFirstTime(const char* step) const {
    if (_firstTimeUserCleanTrashInHome) game::AnalyticsHelper::TrackTutorialStep(step);
}

// Skipping.

bool MapZoneRemoveOldStuffStep::CanSkipStep() {
    const MapZoneRemoveOldStuffStep* step = runningStep->Get();
    return step && step->_isStartedStep && !step->_isSkipping && !step->_removablesEnabled;
}

void MapZoneRemoveOldStuffStep::SkipRunningStep() {
    if (!CanSkipStep()) return;
    MapZoneRemoveOldStuffStep& step = **runningStep;
    step._isSkipping = true;
    StartRoutine(&step, step.PackEverything());
}

engine::Routine MapZoneRemoveOldStuffStep::PackEverything() {
    constexpr engine::Seconds interval{0.1f};
    game::TutorialController::Current().HideAll();
    for (const auto& stuff : _stuffs) stuff->DisableDrag = true;
    // An item that another finger holds would be put down, and saved, after it was cleared.
    while (std::ranges::any_of(_stuffs, [](const auto& stuff) { return stuff->IsDragged(); }))
        co_yield engine::NextFrame{};
    for (const auto& stuff : _stuffs) {
        if (!stuff->Owner().IsActive()) continue;
        game::FeedbacksLibrary::Instance().SkipStuff.Play();
        StageServices::PlayEffect(stuff->GetTransform().Position(), game::FXType::Poof);
        co_yield interval;
        // An item that the player had put down elsewhere must not keep its cells, nor its entry in the save.
        stuff->RemoveFromLevel();
        stuff->Owner().SetActive(false);
    }
    for (const auto& box : _packBoxes) {
        if (box->Owner().IsActive()) StageServices::PlayEffect(box->GetTransform().Position(), game::FXType::Big_Poof);
        co_yield interval;
        box->Owner().SetActive(false);
        box->FreeSkotchPin();
        box->IsPackedAndRemoved = true;
    }
    Validate();
}

REGISTER_TYPE(MapZoneRemoveOldStuffStep)

}  // namespace home

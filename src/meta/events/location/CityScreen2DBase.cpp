/*
 * Runs a 2D event screen from loading to leaving. `OnLoaded` sets the controls up without
 * animation, then `TryUpdateLocation` renews the snapshot and lets the map animate to it. The
 * map's sequence carries the screen as its id, so `ShowGiftScreen` can pause it for a reward and
 * resume it afterwards. `TryLoadLocation` refuses to leave while `_isLockedForClosing` is set; the
 * gift screen's callback clears it and catches up on a refused leave.
 */
#include "meta/events/location/CityScreen2DBase.h"

#include "engine/data/Types.h"
#include "engine/tween/Tween.h"
#include "game/core/content/AddressableUtils.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"
#include "game/core/flow/GameManager.h"
#include "game/economy/energy/EnergyController.h"
#include "game/hud/GameHudManager.h"
#include "meta/city/screen/CityTutorials.h"
#include "meta/events/SpecialEventsController.h"
#include "meta/events/SpecialEventsViewLibrary.h"
#include "meta/events/data/SpecialEventViewContent.h"
#include "meta/events/data/SpecialEventsSettings.h"
#include "ui/screens/UICamera.h"

#include <utility>

namespace events {

using game::GameManager;
namespace Tweens = engine::Tweens;

using city::StartSource;
using State = SpecialEventLocation::State;

static SpecialEventsController& Controller() { return GameManager::Instance()->SpecialEventsController(); }

// Loading.

void CityScreen2DBase::Awake() {
    CityScreenBase::Awake();
    if (const auto* uiCamera = ui::UICamera::Instance()) {
        _cachedUICamera = &uiCamera->Camera();
        // Sets the solid background and keeps the former mode for `OnDestroy`.
        _cachedCameraClearFlags = std::exchange(_cachedUICamera->ClearMode, engine::ClearMode::SolidColor);
    }
}

void CityScreen2DBase::OnDestroy() {
    // Null when `Awake` found no UI camera, and then nothing was changed.
    if (_cachedUICamera) _cachedUICamera->ClearMode = _cachedCameraClearFlags;
    CityScreenBase::OnDestroy();
}

void CityScreen2DBase::OnLoaded() {
    SpecialEventsController& controller = Controller();
    SpecialEvent* event = controller.ActualActiveEvent();
    if (!event) {
        CityScreenBase::OnLoaded();
        // Not at once: the game manager is about to hide the transit shadow behind which the screen has loaded.
        SetInteractable(false);
        engine::DelayedCall(0.2f, this, [this] { ReloadLocation(); }).SetUnscaled();
        return;
    }
    _specialEventLocation = event->ShareLocation();
    _startLevelControl->Initialize(Canvas());
    _unlockLevelControl->Initialize(Canvas());
    _playButton->Get<ui::ZephraButton>()->Clicked.Add(
        this, [this] { ShowLevelControl(_specialEventLocation->ActiveLevelIdx(), StartSource::PlayButton); });
    _backButton->Clicked.Add(this, [] { Controller().SetEventLocationState(State::Closing); });
    GameManager::Instance()->HudManager().SetSpecialEventIndicatorVisible(false);

    controller.ActiveEventChanged.Add(this, &CityScreen2DBase::OnActiveEventChanged);
    controller.EventLocationStateChanged.Add(this, &CityScreen2DBase::OnEventLocationStateChanged);
    _specialEventLocation->LevelUnlocked.Add(this, [this](auto&) { UpdatePlayButton(); });

    _playButton->SetState(InitializePlayButton());
    _hintsController->Initialize(*_specialEventLocation);
    SpecialEventViewContent* content = controller.ActiveEventViewContent();
    const auto view = controller.GetActiveEventViewSettings();
    // `event` is set here, yet `ActiveEvent` may be null, and the last argument is then false.
    // Without view settings or content the title gets an empty key or no icon.
    _eventTitle->Initialize(view ? view->eventNameKey : "", content ? content->icon.Get() : nullptr,
                            event->ExpirationDate(), controller.ActiveEvent() != nullptr);
    _map->Initialize(_specialEventLocation, content);
    _map->LevelElementSelected.Add(this, [this](auto&, int index) { ShowLevelControl(index, StartSource::Pin); });
    // Has to follow the set-up of the button and the map, since it animates both from there.
    TryUpdateLocation(true);

    AddPossibleTutorial(std::make_shared<city::CityEventPlayTutorial>(_playButton->GetTransform()));
    if (game::GameSettings::Instance().EnableBanner) _elementsLayoutGroup->Padding().Bottom += 200;
    // Applies the changed padding before the tutorial, which is tied to the play button, may
    // start.
    ForceRebuildLayoutImmediate();
    ShowTutorialIfNeeded();
    CityScreenBase::OnLoaded();
}

// Updates.

EventScreenPlayButtonStateType CityScreen2DBase::InitializePlayButton() {
    const bool costsEnergy = GameManager::Instance()->EnergyController().IsEnergyAvailable() &&
                             !game::GameSaveData::Instance()->IsUnfinishedLevel(_specialEventLocation->ActiveLevelId());
    // The price is -1 when starting costs nothing: energy is not available as a feature, or the
    // active level counts as unfinished.
    _playButton->ApplyConfig({.priceAmount = costsEnergy ? _specialEventLocation->Settings().LevelEnergyPrice : -1});
    return EventScreenPlayButton::GetState(_specialEventLocation->StateData().nextLevelUnlockDateTime);
}

void CityScreen2DBase::UpdatePlayButton() {
    // A transition still running is completed first, so that two never move the button together.
    _playButtonTransition.Finish();
    _playButtonTransition = _playButton->TrySetStateAnimated(InitializePlayButton());
    _playButtonTransition.SetUnscaled().SetId(_playButton);
}

void CityScreen2DBase::TryUpdateLocation(bool updateProgress) {
    // An owed reward forces the update through even when the snapshot is current. With
    // `updateProgress` false, as after the unlock control, rewards are not looked up.
    const bool isRewardOwed = updateProgress && Controller().NextOwedReward();
    if (!_specialEventLocation->IsDirty() && !isRewardOwed) return;
    // Comes first because the play button's state is worked out from the snapshot.
    _specialEventLocation->UpdateStateData();
    UpdatePlayButton();
    if (!updateProgress) {
        _map->UpdateMap({});
        return;
    }
    // The controls come back through the completion below or the gift screen's callback.
    SetControlsInteractable(false);
    _isLockedForClosing = isRewardOwed;
    // `Pause` and `Resume` in `ShowGiftScreen` find this sequence by its id.
    _map->UpdateMap([this](const SpecialEventReward&) { ShowGiftScreen(); }).SetId(this).OnComplete(this, [this] {
        // A reward is still owed here when no level of this update carried it.
        if (_isLockedForClosing)
            ShowGiftScreen();
        else
            SetControlsInteractable(true);
    });
}

void CityScreen2DBase::ShowGiftScreen() {
    Tweens::Pause(this);
    GameManager::Instance()->ShowOwedEventRewards([this, self = engine::Ref(this)] {
        // The screen may have been destroyed while the gifts were shown.
        if (!self) return;
        _isLockedForClosing = false;
        SetControlsInteractable(true);
        Tweens::Resume(this);
        // If the event ended or the location was closed during the lock, `TryLoadLocation` refused
        // to leave; that is made up for here.
        Controller().ClearCachedSpecialEventIfNeeded();
        if (!Controller().IsSpecialEventLocationActive()) TryLoadLocation();
    });
}

void CityScreen2DBase::SetControlsInteractable(bool interactable) {
    _buttonsCanvasGroup->SetInteractable(interactable);
    _map->SetInteractable(interactable);
}

// Into a level.

void CityScreen2DBase::ShowLevelControl(int levelIndex, StartSource source) {
    const SpecialEventLocation& location = *_specialEventLocation;
    const SpecialEventLevelSettings* level = location.Settings().FindLevelSettings(levelIndex);
    if (!level) return;
    // Comes before the tutorial is dismissed, so a level that can't be reached leaves the tutorial
    // standing.
    if (!GameManager::Instance()->IsLevelReachable(*level->Level))
        return game::AddressableUtils::ShowInternetConnectionRequired();
    DismissTutorialIfNeeded();
    // With level 3 active and still locked by time, a tap on 3 or 4 opens the unlock control,
    // while a tap on 2 goes on to the start control.
    if (levelIndex >= location.ActiveLevelIdx() && !location.IsLevelUnlocked())
        return _unlockLevelControl->Show(_specialEventLocation, Controller().ActiveEventViewContent(),
                                         [this] { TryUpdateLocation(false); });
    const auto order = std::make_shared<city::Order>(level->Level, location.CharacterId());
    order->OrderPrice = location.Settings().LevelEnergyPrice;
    _startLevelControl->Show(order, source, std::bind_front(&CityScreen2DBase::OnStartLevelControlClosed, this));
}

void CityScreen2DBase::OnStartLevelControlClosed(const std::shared_ptr<city::Order>& order, StartSource source) {
    // Without an order nothing is started and the screen stays open.
    if (order) CloseAndStartLevel(order->Level(), source, _specialEventLocation->IsLevelCompleted(*order->Level()));
}

// Out of the location.

void CityScreen2DBase::OnActiveEventChanged(SpecialEvent* event) {
    if (event) return;
    _eventTitle->SetTimerActive(false);
    // The cached event is dropped only once the reload has begun. If a gift screen holds the
    // player here, its callback drops the event later.
    if (TryLoadLocation()) Controller().ClearCachedSpecialEventIfNeeded();
}

void CityScreen2DBase::OnEventLocationStateChanged(State state) {
    if (state == State::Opening || state == State::Closing) TryLoadLocation();
}

// Returns whether the reload was started.
bool CityScreen2DBase::TryLoadLocation() {
    // On the way into a level the ended event has to stay cached, so that the level still earns its reward.
    if (_isLockedForClosing || IsLeaving()) return false;
    ReloadLocation();
    return true;
}

REGISTER_TYPE(CityScreen2DBase)

}  // namespace events

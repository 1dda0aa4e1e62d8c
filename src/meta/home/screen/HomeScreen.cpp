/*
 * Runs the home as a full screen: downloads its scene, sets up map, controllers and buttons, then
 * hands the visit to HomeProgression. From there the script queue drives the interface: it is
 * hidden when scripts start and brought back, with the camera moved to something useful, when they
 * stop. A tap on an object's pin either unlocks the object for stars and then starts its scene, or
 * starts the scene directly. Closing stops the progression at once but tears the screen down only
 * behind the transition shadow, so callbacks that arrive in between check the closing flag.
 */
#include "meta/home/screen/HomeScreen.h"

#include "engine/core/Log.h"
#include "engine/core/TypeNames.h"
#include "engine/data/Types.h"
#include "engine/input/EventSystem.h"
#include "engine/render/Camera.h"
#include "engine/render/Quality.h"
#include "engine/tween/TransformTweens.h"
#include "framework/device/AdsService.h"
#include "game/core/content/AddressableHelper.h"
#include "game/core/content/SceneHandle.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"
#include "game/core/feedbacks/FeedbacksLibrary.h"
#include "game/core/flow/GameManager.h"
#include "game/core/splash/SplashTransition.h"
#include "game/economy/store/StoreRules.h"
#include "game/hud/GameHudManager.h"
#include "game/hud/screens/NewHomePopupScreen.h"
#include "game/hud/tutorials/TutorialController.h"
#include "game/level/items/shelves/AbstractShelf.h"
#include "meta/city/characters/NavigationController.h"
#include "meta/city/characters/PredefinedCustomerController.h"
#include "meta/events/SpecialEventsController.h"
#include "meta/home/HomeUtils.h"
#include "meta/home/actions/MapActionScriptsController.h"
#include "meta/home/characters/MapCharactersController.h"
#include "meta/home/characters/pins/CharacterPinsController.h"
#include "meta/home/conversations/ConversationsController.h"
#include "meta/home/conversations/MessageView.h"
#include "meta/home/data/HomeData.h"
#include "meta/home/map/HomeMap.h"
#include "meta/home/map/buttons/MapObjectButtonAnchor.h"
#include "meta/home/map/objects/RepairableMapObject.h"
#include "meta/home/map/objects/SkinnedMapObject.h"
#include "meta/home/map/points/MapPointsViewController.h"
#include "meta/home/screen/MapMissionButton.h"
#include "meta/home/screen/MapProgressBar.h"
#include "meta/home/screen/MapProgressBarVfx.h"
#include "meta/home/screen/NavigationControllerDebug.h"
#include "meta/home/screen/ShadedHint.h"
#include "meta/home/shop/MapObjectModifier.h"
#include "meta/home/shop/RepairObjectController.h"
#include "ui/animation/TweenExtensions.h"
#include "ui/controls/buttons/ZephraButton.h"
#include "ui/controls/values/CurrencyControl.h"
#include "ui/screens/UIScreenLayout.h"

#include <algorithm>

namespace home {

using engine::Ease;
using engine::Vector3;
using game::Currency;
using game::GameHudManager;
using game::GameSaveData;
using game::GameSettings;
namespace Tweens = engine::Tweens;

constexpr float BannerHeight = 160;
constexpr float HintTime = 2;
// Also the length of the sequence in PlayUnlockAnimation, 0.7 + 0.2 + 0.4 + 0.2 seconds; change
// them together, or the scene starts before the pin has gone or after a pause.
constexpr float UnlockTime = 1.5f;
constexpr Vector3 PlayButtonSlide{0, -150, 0};

// Opening.

bool HomeScreen::ShouldGoToHome() {
    if (!HomeUtils::HasCurrentHomeSettings()) return false;
    const std::shared_ptr<HomeData> data = HomeUtils::GetCurrentHomeData();
    // A home that has not been opened yet is always due; the level limit below counts from its
    // first opening.
    if (!data || !data->OpenedOnLevel) return true;
    // With a first opening on level 20 and a limit of 10, level 29 still leads to the home (9 <
    // 10), while level 30 does not.
    return GameSaveData::Instance()->LevelNumber - *data->OpenedOnLevel < GameSettings::Instance().OpenCityAfterLevel;
}

// The current home must have settings, as they are dereferenced for the scene name.
void HomeScreen::ShowCurrentHome(std::function<void()> closed, std::function<void(HomeScreen&)> shown,
                                 std::function<void()> failed) {
    game::AbstractShelf::RestoreDefaultCellSize();
    (void)ShowAsync({.Closed = std::move(closed),
                     .Shown = std::move(shown),
                     .Failed = std::move(failed),
                     .SceneName = HomeUtils::GetCurrentHomeSettings()->SceneName});
}

// The options are taken by value so that the coroutine owns them while it is suspended. The caller
// discards the task, so a failed download has to be reported in here, through the log and the
// Failed callback.
engine::Task<> HomeScreen::ShowAsync(Options options) {
    try {
        const auto scene = std::make_shared<game::AddressableSceneHandle>(options.SceneName);
        co_await game::AddressableHelper::DownloadSceneAsync(scene, GameHudManager::Instance()->LoadingSplash(),
                                                             engine::CancellationSource::Global().Token());
    } catch (...) {
        engine::ReportException("downloading the home");
        if (options.Failed) options.Failed();
        co_return;
    }
    Show(std::move(options));
}

void HomeScreen::OnLoaded() {
    _map->Camera()->SetEnabled(true);
    SetPlaneDistance(1000);
    ui::UIScreenLayout::SendToBack(*this);
    // Stretches shadows to the camera's far clip for the home and keeps the former distance for
    // RestoreShadowDistance. The setting is global, so it would otherwise outlast this screen.
    _cachedShadowDistance = std::exchange(engine::Quality().ShadowDistance, _map->Camera()->FarClip);
    if (framework::IAdsService* ads = framework::AdsService::Instance()) ads->ShowBanner();
    game::FeedbacksLibrary::Instance().PlayHomeMusicList();
    GameSaveData::Instance()->CollectedStuffChanged = false;

    // The order matters. The controllers read the map's data and characters, and the button setup
    // records the position that HideAllUI later restores. The progression comes last because it
    // can start scripts at once, and by then the queue's start and stop handlers must be attached.
    InitializeMap();
    InitializeControllers();
    InitializeButtons();
    StartProgression();
    UIScreen::OnLoaded();
}

void HomeScreen::InitializeMap() {
    GameSaveData& save = *GameSaveData::Instance();
    const std::shared_ptr<HomeData> data = save.GetHomeData(_map->Id(), true);
    const std::shared_ptr<HomeSettings> settings = GameSettings::Instance().GetHomeSettings(_map->Id());
    // Done before the map is initialized, so that the map starts from the calculated progress.
    HomeUtils::CalculateProgressionIfNeeded(*data, *settings);
    // Set on the first visit only, as ShouldGoToHome measures the levels played since then.
    if (!data->OpenedOnLevel) data->OpenedOnLevel = save.LevelNumber;

    _mapPointsViewController->Initialize(Canvas());
    _map->Initialize(Canvas(), *_surface, *_navigationController, data, settings);
    _map->SnapTo(_map->Characters().Player(), false);
    _map->MapObjectButtonClicked.Add(this, &HomeScreen::OnMapObjectButtonClicked);
    _map->MapZoneButtonClicked.Add(
        this, [this](MapZone&) { _shadedHint->Show(_progressBar->RectTransform(), true, "unlock_rooms_key"); });
}

void HomeScreen::InitializeControllers() {
    _actionsController->StartPlaying.Add(this, &HomeScreen::OnActionsControllerStartPlaying);
    _actionsController->StopPlaying.Add(this, &HomeScreen::OnActionsControllerStopPlaying);
    _conversationsController->Initialize(Canvas(), _map->Camera());
    _navigationControllerDebug->Initialize(*_map, *_navigationController);
    _characterPinsController->Initialize(*_map->Characters().Player().Owner().Below<CharacterPinTarget>(true),
                                         {_map->Data(), &_map->Data()->CharacterPinsData}, *this, _map->PinSurface());
    _characterPinsController->TryShowActivePin();
    _mapObjectModifier->NotEnoughMoney.Add(this, &HomeScreen::OnNotEnoughMoney);
    _repairObjectController->NotEnoughMoney.Add(this, &HomeScreen::OnNotEnoughMoney);
    _progressBar->Initialize(*_map, Canvas(), *_actionsController, *_messageView);

    using LocationState = events::SpecialEventLocation::State;
    game::GameManager::Instance()->SpecialEventsController().EventLocationStateChanged.Add(
        this, [this](LocationState state) {
            // Both changes of the event location end the visit. Close ignores repeated calls, so a
            // second change while closing does no harm.
            if (state == LocationState::Opening || state == LocationState::Closing) Close();
        });
}

void HomeScreen::InitializeButtons() {
    _closeButton->Clicked.Add(this, &HomeScreen::Close);
    // The shift must come before the position is stored below. A button at y 40 moves to 200, and
    // 200 is what ResetPlayButton returns it to; stored earlier, the position would put the button
    // back at 40.
    if (GameSettings::Instance().EnableBanner)
        for (engine::RectTransform* panel : {&_closeButton->Rect(), &_mapObjectModifier->RootTransform()})
            panel->SetAnchoredPosition(panel->AnchoredPosition() + engine::Vector2{0, BannerHeight});
    _playButtonPosition = _closeButton->Rect().AnchoredPosition();

    // From here on the container belongs to the HUD's hierarchy and would survive this screen,
    // which is why OnDestroy destroys it separately.
    _editButtonContainer->SetParent(&GameHudManager::Instance()->LeftSideContainer(), false);
    _editButton->Clicked.Add(this, [this] {
        using enum MapObjectButtonsMode;
        _map->SetObjectButtonsMode(_map->ObjectButtonsMode() == Normal ? Modifying : Normal);
    });
    UpdateEditButton();

    _missionButton->Click.Add(this, [this](MapObject* object) {
        if (object) OnMapObjectButtonClicked(*object);
    });
    _missionButton->Hide(false);
}

void HomeScreen::StartProgression() {
    _progression.emplace(HomeProgression::Stage{.Context = {.Map = _map,
                                                            .ProgressBar = _progressBar,
                                                            .ActionsRootObject = &_actionsController->GetTransform(),
                                                            .NavigationController = _navigationController,
                                                            .ConversationsController = _conversationsController},
                                                .Queue = _actionsController,
                                                .Shop = _mapObjectModifier,
                                                .RepairPanel = _repairObjectController,
                                                .CharacterPins = _characterPinsController});
    // Serves both outcomes of the popup, so the progression starts even if the popup cannot be
    // shown.
    const auto apply = [this] { _progression->ApplyProgression(); };
    // The exchange clears the flag while reading it, so the popup is shown once per request.
    if (std::exchange(GameSaveData::Instance()->Tutorials().ShowNewHomePopup, false))
        game::NewHomePopupScreen::Show({.Owner = this, .Closed = apply, .Failed = apply});
    else
        apply();
}

// Character pins.

HomeMap& HomeScreen::GetHomeMap() const { return *_map; }
MapCharactersController& HomeScreen::GetCharactersController() const { return _map->Characters(); }

void HomeScreen::RunIndependentProgressionAction(const std::string& actionId, MapZone* zone) {
    _progression->RunIndependentProgressionAction(actionId, zone);
}

void HomeScreen::RunIndependentPurchaseObjectAction(const std::string& actionId, MapZone* zone) {
    _progression->RunIndependentPurchaseObjectAction(actionId, zone);
}

// Object pins.

void HomeScreen::OnMapObjectButtonClicked(MapObject& object) {
    // A pin can still be hit while it shrinks away at the start of a scene.
    if (std::ranges::count(_lockedObjects, &object) > 0 || _actionsController->IsPlaying() || _isClosing) return;
    _missionButton->SetInteractable(false);
    game::TutorialController::Current().HideAll();
    _tutorials.DismissTapToPlay();
    if (object.IsUnlocked())
        StartObjectAction(object);
    else
        TryUnlockMapObjectButton(object);
}

void HomeScreen::StartObjectAction(MapObject& object) {
    if (dynamic_cast<RepairableMapObject*>(&object)) {
        _progression->StartRepairObjectAction(object);
    } else if (auto* skinned = dynamic_cast<SkinnedMapObject*>(&object)) {
        _progression->StartPurchaseSkinAction(*skinned);
    } else {
        engine::Log::Error("Not implemented for map object of type '" + engine::FullTypeName(typeid(object)) + "'");
        // Undoes the disabling in OnMapObjectButtonClicked, as no script starts for this object.
        _missionButton->SetInteractable(true);
    }
}

void HomeScreen::TryUnlockMapObjectButton(MapObject& object) {
    GameSaveData& save = *GameSaveData::Instance();
    // Having exactly the price is enough: 3 stars pay for a price of 3, while 2 lead to the hint
    // and the pointer at the play button.
    if (save.Get(Currency::Stars) < object.UnlockPrice()) {
        _messageView->ShowHint("not_enough_stars", HintTime);
        ShowTapToPlayTutorial(1, false, false);
        return;
    }
    // The object is unlocked and paid for before the animation starts. Closing the home during the
    // delay therefore skips the scene but loses neither the stars' worth nor the unlock.
    object.SetUnlocked();
    const int stars = save.Change(Currency::Stars, -object.UnlockPrice(), CurrencyPlacement);
    GameHudManager::Instance()->SetCurrency(Currency::Stars, stars, UnlockTime);
    game::FeedbacksLibrary::Instance().SuccessPurchase.Play();

    // The object already counts as unlocked, so without this entry a second tap during the
    // animation would start its scene early, and the delayed call would then start it again.
    _lockedObjects.emplace_back(&object);
    _map->CancelFollowing();
    _map->SetInteractable(false);
    if (const MapObjectButtonAnchor* anchor = object.ButtonAnchor(); anchor && anchor->Button())
        PlayUnlockAnimation(*anchor->Button());
    // The lock is removed and the pin hidden even while the home is closing; just the scene is
    // skipped. The pin needs no hiding animation, as its sequence has shrunk it to nothing by now.
    engine::DelayedCall(UnlockTime, this, [this, object = engine::Ref(&object)] {
        std::erase(_lockedObjects, object);
        object->HideButton(false);
        if (!_isClosing) StartObjectAction(*object);
    });
}

/// Stars fly from the HUD's counter into the pin, which swells and pops.
void HomeScreen::PlayUnlockAnimation(MapObjectButton& button) {
    // Ends tweens still running on the button, which could otherwise fight with this sequence over
    // its scale.
    button.KillAllTweens();
    engine::RectTransform& pin = button.RectTransform();
    constexpr Vector3 inFront{0, 0, -10};
    const engine::Transform& starIcon =
        GameHudManager::Instance()->GetCurrencyControl(static_cast<int>(Currency::Stars)).Image().GetTransform();
    _starsVfx->Play(10, _starsVfx->GetTransform().PointToLocal(starIcon.Position()) + inFront,
                    pin.Position() + inFront);
    engine::Sequence::New()
        .Wait(0.7f)
        .Append(Tweens::Scale(pin, 1.3f, 0.2f).SetEase(Ease::OutQuad))
        .Wait(0.4f)
        .Append(Tweens::Scale(pin, 0, 0.2f).SetEase(Ease::InQuad))
        .SetId(button);  // so that hiding the pin ends it
}

void HomeScreen::OnNotEnoughMoney(Currency /*currency*/) {
    if (game::CanOpenStore())
        game::GameManager::ShowStoreScreen();
    else
        _messageView->ShowHint("not_enough_money", HintTime);
}

void HomeScreen::OnObjectModifierClosed(MapObject& /*object*/, bool wasPurchased) {
    // Compares the gems with the first price for the current step. After closing without a
    // purchase, 50 gems against a price of 80 bring up the pointer at the play button, while 80
    // against 80 do not.
    const int price = _map->Settings()->GetMapObjectPrices(_map->Data()->ProgressionStepIndex)[0];
    if (!wasPurchased && GameSaveData::Instance()->Get(Currency::Gems) < price) ShowTapToPlayTutorial(1, false, false);
}

// While scripts play.

static void ShowSideButtons(bool show) {
    // OnDestroy calls this as well, when the HUD may already be gone.
    if (GameHudManager* hud = GameHudManager::Instance()) hud->SetSideButtonsVisible(show);
}

// OnActionsControllerStopPlaying reverses these steps, so anything switched off here needs its
// counterpart there.
void HomeScreen::OnActionsControllerStartPlaying() {
    _editButtonContainer->Owner().SetActive(false);
    ShowSideButtons(false);
    _map->Characters().DisableIdleWalking();
    _characterPinsController->TryHideActivePin();
    HideAllUI();
}

void HomeScreen::OnActionsControllerStopPlaying() {
    // Close has hidden the interface for good, so scripts that end during the transition must not
    // bring it back.
    if (_isClosing) return;
    // Whoever taps quickly through a talk must not start a level or zoom with the last tap.
    Get<engine::CanvasRaycaster>()->IgnoreTouchesFor(0.6f);
    _map->SetInteractable(true);
    _map->ZoomTo(1, true);
    _map->ShowAvailableButtons(true);
    _map->Characters().EnableIdleWalking();
    // On the first stop of a visit the camera goes to the player, then on to a highlighted object
    // if there is one. Later stops leave the camera to PointToNextObject.
    if (_firstActionsFlag) {
        _map->SnapTo(_map->Characters().Player(), true);
        SnapToHighlightedObject();
    }
    PointToNextObject();
    // Cleared only after PointToNextObject, which still reads the flag. It also ends the hold that
    // HideAllUI puts on snapping to the next object during the first run.
    if (std::exchange(_firstActionsFlag, false)) _map->AllowSnapToNextAvailableObject = true;
    ShowSideButtons(true);
    UpdateEditButton();
    ShowPlayButton();
    _characterPinsController->TryShowActivePin();
}

/// Moves the camera to the first object with a skin that was won in an event and not yet seen.
void HomeScreen::SnapToHighlightedObject() {
    // The return leaves both loops at the first match; without a match the camera stays where it
    // is.
    for (const auto& zone : _map->MapZones())
        for (const auto& object : zone->MapObjects())
            if (const auto skinned = engine::As<SkinnedMapObject>(object); skinned && skinned->HasHighlightedSkins())
                return _map->SnapTo(skinned.Get(), false);
}

void HomeScreen::PointToNextObject() {
    const MapObject* next = _map->GetNextAvailableObject(true);
    const MapObjectButtonAnchor* anchor = next ? next->ButtonAnchor() : nullptr;
    if (!anchor) return;
    bool pointsAtPin = false;
    // Too few stars for the next object mean that the player has to play a level, so the play
    // button is pointed at. With enough stars the object's own pin is pointed at instead, provided
    // it is visible.
    if (GameSaveData::Instance()->Get(Currency::Stars) < next->UnlockPrice())
        ShowTapToPlayTutorial(1, GameSaveData::Instance()->Tutorials().HomeTapToStart, false);
    else if (anchor->ButtonTransform() &&
             anchor->Owner().IsActive())  // a shade around a hidden pin would trap the player
        pointsAtPin = _tutorials.TryShowTapPin(*anchor->ButtonTransform());
    // On the first stop the camera has just been placed on the player or a highlighted object, so
    // it moves to the pin only if the tutorial points there. On later stops it moves in any case.
    if (pointsAtPin || !_firstActionsFlag) _map->SnapToPin(*next, true);
}

void HomeScreen::HideAllUI() {
    _map->SetInteractable(false);
    _map->HideAllButtons(true);
    if (_firstActionsFlag) _map->AllowSnapToNextAvailableObject = false;
    _missionButton->Hide(true);
    // Must come before the new tween: it kills a slide still in progress and puts the button back
    // in its place, so that hiding starts from a known position.
    ResetPlayButton();
    ui::TweenExtensions::Hide(*_closeButton, PlayButtonSlide, 0.1f).SetId(_closeButton);
}

void HomeScreen::ShowPlayButton() {
    ResetPlayButton();
    // The button reacts to touches only when the fade has finished. Until then it stays blocked,
    // as ResetPlayButton left it.
    ui::TweenExtensions::Show(*_closeButton, PlayButtonSlide, 0.2f, Ease::OutBack)
        .SetId(_closeButton)
        .Fade.OnComplete(this, [this] {
            _closeButton->SetInteractable(true);
            _closeButton->Get<engine::CanvasGroup>()->SetBlocksTouches(true);
        });
}

void HomeScreen::ResetPlayButton() {
    // Finds the tweens by the id that HideAllUI and ShowPlayButton set. They have to end before
    // the position is restored, or they would go on moving the button.
    Tweens::Kill(_closeButton);
    _closeButton->Rect().SetAnchoredPosition(_playButtonPosition);
    _closeButton->SetInteractable(false);
    // While a room is being cleared, the invisible button must not cover the things behind it.
    _closeButton->Get<engine::CanvasGroup>()->SetBlocksTouches(false);
}

void HomeScreen::ShowTapToPlayTutorial(float delay, bool infinite, bool withShade) {
    _tutorials.ShowTapToPlay(_closeButton->Rect(), delay, infinite, withShade);
}

// Called again after scripts stop, since one of them may have bought the first skin and made
// editing possible.
void HomeScreen::UpdateEditButton() { _editButtonContainer->Owner().SetActive(_map->Data()->HasPurchasedSkins()); }

// Closing.

void HomeScreen::OnBackButtonPressed(ui::BackButtonPressedEventArgs& args) {
    // Back is refused while scripts play, so it cannot cut a scene short.
    if (!IsInteractable() || _actionsController->IsPlaying()) return args.Suppress();
    args.Hold();
    Close();
}

void HomeScreen::Close() {
    // The close button, the back button and an event change can all lead here; the exchange lets
    // just the first call through.
    if (std::exchange(_isClosing, true)) return;
    // The screen lives on until the shadow covers it, and a script ending meanwhile could
    // otherwise queue the next one.
    _progression->Stop();
    _tutorials.DismissTapToPlay();
    HideAllUI();
    game::TutorialController::Current().HideAll();
    GameHudManager::Instance()->HidePremiumBoxPopup();
    // A save from the cloud may take the home away meanwhile.
    GameHudManager::Instance()->ShowTransitShadow([home = engine::Ref(this)] {
        if (!home) return;
        home->RestoreShadowDistance();
        home->_map->Camera()->SetEnabled(false);
        // The base version is named explicitly, because HomeScreen::Close would return at once now
        // that the closing flag is set.
        home->UIScreen::Close();
    });
}

/// Only once: by the time this screen is destroyed, the next one may have set a distance of its own.
void HomeScreen::RestoreShadowDistance() {
    if (const auto distance = std::exchange(_cachedShadowDistance, std::nullopt))
        engine::Quality().ShadowDistance = *distance;
}

void HomeScreen::OnDestroy() {
    // Covers a screen destroyed without going through Close; after a normal close the stored
    // distance is empty and nothing happens.
    RestoreShadowDistance();
    ShowSideButtons(true);
    if (_editButtonContainer) engine::Destroy(&_editButtonContainer->Owner());
    UIScreen::OnDestroy();
}

REGISTER_TYPE(HomeScreen)

}  // namespace home

/*
 * Connects the 3D city map with the overlays, tutorials and events around it, and turns the
 * player's choices into a level, a trip home or an event. OnLoaded prepares the map, subscribes to
 * its events, lets the subclass place the orders, and only then queues the pin tutorial and shows
 * the buttons. Pins and the play button pass through the start-level overlay, whose answer either
 * starts the level or restores the map. Gallery replays and night club levels start without it.
 * Tutorials are dismissed on the ways out to a level, the home or a reload, and locked while an
 * event offer is open.
 */
#include "meta/city/screen/CityScreen3DBase.h"

#include "engine/core/Log.h"
#include "engine/core/StaticState.h"
#include "engine/render/Camera.h"
#include "engine/tween/TransformTweens.h"
#include "framework/device/AdsService.h"
#include "game/core/content/AddressableUtils.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"
#include "game/core/flow/GameManager.h"
#include "game/hud/GameHudManager.h"
#include "game/hud/tutorials/TutorialController.h"
#include "game/level/stages/data/DatingSettings.h"
#include "game/level/stages/dating/DatingProgressBar.h"
#include "meta/city/buildings/Building.h"
#include "meta/city/characters/CharactersLibrary.h"
#include "meta/city/characters/PredefinedCustomerController.h"
#include "meta/city/map/MapObject.h"
#include "meta/city/orders/OrderSelection.h"
#include "meta/city/traffic/CarsController.h"
#include "meta/city/traffic/MapCharactersController.h"
#include "meta/events/SpecialEventsController.h"
#include "meta/events/offers/EventOfferScreen.h"
#include "meta/home/screen/HomeScreen.h"
#include "ui/animation/TweenExtensions.h"

#include <algorithm>

namespace city {

using engine::Ease;
using game::GameManager;
using game::GameSettings;

static game::GameSaveData& Save() { return *game::GameSaveData::Instance(); }
static game::GameHudManager& Hud() { return GameManager::Instance()->HudManager(); }
// The comparison is strict: with HomeAfterLevel at 5, the home opens at level number 6.
static bool IsHomeReachable() {
    return Save().LevelNumber > GameSettings::Instance().HomeGeneralSettings.HomeAfterLevel;
}

// Loading and closing.

void CityScreen3DBase::OnLoaded() {
    map->Camera().SetEnabled(true);
    map->Initialize(GameSettings::Instance().CitySettings, Save().CityData(), Canvas(), *_surface,
                    _navigationController.Get());
    map->MapObjectButtonClicked.Add(this, [this](MapObject& place) {
        if (place.HasOrder()) ShowStartLevelControl(place.Order(), StartSource::Pin);
    });
    map->EnteredToBuilding.Add(this, &CityScreen3DBase::OnEnteredToBuilding);
    Hud().SetCityProgressBarVisible(true);

    // ShowUI skips buttons that are already active, so they have to be hidden first for their
    // entrance to play.
    HideUI();
    _galleryButton->Clicked.Add(_galleryController.Get(), &GalleryController::Show);
    _playButton->Clicked.Add(this, &CityScreen3DBase::OnPlayButtonClicked);
    _homeButton->Clicked.Add(this, [this] { GoHome(true); });
    InitializeHomeButtonMark();
    if (IsHomeReachable()) AddPossibleTutorial(std::make_shared<CityHomeTutorial>(*map, _homeButton->Rect()));

    if (_introControl) _introControl->Initialize(Canvas());
    if (_charactersDialog) _charactersDialog->Initialize(Canvas());
    _startLevelControl->Initialize(Canvas());
    _galleryController->Initialize();
    // A replay from the gallery goes straight to the level, without the start-level overlay and
    // its energy payment.
    _galleryController->ReplayClicked.Add(
        this, [this](const auto& level) { CloseAndStartLevel(level, StartSource::Gallery, true); });

    events::SpecialEventsController& events = GameManager::Instance()->SpecialEventsController();
    events.EventLocationStateChanged.Add(this, &CityScreen3DBase::OnEventLocationStateChanged);
    // An offer whose content wasn't available at load gets another chance whenever the content
    // state changes.
    events.EventContentStateChanged.Add(this, [this](auto*) { ProposeEventIfNeeded(); });
    ProposeEventIfNeeded();

    map->Cars().Play();
    map->Characters().RunPassers();
    // The subclass puts the orders on the map here. The pin tutorial looks for places with orders,
    // so it has to come after, and the tutorials are shown once they have been queued.
    UpdateProgression();
    TryAddPinTutorial();
    ShowUI(true);
    ShowTutorialIfNeeded();
    LiftButtonsAboveBanner();
    CityScreenBase::OnLoaded();
}

void CityScreen3DBase::Close() {
    Hud().SetCityProgressBarVisible(false);
    CityScreenBase::Close();
}

// Prefers the place of a main order and falls back to the first place with any order. The early
// return for an empty list is what makes front() valid.
void CityScreen3DBase::TryAddPinTutorial() {
    const std::vector<MapObject*> places = map->GetMapObjectsWithOrder();
    if (places.empty()) return;
    const auto main = std::ranges::find_if(places, [](const MapObject* place) { return place->Order()->IsMain(); });
    AddPossibleTutorial(std::make_shared<CityPinTutorial>(*map, main == places.end() ? *places.front() : **main));
}

// Buttons.

void CityScreen3DBase::HideUI() {
    for (const auto& button : {_playButton, _galleryButton, _homeButton}) button->Owner().SetActive(false);
}

void CityScreen3DBase::ShowUI(bool animate) {
    float delay = 0;
    const auto show = [&](ui::ZephraButton& button, bool isDue) {
        // A button that isn't due or is already visible adds no delay, so the ones that do appear
        // follow each other without gaps. If all three appear, they start at 0, 0.05 and 0.1 s.
        if (!isDue || button.Owner().IsActive()) return;
        button.Owner().SetActive(true);
        if (animate) ui::TweenExtensions::Show(button, {0, -200, 0}, 0.3f, Ease::OutBack, delay).SetUnscaled();
        delay += 0.05f;
    };
    show(*_playButton, Save().LevelNumber > 1);
    show(*_galleryButton, Save().LevelNumber > 1);
    show(*_homeButton, IsHomeReachable());
}

void CityScreen3DBase::InitializeHomeButtonMark() {
    _homeButtonMark->SetActive(Save().CollectedStuffChanged);
    if (!Save().CollectedStuffChanged) return;
    engine::Transform& mark = _homeButtonMark->GetTransform();
    // One round lasts 4.8 s: a pause of 4 s and two beats of 0.2 s up and 0.2 s down. It repeats
    // without end.
    engine::Sequence pulse = engine::Sequence::New().Wait(4);
    for (int beat = 0; beat < 2; ++beat)
        pulse.Append(engine::Tweens::Scale(mark, 1.3f, 0.2f).SetEase(Ease::InQuad))
            .Append(engine::Tweens::Scale(mark, 1, 0.2f).SetEase(Ease::OutQuad));
    pulse.SetLoops(-1).SetUnscaled().SetId(this);
}

// Into a level.

void CityScreen3DBase::OnPlayButtonClicked() {
    Orders orders;
    for (const MapObject* place : map->GetMapObjectsWithOrder()) orders.push_back(place->Order());
    if (const std::shared_ptr<city::Order> order = ChooseOrderToPlay(orders, GameSettings::Instance(), Save()))
        ShowStartLevelControl(order, StartSource::PlayButton);
    else
        engine::Log::Warning("No orders to start level.");
}

void CityScreen3DBase::ShowStartLevelControl(const std::shared_ptr<city::Order>& order, StartSource source) {
    // This test comes before anything is hidden, so a refusal leaves the map and its tutorial as
    // they were.
    if (!GameManager::Instance()->IsLevelReachable(*order->Level()))
        return game::AddressableUtils::ShowInternetConnectionRequired();
    // A tutorial's shade would cover the start button. The tutorial comes back if the player cancels.
    game::TutorialController::Current().HideAll();
    map->HideAllButtons(true);
    _startLevelControl->Show(order, source, std::bind_front(&CityScreen3DBase::OnStartLevelControlClosed, this));
}

// Undoes what ShowStartLevelControl did only when the order is null. After a start the map buttons
// stay hidden, since the screen is about to close.
void CityScreen3DBase::OnStartLevelControlClosed(const std::shared_ptr<city::Order>& order, StartSource source) {
    if (order) {
        DismissTutorialIfNeeded();
        CloseAndStartLevel(order->Level(), source, false);
    } else {
        map->ShowAvailableButtons(true);
        ShowTutorialIfNeeded();
    }
}

// To the home.

void CityScreen3DBase::GoHome(bool showInterstitials) {
    const auto showInterstitial = [showInterstitials](const char* placement) {
        auto* ads = framework::AdsService::Instance();
        if (ads && showInterstitials) ads->ShowInterstitial(placement);
    };
    const auto backToCity = [] { GameManager::Instance()->LoadLocation(false); };
    const auto onShown = [showInterstitial](home::HomeScreen&) {
        showInterstitial("ad_interstitial_home_in");
        Hud().HideTransitShadow({}, 0.1f);
    };
    const auto onClosed = [showInterstitial, backToCity] {
        showInterstitial("ad_interstitial_home_out");
        backToCity();
    };
    DismissTutorialIfNeeded();
    Leave([=] {
        GameManager::Instance()->SetDefaultLightEnabled(true);
        // Closing the home shows the outgoing interstitial before returning, whereas the last
        // argument returns to the city without one.
        home::HomeScreen::ShowCurrentHome(onClosed, onShown, backToCity);
    });
}

// Special events.

void CityScreen3DBase::ProposeEventIfNeeded() {
    events::SpecialEventsController& events = GameManager::Instance()->SpecialEventsController();
    if (IsLeaving() || !events.IsUnlockSpecialEventAvailable()) return;
    const std::string id = events.UnlockedEvents().front();
    if (!events.IsSpecialEventAvailable(id)) return events.PrepareOffer(id);
    if (Save().ProposedEvents.contains(id)) return Hud().InitializeAndShowSpecialEventProposal(id, false);
    const auto settings = GameSettings::Instance().SpecialEventsSettings.FindEventSettings(id);
    // Content changes can call this while the offer is showing; the test keeps a second one from
    // opening.
    if (!settings || events::EventOfferScreen::IsOpen()) return;

    // An accepted event is activated. A declined one is remembered in the save, so later calls
    // take the HUD branch and don't open the offer again.
    const auto onClosed = [this, id](const events::EventOfferScreen::Output& output) {
        UnlockTutorial();
        if (output.EventAccepted)
            return GameManager::Instance()->SpecialEventsController().ActivateSpecialEvent(id, true, false);
        Save().ProposedEvents.insert(id);
        Hud().InitializeAndShowSpecialEventProposal(id, true);
    };
    const auto* player = CharactersLibrary::Instance().Player().Get<PredefinedCustomerController>();
    // The lock is taken before Show, and both outcomes, Closed and Failed, release it. Leaving one
    // out would keep tutorials locked.
    LockTutorial();
    events::EventOfferScreen::Show({.Parameters = {.EventSettings = settings, .Name = player ? player->NameKey() : ""},
                                    .Owner = this,
                                    .Closed = onClosed,
                                    .Failed = [this] { UnlockTutorial(); }});
}

void CityScreen3DBase::OnEventLocationStateChanged(events::SpecialEventLocation::State state) {
    using State = events::SpecialEventLocation::State;
    // Only these two states change which location the player should see, so the others cause no
    // reload.
    if (state != State::Opening && state != State::Closing) return;
    DismissTutorialIfNeeded();
    ReloadLocation();
}

// Buildings.

static bool IsDue(const BuildingSettings& building) {
    // A relative building counts from a stored starting point. With 12 levels completed, a start
    // of 10 and 3 required, 12 - 10 = 2 is too few; counted absolutely, 12 would be enough.
    const int start = building.IsRelativeLevelsCountToUnlock ? Save().CompletedLevelsStartCountForBuildings() : 0;
    return Save().CompletedLevelsCount() - start >= building.CompletedLevelsCountToUnlock;
}

void CityScreen3DBase::UnlockBuildingsIfNeeded() {
    const GameSettings& settings = GameSettings::Instance();
    // The visit after a date belongs to the dialog.
    if (settings.GetLevelDatingSettings(Save().LastCompletedLevel)) return;
    const Building* forTutorial = nullptr;
    for (const auto& record : settings.BuildingsSettings) {
        Building* building = map->FindBuilding(record->Id);
        // Buildings that are unlocked or not on this map are passed over, but the first one not
        // yet due ends the loop. The order of the settings is therefore the order of unlocking,
        // and a later building can't overtake an earlier one.
        if (!building || Save().UnlockedBuildings.contains(record->Id)) continue;
        if (!IsDue(*record)) break;
        building->UnlockBuilding();
        if (!forTutorial && record->IsTutorialAvailable) forTutorial = building;
    }
    // The pointer is still null when nothing new with a tutorial was unlocked; the call then just
    // returns false.
    TryAddBuildingTutorial(forTutorial);
}

bool CityScreen3DBase::TryAddBuildingTutorial(const Building* building) {
    return building && AddPossibleTutorial(std::make_shared<CityBuildingTutorial>(*map, *building));
}
bool CityScreen3DBase::TryAddEventBuildingTutorial(const Building* building) {
    return building && AddPossibleTutorial(std::make_shared<CityEventTutorial>(*map, *building));
}

// Only two building types lead anywhere: the first home and the night club, which starts the level
// named in its settings. For other types, entering merely dismisses the tutorial.
void CityScreen3DBase::OnEnteredToBuilding(Building& building) {
    DismissTutorialIfNeeded();
    if (building.Type() == BuildingType::FirstHome) return GoHome(false);
    if (building.Type() != BuildingType::NightClub) return;
    const std::string& levelId = building.BuildingSettings().UnlockLevelId;
    if (const auto level = GameSettings::Instance().GetLevelSettings(levelId))
        CloseAndStartLevel(level, StartSource::Pin, false);
    else
        engine::Log::Warning("The building '" + building.Id() + "' leads to the unknown level '" + levelId + "'.");
}

// The dialog step.

void CityScreen3DBase::ShowCharactersDialogIfNeeded(const std::function<void()>& callback) {
    const std::function<void()> done = callback ? callback : [] {};
    // A Try method that returns true has taken over the callback and calls it on closing. If both
    // return false, it is called here, so the caller can go on in every case.
    if (!TryShowIntro(done) && !TryShowDatingDialog(done)) done();
}

bool CityScreen3DBase::TryShowIntro(const std::function<void()>& callback) {
    if (!_introControl || Save().LevelNumber != 1) return false;
    _introControl->Show([this, callback] {
        // At level 1 ShowUI leaves the play button hidden, as it asks for a level number above 1.
        // The intro therefore reveals it, and must do so before the tutorial that points at it.
        _playButton->Owner().SetActive(true);
        AddPossibleTutorial(std::make_shared<CityPlayTutorial>(*map, _playButton->Rect()));
        ShowTutorialIfNeeded();
        callback();
    });
    return true;
}

// Returns a reference into the save, not a copy. Types other than the two candidate selections
// fall through to the chosen partner.
static const std::string& PartnerOf(game::DatingType type) {
    if (type == game::DatingType::SelectCandidate1) return Save().PartnerCandidate1ID;
    if (type == game::DatingType::SelectCandidate2) return Save().PartnerCandidate2ID;
    return Save().PartnerID;
}

bool CityScreen3DBase::TryShowDatingDialog(const std::function<void()>& callback) {
    static engine::StaticState<std::string> lastCharactersDialog;
    const std::string& levelId = Save().LastCompletedLevel;
    // The remembered level outlives the screen, so returning to the city doesn't repeat a dialog.
    // With "A" stored and "B" completed last, the exchange stores "B", returns "A" and lets the
    // dialog go on; the next call gets "B" back and stops. The exchange comes last in the
    // condition, so a missing dialog or an empty id records nothing.
    if (!_charactersDialog || levelId.empty() || std::exchange(*lastCharactersDialog, levelId) == levelId) return false;
    const auto date = GameSettings::Instance().GetLevelDatingSettings(levelId);
    if (!date) return false;
    _charactersDialog->Show({.PartnerId = PartnerOf(date->Type),
                             .Conversation = date->Conversation,
                             .PreDelay = 1,
                             .AfterConversation = UpdateDatingProgressBarRoutine,
                             .Closed = [callback] {
                                 // The bar was brought up by the routine after the conversation,
                                 // and nothing else here takes it down.
                                 Hud().DatingProgressBar().Hide(true);
                                 callback();
                             }});
    return true;
}

engine::Routine CityScreen3DBase::UpdateDatingProgressBarRoutine() {
    // Waiting for the bar to appear before updating the hearts lets the player see them change.
    // The final second holds the result on screen before the routine ends.
    co_yield Hud().DatingProgressBar().Show(true);
    Hud().DatingProgressBar().UpdateHearts(Save().GetCompletedLevelsCount(game::LevelType::Dating));
    co_yield engine::RealSeconds{1};
}

}  // namespace city

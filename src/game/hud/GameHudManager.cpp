/*
 * Runs the overlay above levels and locations: counters, the corner button, the level's buttons
 * and several widgets. Part of its state is pushed in by callers, such as amounts of currency and
 * the actions of the complete, next and exit buttons. The rest is polled: in each frame Update
 * asks the save, the settings and the running stage whether the hint buttons, the skip buttons and
 * the tickets counter are due. Polling comes only once a frame, so the click handlers also hide
 * rival buttons themselves. A hint or skip ends in the same method whether it was free or paid
 * for.
 */
#include "game/hud/GameHudManager.h"

#include "devconsole/game/DebugControls.h"
#include "engine/data/Types.h"
#include "engine/services/Publisher.h"
#include "engine/tween/TransformTweens.h"
#include "engine/ui/Image.h"
#include "engine/ui/layout/RectTransform.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"
#include "game/core/effects/EmojiManager.h"
#include "game/core/feedbacks/Announcer.h"
#include "game/core/flow/GameManager.h"
#include "game/core/splash/SplashTransition.h"
#include "game/economy/energy/EnergyCounter.h"
#include "game/economy/gifts/PremiumBoxPopup.h"
#include "game/economy/purchases/IapServiceHelper.h"
#include "game/hud/controls/ButtonWithCounter.h"
#include "game/hud/controls/CityHomeProgressBar.h"
#include "game/hud/controls/ComplexButton.h"
#include "game/hud/controls/FlyingCurrencyFx.h"
#include "game/hud/pins/PinManager.h"
#include "game/hud/screens/SettingsScreen.h"
#include "game/hud/tutorials/ClickTutorial.h"
#include "game/hud/tutorials/TutorialController.h"
#include "game/hud/tutorials/TutorialShade.h"
#include "game/level/items/hints/StuffBadges.h"
#include "game/level/items/input/UserInputController.h"
#include "game/level/stages/AbstractStage.h"
#include "game/level/stages/Level.h"
#include "game/level/stages/customization/CustomizePanel.h"
#include "game/level/stages/dating/DatingProgressBar.h"
#include "game/level/stages/room/RoomProgressPanel.h"
#include "meta/events/offers/SpecialEventIndicator.h"
#include "meta/events/offers/SpecialEventProposal.h"
#include "meta/home/map/MapZoneRemoveOldStuffStep.h"
#include "ui/animation/TweenExtensions.h"
#include "ui/controls/images/UIShadow.h"
#include "ui/controls/values/CurrencyControl.h"
#include "ui/services/UserInputService.h"

#include <utility>

namespace game {

/// Hides buttons at once, so that another finger can't press one of them in the same frame.
static void Hide(std::initializer_list<const engine::Component*> buttons) {
    for (const engine::Component* button : buttons) button->Owner().SetActive(false);
}

// Null without a level; callers check the result, which also covers a level that returns no stage.
static AbstractStage* CurrentStage() {
    const Level* level = Level::Current();
    return level ? level->CurrentStage() : nullptr;
}

// The cast gives null both when there is no HUD and when the HUD is of another type.
GameHudManager* GameHudManager::Instance() { return dynamic_cast<GameHudManager*>(ui::HudManager::Instance()); }

void GameHudManager::Awake() {
    HudManager::Awake();
    _settingButton->Clicked.Add([] { SettingsScreen::ShowOnce({.Parameters = {SettingsMode::Settings}}); });
    _pauseButton->Clicked.Add([] { SettingsScreen::ShowOnce({.Parameters = {SettingsMode::Pause}}); });
    _freeHintButton->Clicked.Add(this, &GameHudManager::ShowFreeHint);
    _freeSkipButton->Get<ui::ZephraButton>()->Clicked.Add(this, &GameHudManager::OnFreeSkipClicked);
    // The use can also complete without payment, and then gives no hint.
    _hintComplexButton->UseCompleted.Add(this, [this](ComplexButton&, ButtonContainerBase&, bool isPaid) {
        if (isPaid) ShowHint();
    });
    _skipComplexButton->UseCompleted.Add(this, [this](ComplexButton&, ButtonContainerBase&, bool isPaid) {
        if (isPaid) SkipTrashStage();
    });

    // Sets a known start whatever flags the scene has: the level's buttons and the widgets of
    // locations stay hidden until somebody asks for them.
    HideCompleteButton();
    HideNextButton();
    HideExitButton();
    SetLevelControlsVisible(false);
    SetEnergyVisible(false);
    SetSpecialEventIndicatorVisible(false);
    SetSpecialEventProposalVisible(false);
    SetBackground(nullptr);
    UpdateSettingsButton();
}

void GameHudManager::Init() {
    // The skip button isn't set up here, because its placement depends on whether a level is
    // running. UpdateSkipTrashButtons does it.
    _hintComplexButton->Initialize("ad_rewarded_hint", "ad_rewarded_hint");
    UpdateTicketsCounterState();
    if (ui::IUserInputService* input = ui::UserInputService::Instance()) input->AddBackButtonHandler(*this);
}

void GameHudManager::OnBackButtonPressed(ui::BackButtonPressedEventArgs& args) { args.Suppress(); }

void GameHudManager::Update() {
    // Comes before the skip buttons are updated, so it judges the button by the state that the
    // last frame left.
    UpdateSkipTutorial();
    UpdateSkipTrashButtons();
    UpdateTicketsCounterState();
    UpdateHintButtons();
    // Lifts the lock that ShowHint puts on the button until the next update.
    _completeButton->SetInteractable(true);
}

void GameHudManager::HideAllUI() {
    SetLevelControlsVisible(false);
    _customizePanel->ClearAndClose();
    _premiumBoxPopup->Hide();
    HideCompleteButton();
    HideNextButton();
    HideExitButton();
    HideInvalidStuffBadge();
    HideMoveHint();
    SetSpecialEventProposalVisible(false);
    // Pins and emojis belong to the game manager, so without one there are none to free.
    if (const GameManager* game = GameManager::Instance()) {
        game->PinManager().FreeAllPins();
        game->EmojiManager().FreeAllEmojies();
    }
}

// Counters.

void GameHudManager::SetResourcesVisible(bool visible) { _resourcesContainer->SetActive(visible); }

void GameHudManager::SetCurrency(Currency currency, int amount, float duration) {
    GetCurrencyControl(static_cast<int>(currency)).SetValueTo(amount, duration);
}

void GameHudManager::SetCurrencyWithFx(Currency currency, int increase, std::function<int()> getAmount,
                                       engine::Vector3 source, float duration) {
    const ui::CurrencyControl& counter = GetCurrencyControl(static_cast<int>(currency));
    // Takes the depth of the counter's image, so that the icons start in the same plane as their
    // target.
    source.z = counter.Image().GetTransform().Position().z;
    // The amount is asked for when the first icon arrives and not now, so the counter runs to the
    // value of that moment, even if it changed during the flight. The callbacks hold this HUD and
    // the counter without owning them, so both must outlive the flight.
    FlyingCurrencyFx::Show({
        .Currency = currency,
        .CurrencyAmount = increase,
        .Flight = {.SourcePosition = source,
                   .FirstHitCallback = [=, this] { SetCurrency(currency, getAmount(), duration); },
                   .FlyEndRepeatFx = [&counter] { ui::TweenExtensions::BounceSimple(counter.Root(), 0.9f, 0.15f); }},
    });
}

void GameHudManager::UpdateTicketsCounterState() {
    const GameSaveData* save = GameSaveData::Instance();
    // No save counts as no tickets, which hides the counter.
    const int tickets = save ? save->Get(Currency::Tickets) : 0;
    // A player with 5 tickets sees the counter, but not with a subscription or where purchases are
    // disabled.
    const bool isShown =
        tickets > 0 && !IapServiceHelper::HasAnySubsciption() && engine::Publisher::Current().ArePurchasesEnabled();
    engine::SceneObject& counter = GetCurrencyControl(static_cast<int>(Currency::Tickets)).Owner();
    // Only a change of visibility goes further. While the counter stays shown, new amounts reach
    // it through SetCurrency.
    if (isShown == counter.IsActive()) return;
    counter.SetActive(isShown);
    if (isShown) SetCurrency(Currency::Tickets, tickets);  // a hidden counter is not updated
}

// The transit shadow.

void GameHudManager::ShowTransitShadow(Action callback, float delay) {
    _loadingSplash->Show(std::move(callback), delay, 0.2f);
}
void GameHudManager::HideTransitShadow(Action callback, float delay) {
    _loadingSplash->Hide(std::move(callback), delay);
}

engine::Task<> GameHudManager::ShowTransitShadowAsync(float delay, engine::CancellationToken token) {
    // Shared by the callback and the wait, as either may outlast the other: if the token ends the
    // wait early, the splash can still call back and must find the flag alive.
    auto isShown = std::make_shared<bool>(false);
    ShowTransitShadow([isShown] { *isShown = true; }, delay);
    co_await engine::WaitUntil([isShown] { return *isShown; }, token);
}
engine::Task<> GameHudManager::HideTransitShadowAsync(float delay, engine::CancellationToken token) {
    // Shared for the same reason as in ShowTransitShadowAsync.
    auto isHidden = std::make_shared<bool>(false);
    HideTransitShadow([isHidden] { *isHidden = true; }, delay);
    co_await engine::WaitUntil([isHidden] { return *isHidden; }, token);
}

// The button in the corner.

void GameHudManager::SetSettingsButtonVisible(bool visible) {
    _isSettingsButtonVisible = visible;
    UpdateSettingsButton();
}
void GameHudManager::SetSettingsButtonMode(SettingsMode mode) {
    _settingsButtonMode = mode;
    UpdateSettingsButton();
}
// Visibility and mode are stored separately, so each setter can change one and keep the other. At
// most one of the two buttons shows, and the offers go with the settings button, so they vanish in
// pause mode.
void GameHudManager::UpdateSettingsButton() {
    _offers->SetActive(_isSettingsButtonVisible && _settingsButtonMode == SettingsMode::Settings);
    _settingButton->Owner().SetActive(_isSettingsButtonVisible && _settingsButtonMode == SettingsMode::Settings);
    _pauseButton->Owner().SetActive(_isSettingsButtonVisible && _settingsButtonMode == SettingsMode::Pause);
}

// Level controls.

void GameHudManager::SetLevelControlsVisible(bool visible) {
    SetRoomProgressVisible(visible);
    // Showing goes through the usual check, so a stage that allows no hint keeps both buttons
    // hidden. Hiding acts at once and holds until the next update decides anew.
    if (visible) return UpdateHintButtons();
    Hide({_freeHintButton.Get(), _hintComplexButton.Get()});
}

void GameHudManager::ShowCompleteButton(const engine::Object* owner, Action action) {
    ShowButton(*_completeButton, owner, std::move(action));
}
void GameHudManager::ShowNextButton(const engine::Object* owner, Action action) {
    ShowButton(*_nextButton, owner, std::move(action));
}
void GameHudManager::ShowExitButton(const engine::Object* owner, Action action) {
    ShowButton(*_exitButton, owner, std::move(action));
}
void GameHudManager::HideCompleteButton() { HideButton(*_completeButton); }
void GameHudManager::HideNextButton() { HideButton(*_nextButton); }
void GameHudManager::HideExitButton() { HideButton(*_exitButton); }

void GameHudManager::ShowButton(ui::ZephraButton& button, const engine::Object* owner, Action action) {
    // Drops the previous owner's action, so that a repeated call replaces it and one tap never
    // runs two.
    button.Clicked.Clear();
    // Registered ahead of the action: hiding afterwards would undo an action that shows the same
    // button again. It is bound to the button and not to the owner, so the button still hides
    // after the owner is gone.
    button.Clicked.Add(&button, [this, &button] {
        HideButton(button);
        // A hint or a premium box that another finger buys in this frame would come too late.
        Hide({_freeHintButton.Get(), _hintComplexButton.Get()});
        _premiumBoxPopup->Hide();
    });
    // Without an action, a tap only hides the button.
    if (action) button.Clicked.Add(owner, std::move(action));
    // A button already on screen just takes the new action; growing from zero again would make it
    // flicker.
    if (button.Owner().IsActive()) return;

    button.Owner().SetActive(true);
    engine::Tweens::Kill(&button);
    button.GetTransform().SetLocalScale(engine::Vector3::Zero);
    // Grows in half a second and then pulses without end. Both tweens use the button as id, so the
    // kill in HideButton stops whichever is running.
    engine::Tweens::Scale(button.GetTransform(), 1, 0.5f)
        .SetEase(engine::Ease::OutBack)
        .SetUnscaled()
        .SetId(&button)
        .OnComplete(&button, [&button] {
            ui::TweenExtensions::BounceInfinite(button.GetTransform(), 0.03f, 0.18f).SetId(&button);
        });
}

void GameHudManager::HideButton(ui::ZephraButton& button) {
    engine::Tweens::Kill(&button);
    button.Owner().SetActive(false);
}

// Hints.

void GameHudManager::UpdateHintButtons() {
    const GameSaveData* save = GameSaveData::Instance();
    const AbstractStage* stage = CurrentStage();
    // A stage implies a level, so Level::Current() needs no check of its own here.
    const bool canShow = save && stage && Level::Current()->ActiveRoom() && stage->CanShowHint();
    // With a count of 3, the free button shows at 0, 1 and 2 used hints; at 3 the pay button takes
    // its place.
    const bool isFree = save && save->FreeHintsUsed < GameSettings::Instance().FreeHintsCount;
    _freeHintButton->Owner().SetActive(canShow && isFree);
    _hintComplexButton->Owner().SetActive(canShow && !isFree);
}

void GameHudManager::ShowFreeHint() {
    // The save isn't checked, because UpdateHintButtons shows the free button only while there is
    // one.
    ++GameSaveData::Instance()->FreeHintsUsed;
    ShowHint();
}

void GameHudManager::ShowHint() {
    // One hint at a time: both buttons go now, and the next update brings one back if the stage
    // still allows a hint.
    Hide({_freeHintButton.Get(), _hintComplexButton.Get()});
    // Pressed in this frame, it would end the stage before the player has seen the hint. The next update enables it.
    _completeButton->SetInteractable(false);
    if (AbstractStage* stage = CurrentStage()) stage->ShowHint();
}

// Skipping the packing.

/// The ad placement for skipping what the player is packing now; none when there is nothing to skip.
static const char* SkipPlacement() {
    // The save is checked first because UpdateSkipTrashButtons reads the used skips from it as
    // soon as it gets a placement.
    if (!GameSaveData::Instance() || !GameSettings::Instance().EnableSkipTrashStage) return nullptr;
    // Outside a level, the only thing that can be skipped is the map's step of removing old stuff.
    if (!Level::Current())
        return home::MapZoneRemoveOldStuffStep::CanSkipStep() ? "ad_rewarded_skip_depacking_meta" : nullptr;
    const AbstractStage* stage = CurrentStage();
    return stage && stage->CanSkipStage() ? "ad_rewarded_skip_depacking_level" : nullptr;
}

void GameHudManager::UpdateSkipTrashButtons() {
    const char* placement = SkipPlacement();
    const int used = placement ? GameSaveData::Instance()->FreeSkipsUsed : 0;
    // With a count of 2, skips are free at 0 and 1 used, and paid from 2 on. Without a placement
    // both flags are false and both buttons go.
    const bool isFree = placement && used < GameSettings::Instance().FreeSkipsCount;
    const bool isPaid = placement && !isFree;
    if (isFree) _freeSkipButton->SetCounter(used);
    // Done only when the button is about to appear, so that it gets the placement of the level or
    // map at hand and isn't set up again in every frame.
    if (isPaid && !_skipComplexButton->Owner().IsActive()) _skipComplexButton->Initialize(placement, placement);
    _freeSkipButton->Owner().SetActive(isFree);
    _skipComplexButton->Owner().SetActive(isPaid);
}

static void SetRoomDraggable(bool draggable) {
    const Level* level = Level::Current();
    // Outside a level, or in one without such a controller, there is no room to lock and the call
    // does nothing.
    UserInputController* input = level ? level->Owner().Below<UserInputController>() : nullptr;
    if (!input) return;
    input->SetStuffDragEnabled(draggable);
    input->SetCameraDragAndZoomEnabled(draggable);
}

void GameHudManager::ShowSkipTrashButtonTutorial() {
    // Checks the parents too: a button inside a hidden container can't be pointed at or tapped.
    if (!_freeSkipButton->Owner().IsActiveInHierarchy()) return;
    const engine::RectTransform& button = RectOf(*_freeSkipButton);
    const engine::Vector2 center = button.Rect().Center();
    TutorialController& tutorials = TutorialController::Current();
    // Clears the overlay of other tutorials before the shade and the pointer are bound to this
    // button.
    tutorials.HideAll();
    tutorials.Shade().ShowBindedToRectTransform(button);
    // The pointer aims 60 below the centre in y, so a centre at y = 0 gives -60.
    tutorials.ClickTutorial().ShowBindedToUiObject(button, {center.x, center.y - 60, 0});
    SetRoomDraggable(false);
    // From now on UpdateSkipTutorial watches the overlay, and unlocks the room if the tutorial
    // ends without a tap on the button.
    _isSkipTutorialShown = true;
}

void GameHudManager::HideSkipTrashButtonTutorial() {
    TutorialController::Current().HideAll();
    // Undoes the lock from ShowSkipTrashButtonTutorial; without this the player could move neither
    // stuff nor camera.
    SetRoomDraggable(true);
    _isSkipTutorialShown = false;
}

void GameHudManager::UpdateSkipTutorial() {
    if (!_isSkipTutorialShown) return;
    // Either branch clears the flag, so the room is unlocked once. The first one must not call
    // HideSkipTrashButtonTutorial, whose HideAll would also remove the tutorial that has just
    // taken over.
    if (!TutorialController::Current().Shade().IsShownAround(_freeSkipButton->GetTransform())) {
        // Another tutorial has taken the overlay over, and knows nothing of the locked room.
        SetRoomDraggable(true);
        _isSkipTutorialShown = false;
    } else if (!_freeSkipButton->Owner().IsActive()) {
        // The shade takes every touch and the back key, so without the button there would be no way out.
        HideSkipTrashButtonTutorial();
    }
}

void GameHudManager::OnFreeSkipClicked() {
    GameSaveData& save = *GameSaveData::Instance();
    // The flag in the save stays true until the first free skip. The exchange clears it and
    // returns the old value, so later taps don't touch the overlay, which may then belong to
    // another tutorial.
    if (std::exchange(save.Tutorials().SkipTrashButton, false)) HideSkipTrashButtonTutorial();
    ++save.FreeSkipsUsed;
    SkipTrashStage();
}

void GameHudManager::SkipTrashStage() {
    // A second tap in this frame would otherwise skip whatever follows the current stage.
    Hide({_freeSkipButton.Get(), _skipComplexButton.Get()});
    // The same split as in SkipPlacement: a level skips its stage, and outside one the map's
    // running step is skipped.
    if (Level* level = Level::Current())
        level->SkipCurrentStage();
    else
        home::MapZoneRemoveOldStuffStep::SkipRunningStep();
}

// Widgets.

RoomProgressPanel& GameHudManager::Progress() const { return *_progress; }
void GameHudManager::SetRoomProgressVisible(bool visible) { _progress->Owner().SetActive(visible); }

CustomizePanel& GameHudManager::CustomizePanel() const { return *_customizePanel; }
void GameHudManager::ShowCustomizePanel(ICustomizable& owner, Action onClosed) {
    _customizePanel->ShowFor(owner, std::move(onClosed));
}

void GameHudManager::ToggleDebugControls() {
    // The panel is created on the first call and kept, so later calls only flip its visibility.
    if (_debugControls)
        _debugControls->Owner().SetActive(!_debugControls->Owner().IsActive());
    else
        _debugControls = &devconsole::DebugControls::Create(*_leftSideContainer->Parent());
}

void GameHudManager::ShowInvalidStuffBadge(Stuff& stuff) { _invalidStuffBadge->ShowForStuff(stuff, Canvas()); }
void GameHudManager::HideInvalidStuffBadge() { _invalidStuffBadge->Hide(); }
void GameHudManager::ShowPremiumBoxPopup(Box& box, std::function<void(bool)> onClosed) {
    _premiumBoxPopup->ShowForBox(box, Canvas(), std::move(onClosed));
}
void GameHudManager::HidePremiumBoxPopup() { _premiumBoxPopup->Hide(); }
void GameHudManager::ShowMoveHint(Stuff& stuff) { _moveHint->ShowForStuff(stuff, Canvas()); }
void GameHudManager::HideMoveHint() { _moveHint->Hide(); }
DatingProgressBar& GameHudManager::DatingProgressBar() const { return *_datingProgressBar; }

void GameHudManager::SetEnergyVisible(bool visible) { _energyCounter->SetVisible(visible); }

void GameHudManager::SetSpecialEventIndicatorVisible(bool visible) { _specialEventIndicator->SetVisible(visible); }
// The second argument is the animation flag, so this switches at once. Only
// InitializeAndShowSpecialEventProposal can animate the change.
void GameHudManager::SetSpecialEventProposalVisible(bool visible) { _specialEventProposal->SetVisible(visible, false); }

void GameHudManager::InitializeAndShowSpecialEventProposal(const std::string& eventId, bool animated) {
    // The event must be set before the proposal appears, or it would show up without its content.
    _specialEventProposal->Initialize(eventId);
    _specialEventProposal->SetVisible(true, animated);
}

void GameHudManager::SetCityProgressBarVisible(bool visible) { _cityHomeProgressBar->SetVisible(visible); }

engine::RectTransform& GameHudManager::LeftSideContainer() const { return *_leftSideContainer; }

// Switches the owning objects and leaves the widgets' own SetVisible alone, so whether a badge has
// something to show remains its own matter.
void GameHudManager::SetSideButtonsVisible(bool visible) {
    _leftSideContainer->Owner().SetActive(visible);
    _specialEventIndicator->Owner().SetActive(visible);
    _specialEventProposal->Owner().SetActive(visible);
}

void GameHudManager::SetBackground(engine::Sprite* sprite) {
    // In a wide window, mirrored copies continue it at both sides.
    for (engine::Image* part : _background->Owner().AllBelow<engine::Image>(true)) part->SetSprite(sprite);
    _background->Owner().SetActive(sprite != nullptr);
}

REGISTER_TYPE(GameHudManager)

}  // namespace game

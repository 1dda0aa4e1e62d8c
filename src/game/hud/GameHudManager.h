#pragma once

#include "engine/maths/Vector.h"
#include "engine/tasks/Cancellation.h"
#include "engine/tasks/Task.h"
#include "game/core/data/Currency.h"
#include "ui/screens/BackButtonController.h"
#include "ui/screens/HudManager.h"

#include <functional>
#include <string>

namespace engine {
class Image;
class Sprite;
}  // namespace engine

namespace ui {
class ZephraButton;
}

namespace devconsole {
class DebugControls;
}

namespace events {
class SpecialEventIndicator;
class SpecialEventProposal;
}  // namespace events

namespace game {

class Announcer;
class Box;
class ButtonWithCounter;
class CityHomeProgressBar;
class ComplexButton;
class CustomizePanel;
class DatingProgressBar;
class EnergyCounter;
class ICustomizable;
class InvalidStuffBadge;
class MoveHint;
class PremiumBoxPopup;
class RoomProgressPanel;
class SplashTransition;
class Stuff;

/// The screen that the corner button opens.
enum class SettingsMode { Settings, Pause };

/// The overlay above every location and level. It lives as long as the game.
///
/// - The *counters* show currencies; whoever changes an amount also tells the HUD.
/// - The *hint* and *skip* buttons are free while free uses remain, and pay buttons afterwards. The HUD asks the
///   running stage in every frame whether they are shown.
/// - The *complete*, *next* and *exit* buttons are shown by stages, each with the action that a tap runs.
/// - The *transit shadow* is the loading splash that covers a change of location.
/// - Other *widgets* belong to their features; the HUD only holds them and forwards a few calls.
class GameHudManager final : public ui::HudManager, public ui::IBackButtonHandler {
public:
    using Action = std::function<void()>;
    /// Seconds that a counter counts up after currency has flown into it.
    static constexpr float CurrencyFxDuration = 1.5f;

    /// None while no scene has one.
    static GameHudManager* Instance();
    /// Call once, as soon as there is a save.
    void Init();
    /// Hides everything that belongs to the location or level being left.
    void HideAllUI();

    // Counters.

    void SetResourcesVisible(bool visible);
    /// Counts to the amount in `duration` seconds.
    void SetCurrency(Currency currency, int amount, float duration = 0);
    /// Flies icons for `increase` from a UI point into the counter. When the first one arrives, the counter counts to
    /// the result of `getAmount`.
    void SetCurrencyWithFx(Currency currency, int increase, std::function<int()> getAmount, engine::Vector3 source,
                           float duration = CurrencyFxDuration);

    // The transit shadow.

    SplashTransition* LoadingSplash() const { return _loadingSplash.Get(); }
    void ShowTransitShadow(Action callback = {}, float delay = 0) override;
    void HideTransitShadow(Action callback = {}, float delay = 0) override;
    engine::Task<> ShowTransitShadowAsync(engine::CancellationToken token) { return ShowTransitShadowAsync(0, token); }
    engine::Task<> HideTransitShadowAsync(engine::CancellationToken token) { return HideTransitShadowAsync(0, token); }
    engine::Task<> ShowTransitShadowAsync(float delay, engine::CancellationToken token);
    engine::Task<> HideTransitShadowAsync(float delay, engine::CancellationToken token);

    // The button in the corner.

    bool IsSettingsButtonVisible() const { return _isSettingsButtonVisible; }  ///< unused
    void SetSettingsButtonVisible(bool visible);                               ///< unused
    SettingsMode SettingsButtonMode() const { return _settingsButtonMode; }    ///< unused
    void SetSettingsButtonMode(SettingsMode mode);

    // Level controls. A tap hides the button and runs its action, which is dropped when `owner` is destroyed.

    void SetLevelControlsVisible(bool visible);
    void ShowCompleteButton(const engine::Object* owner, Action action);
    void ShowNextButton(const engine::Object* owner, Action action);
    void ShowExitButton(const engine::Object* owner, Action action);
    void HideCompleteButton();
    void HideNextButton();
    void HideExitButton();
    /// Points the tutorial overlay at the free skip button, if that is shown, and locks the room meanwhile.
    void ShowSkipTrashButtonTutorial();
    void HideSkipTrashButtonTutorial();

    /// Shows or hides the testers' panel. Development builds only: players lack its template.
    void ToggleDebugControls();

    // Widgets of a level.

    RoomProgressPanel& Progress() const;
    void SetRoomProgressVisible(bool visible);
    game::CustomizePanel& CustomizePanel() const;
    void ShowCustomizePanel(ICustomizable& owner, Action onClosed);
    void ShowInvalidStuffBadge(Stuff& stuff);
    void HideInvalidStuffBadge();
    /// `onClosed` is told whether the offer was paid for.
    void ShowPremiumBoxPopup(Box& box, std::function<void(bool)> onClosed);
    void HidePremiumBoxPopup();
    void ShowMoveHint(Stuff& stuff);  ///< unused
    void HideMoveHint();
    game::Announcer* Announcer() const { return _announcer.Get(); }  ///< unused
    game::DatingProgressBar& DatingProgressBar() const;

    // Widgets of the locations. Each stays hidden while it has nothing to show.

    void SetEnergyVisible(bool visible);
    void SetSpecialEventIndicatorVisible(bool visible);
    void SetSpecialEventProposalVisible(bool visible);
    void InitializeAndShowSpecialEventProposal(const std::string& eventId, bool animated);
    void SetCityProgressBarVisible(bool visible);
    /// The column on the left, where screens put buttons of their own.
    engine::RectTransform& LeftSideContainer() const;
    /// Hides what the left column holds and the event's badges, or shows whatever of it is due.
    void SetSideButtonsVisible(bool visible);
    /// Behind the level or location; hidden without a sprite.
    void SetBackground(engine::Sprite* sprite);

    /// Gets the back presses that nothing else takes.
    void OnBackButtonPressed(ui::BackButtonPressedEventArgs& args) override;

protected:
    void Awake() override;
    void Update() override;

private:
    void ShowButton(ui::ZephraButton& button, const engine::Object* owner, Action action);
    static void HideButton(ui::ZephraButton& button);
    void UpdateSettingsButton();
    void UpdateTicketsCounterState();

    void UpdateHintButtons();
    void ShowFreeHint();
    void ShowHint();

    void UpdateSkipTrashButtons();
    void UpdateSkipTutorial();
    void OnFreeSkipClicked();
    void SkipTrashStage();

    engine::Ref<ui::ZephraButton> _settingButton;
    engine::Ref<ui::ZephraButton> _pauseButton;
    engine::Ref<engine::SceneObject> _resourcesContainer;
    engine::Ref<engine::RectTransform> _leftSideContainer;
    engine::Ref<SplashTransition> _loadingSplash;
    engine::Ref<engine::Image> _background;

    engine::Ref<ComplexButton> _hintComplexButton;
    engine::Ref<ComplexButton> _skipComplexButton;
    engine::Ref<ui::ZephraButton> _freeHintButton;
    engine::Ref<ButtonWithCounter> _freeSkipButton;
    engine::Ref<ui::ZephraButton> _completeButton;
    engine::Ref<ui::ZephraButton> _exitButton;
    engine::Ref<ui::ZephraButton> _nextButton;

    engine::Ref<RoomProgressPanel> _progress;
    engine::Ref<game::CustomizePanel> _customizePanel;
    engine::Ref<game::Announcer> _announcer;
    engine::Ref<InvalidStuffBadge> _invalidStuffBadge;
    engine::Ref<PremiumBoxPopup> _premiumBoxPopup;
    engine::Ref<MoveHint> _moveHint;
    engine::Ref<devconsole::DebugControls> _debugControls;  ///< null until first shown
    engine::Ref<CityHomeProgressBar> _cityHomeProgressBar;
    engine::Ref<game::DatingProgressBar> _datingProgressBar;

    engine::Ref<EnergyCounter> _energyCounter;
    engine::Ref<engine::SceneObject> _offers;  ///< the VIP and no-ads buttons; shown with the settings button

    engine::Ref<events::SpecialEventIndicator> _specialEventIndicator;
    engine::Ref<events::SpecialEventProposal> _specialEventProposal;

    bool _isSkipTutorialShown = false;
    bool _isSettingsButtonVisible = true;
    SettingsMode _settingsButtonMode = SettingsMode::Settings;

    FIELDS(GameHudManager, _settingButton, _pauseButton, _resourcesContainer, _leftSideContainer, _loadingSplash,
           _background, _cityHomeProgressBar, _hintComplexButton, _skipComplexButton, _freeHintButton, _freeSkipButton,
           _completeButton, _exitButton, _nextButton, _progress, _customizePanel, _announcer, _invalidStuffBadge,
           _premiumBoxPopup, _moveHint, _datingProgressBar, _energyCounter, _offers, _specialEventIndicator,
           _specialEventProposal)
};

}  // namespace game

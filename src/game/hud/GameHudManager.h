#pragma once

#include "engine/core/Cancellation.h"
#include "engine/core/Event.h"
#include "engine/core/Task.h"
#include "game/core/data/Currency.h"
#include "ui/screens/HudManager.h"

namespace engine {
class Button;
class Image;
class Sprite;
}  // namespace engine

namespace events {
class SpecialEventIndicator;
class SpecialEventProposal;
}  // namespace events

namespace game {

class Announcer;
class DatingProgressBar;
class EnergyCounter;
class InvalidStuffBadge;
class MoveHint;
class SplashTransition;

/// What the button in the corner is for.
enum class SettingsMode { Settings, Pause };

/// The game's part of what is always on the screen: the way between two places, and the controls of a level.
class GameHudManager final : public ui::HudManager {
public:
    /// None while no scene has one.
    static GameHudManager* Instance();
    /// Once, as soon as there is a save.
    void Init();

    // In a level.
    engine::Event<> CompleteClicked;  ///< the player has done what he wanted
    engine::Event<> HintClicked;

    SplashTransition* LoadingSplash() const { return _loadingSplash.Get(); }
    InvalidStuffBadge* Badge() const { return _badge.Get(); }
    game::MoveHint* MoveHint() const { return _moveHint.Get(); }
    game::Announcer* Announcer() const { return _announcer.Get(); }
    game::DatingProgressBar& DatingProgressBar() const;

    void ShowTransitShadow(std::function<void()> callback = {}, float delay = 0) override;
    void HideTransitShadow(std::function<void()> callback = {}, float delay = 0) override;
    engine::Task<> ShowTransitShadowAsync(engine::CancellationToken token);
    engine::Task<> HideTransitShadowAsync(engine::CancellationToken token);

    void SetResourcesVisible(bool visible);
    /// Counts to the amount in that many seconds.
    void SetCurrency(Currency currency, int amount, float duration = 0);
    /// What belongs to one place only, before another one comes.
    void HideAllUI();
    void SetLevelControlsVisible(bool visible);
    /// Offers to finish the level; a press takes the button away again.
    void ShowCompleteButton();
    void HideCompleteButton();
    void SetSettingsButtonMode(SettingsMode mode);
    // Each is seen only while there is anything to say.
    void SetEnergyVisible(bool visible);
    void SetSpecialEventIndicatorVisible(bool visible);
    void SetSpecialEventProposalVisible(bool visible);
    /// Behind everything; hidden without a picture.
    void SetBackground(engine::Sprite* picture);

protected:
    void Awake() override;

private:
    void UpdateTicketsCounterState();

    engine::Ref<engine::Button> _settingButton;
    engine::Ref<engine::Button> _pauseButton;
    engine::Ref<SplashTransition> _loadingSplash;
    engine::Ref<game::Announcer> _announcer;
    engine::Ref<engine::SceneObject> _resources;
    engine::Ref<engine::Image> _background;
    engine::Ref<engine::SceneObject> _levelControls;
    engine::Ref<engine::Button> _completeButton;
    engine::Ref<engine::Button> _hintButton;
    engine::Ref<InvalidStuffBadge> _badge;
    engine::Ref<game::MoveHint> _moveHint;
    engine::Ref<EnergyCounter> _energyCounter;
    engine::Ref<events::SpecialEventIndicator> _specialEventIndicator;
    engine::Ref<events::SpecialEventProposal> _specialEventProposal;
    engine::Ref<game::DatingProgressBar> _datingProgressBar;

    FIELDS(GameHudManager, _settingButton, _pauseButton, _loadingSplash, _announcer, _resources, _background,
           _levelControls, _completeButton, _hintButton, _badge, _moveHint, _energyCounter, _specialEventIndicator,
           _specialEventProposal, _datingProgressBar)
};

}  // namespace game

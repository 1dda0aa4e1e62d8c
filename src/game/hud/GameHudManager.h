#pragma once

#include "engine/core/Cancellation.h"
#include "engine/core/Event.h"
#include "engine/core/Task.h"
#include "game/core/Currency.h"
#include "ui/screens/HudManager.h"

namespace engine {
class Button;
class Image;
class Sprite;
}  // namespace engine

namespace game {

class Announcer;
class InvalidStuffBadge;
class SplashTransition;

/// The game's part of what is always on the screen: the way between two places, and the controls of a level.
class GameHudManager final : public ui::HudManager {
public:
    /// None while no scene has one.
    static GameHudManager* Instance();

    // In a level.
    engine::Event<> CompleteClicked;  ///< the player has done what he wanted
    engine::Event<> HintClicked;

    SplashTransition* LoadingSplash() const { return _loadingSplash.Get(); }
    InvalidStuffBadge* Badge() const { return _badge.Get(); }
    game::Announcer* Announcer() const { return _announcer.Get(); }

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
    /// Behind everything; hidden without a picture.
    void SetBackground(engine::Sprite* picture);

protected:
    void Awake() override;

private:
    engine::Ref<SplashTransition> _loadingSplash;
    engine::Ref<game::Announcer> _announcer;
    engine::Ref<engine::SceneObject> _resources;
    engine::Ref<engine::Image> _background;
    engine::Ref<engine::SceneObject> _levelControls;
    engine::Ref<engine::Button> _completeButton;
    engine::Ref<engine::Button> _hintButton;
    engine::Ref<InvalidStuffBadge> _badge;

    FIELDS(GameHudManager, _loadingSplash, _announcer, _resources, _background, _levelControls, _completeButton,
           _hintButton, _badge)
};

}  // namespace game

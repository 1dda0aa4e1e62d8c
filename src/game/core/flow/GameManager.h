#pragma once

#include "engine/assets/Asset.h"
#include "engine/core/Cancellation.h"
#include "engine/core/Event.h"
#include "engine/core/Task.h"
#include "engine/render/Sprite.h"
#include "framework/config/Singleton.h"
#include "game/core/data/LevelReward.h"
#include "game/core/data/LevelSettings.h"

#include <functional>
#include <memory>
#include <set>
#include <string>

namespace engine {
class Camera;
class Light;
}  // namespace engine
namespace events {
class SpecialEventsController;
struct SpecialEventReward;
}  // namespace events

namespace game {

class EmojiManager;
class EnergyController;
class FXManager;
class GameHudManager;
class GameInputActions;
class ISceneHandle;
class LocalizationServiceHandler;
class PinManager;
class TutorialController;

/// What a level has brought, for its result and for what follows it.
struct ResultSettings {
    LevelReward Reward;
    int GemsRewardMultiplier = 1;  ///< for a watched video
    int LevelSize = 0;
    bool IsVip = false;
    engine::Asset<engine::Sprite> RoomPhoto;
    int QualityStars = -1;                                             ///< below 0: the level has none
    bool IsGiftAvailable = true;                                       ///< gifts may follow
    std::shared_ptr<const events::SpecialEventReward> ConcreteReward;  ///< what they will be; none: any
    bool StartAgain = false;                                           ///< what comes next is the same level
};

/// Leads the player through the game: from the places between the levels into a level and, with a reward, out of it
/// again. What is about to be played, the save knows too, so a level that was left in the middle goes on after the next
/// start.
///
///     GameManager::Instance()->SetCurrentLevel(level);
///     GameManager::Instance()->SwitchToLevel();
class GameManager final : public framework::Singleton<GameManager> {
public:
    GameManager();
    ~GameManager() override;

    // Whom the rest of the game finds here.
    GameHudManager& HudManager() const;
    game::TutorialController& TutorialController() const;
    game::FXManager& FXManager() const;
    game::PinManager& PinManager() const;
    game::EmojiManager& EmojiManager() const;
    game::EnergyController& EnergyController() const;
    events::SpecialEventsController& SpecialEventsController() const;
    GameInputActions& InputActions() const { return *_input; }
    const std::shared_ptr<game::LocalizationServiceHandler>& LocalizationServiceHandler() const { return _languages; }
    void AttachLocalizationServiceHandler(std::shared_ptr<game::LocalizationServiceHandler> handler);

    // The start.
    /// Ends in the level that was left in the middle, or else in a place between the levels.
    engine::Task<> Init(engine::CancellationToken token);
    bool IsInited() const { return _isInited; }
    /// The game has started, and no location or level is being loaded.
    bool IsSettled() const;
    /// Unloads everything and starts anew from the save, once a running load has ended. `replaceSave` is called between
    /// the two, when nothing of the old game is left to write into the new record.
    engine::Task<> ReapplyGameSaveAndRestartLevelAsync(engine::CancellationToken token,
                                                       std::function<void()> replaceSave = {});
    void ReapplyGameSaveAndRestartLevel(std::function<void()> callback = {});

    // Places between the levels.
    /// To the home or the city, whichever is the player's now.
    void LoadLocation(bool showTransition, std::function<void()> transitShown = {}, std::function<void()> shown = {});
    /// The city's scene, which may be that of a special event.
    std::string GetLocationName() const;
    /// What lies behind the city, or none.
    engine::Sprite* GetLocationBackground() const;
    void SwitchToLevel();

    // The level. None: there is no current one.
    const std::shared_ptr<LevelSettings>& CurrentLevel() const { return _currentLevel; }
    /// Its name in analytics; empty between the levels.
    std::string CurrentLevelScene() const { return _currentLevel ? _currentLevel->Id : std::string(); }
    void SetCurrentLevel(std::shared_ptr<LevelSettings> level);
    /// The first main level that the player hasn't finished, or none. Those that turned out to be damaged are left out.
    std::shared_ptr<LevelSettings> NextMainLevel() const;
    /// Ids of the levels that have failed to load in this run.
    const std::set<std::string>& DamagedLevels() const { return _damagedLevels; }
    bool IsLevelReachable(const LevelSettings& level) const;
    bool IsLevelRunning() const { return _isLevelRunning; }
    /// The level that the save was left in, if it can go on at once.
    bool HasUncompletedLevel() const;
    engine::Task<> LoadLevelAsync(engine::CancellationToken token);
    engine::Task<> UnloadLevelAsync(engine::CancellationToken token);
    engine::Task<> ReloadLevelAsync(bool showTransition, engine::CancellationToken token);
    void ReloadLevel(bool showTransition, std::function<void()> callback = {});
    /// From its first stage.
    void RestartLevel();
    /// As the publisher knows it.
    static std::string GetLevelTrackingName(const LevelSettings& level);
    std::string GetLevelTrackingName() const;

    // After the level.
    /// Pays it and goes on. Quality stars below 0: the level has none. Start again: what comes next is the same level.
    void CompleteLevel(bool isWin, engine::Asset<engine::Sprite> roomPhoto, int qualityStars, bool startAgain);
    void ShowResultScreen(const ResultSettings& settings);
    /// The callback comes when the player has unpacked them, or at once when there are none. No reward: any gifts.
    void ShowGiftsScreen(bool isVip, std::shared_ptr<const events::SpecialEventReward> reward,
                         std::function<void()> callback);
    /// Presents, one after another, the event rewards that were earned but never collected.
    void ShowOwedEventRewards(std::function<void()> callback = {});

    // Shops. One that is open already stays as it is.
    static void ShowStoreScreen();
    /// The pack is sold in the store.
    static void ShowNoAdsPackScreen() { ShowStoreScreen(); }
    static void ShowVipStoreScreen();
    static void ShowTicketsRewardScreen();
    // At the start of a level. Each level has its offers once, if the settings want any there.
    static void ShowNoAdsPackScreenAtLevel(int level);
    static void ShowVipStoreScreenAtLevel(int level);

    // What is seen.
    bool DefaultLightEnabled() const;
    void SetDefaultLightEnabled(bool enabled);
    engine::Camera& UiCamera() const;
    /// Off, nothing of the user interface is painted.
    bool UiVisible() const;
    void SetUiVisible(bool visible);
    engine::Event<bool> UiVisibilityChanged;

protected:
    void OnApplicationPause(bool paused) override;

private:
    void OnCurrencyChanged(int currency, int total, int difference, const std::string& placement);
    /// Lets it go on by itself. The callback comes at its end, whichever that is; after a failure the player finds
    /// himself between the levels.
    void Run(const engine::Task<>& task, std::function<void()> callback = {});
    void InitHud();
    engine::Task<> Deinit(engine::CancellationToken token);
    engine::Task<> ShowLocationAsync(engine::CancellationToken token);
    /// A home that fails leads to the city; a city that fails offers another try.
    void SwitchToHome(std::function<void()> transitShown, std::function<void()> shown);
    void SwitchToCity(std::function<void()> transitShown, std::function<void()> shown);
    engine::Task<> SwitchToHomeAsync(std::function<void()> transitShown, std::function<void()> shown);
    engine::Task<> SwitchToCityAsync(std::function<void()> transitShown, std::function<void()> shown);
    void OnHomeClosed();
    /// Neither home nor city can be shown.
    engine::Task<> OfferAnotherTry(std::function<void()> shown);
    engine::Task<> SwitchToLevelAsync();

    void RunLevel(bool isNew);
    void StopLevel(bool isWin);
    engine::Task<> RestartLevelAsync();

    void CompleteEventLevel(const LevelSettings& level);
    /// After the result.
    void GoOn(const ResultSettings& settings);

    engine::Ref<GameHudManager> _hudManager;
    engine::Ref<game::TutorialController> _tutorialController;
    engine::Ref<game::FXManager> _fxManager;
    engine::Ref<game::PinManager> _pinManager;
    engine::Ref<game::EmojiManager> _emojiManager;
    engine::Ref<engine::Light> _defaultLight;
    engine::Ref<game::EnergyController> _energyController;
    engine::Ref<events::SpecialEventsController> _specialEventsController;

    std::unique_ptr<GameInputActions> _input;
    std::shared_ptr<game::LocalizationServiceHandler> _languages;
    std::shared_ptr<ISceneHandle> _levelSceneHandle;
    std::shared_ptr<LevelSettings> _currentLevel;
    std::set<std::string> _damagedLevels;
    unsigned _uiCullingMask = 0;
    bool _isLevelRunning = false;
    bool _isInited = false;

    FIELDS(GameManager, _hudManager, _tutorialController, _fxManager, _pinManager, _emojiManager, _defaultLight,
           _energyController, _specialEventsController)
};

}  // namespace game

#pragma once

#include "engine/assets/Asset.h"
#include "engine/core/Event.h"
#include "engine/images/Sprite.h"
#include "engine/tasks/Cancellation.h"
#include "engine/tasks/Task.h"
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

/// The outcome of a level, for the result screen and the flow after it.
struct ResultSettings {
    LevelReward Reward;
    int GemsRewardMultiplier = 1;  ///< for a watched video
    int LevelSize = 0;
    bool IsVip = false;
    engine::Asset<engine::Sprite> RoomPhoto;
    int QualityStars = -1;                                             ///< below 0: the level has none
    bool IsGiftAvailable = true;                                       ///< gifts may follow
    std::shared_ptr<const events::SpecialEventReward> ConcreteReward;  ///< a fixed gift; none: random gifts
    bool StartAgain = false;                                           ///< the same level starts again afterwards
};

/// The game's flow: from a location (home or city) into a level, through its result and gifts, and back. The current
/// level is recorded in the save, so an unfinished level resumes after a restart.
///
///     GameManager::Instance()->SetCurrentLevel(level);
///     GameManager::Instance()->SwitchToLevel();
class GameManager final : public framework::Singleton<GameManager> {
public:
    GameManager();
    ~GameManager() override;

    // The game's other managers.
    GameHudManager& HudManager() const;
    game::TutorialController& TutorialController() const;
    game::FXManager& FXManager() const;
    game::PinManager& PinManager() const;
    game::EmojiManager& EmojiManager() const;
    game::EnergyController& EnergyController() const;
    events::SpecialEventsController& SpecialEventsController() const;
    GameInputActions& InputActions() const { return *_input; }  ///< unused
    const std::shared_ptr<game::LocalizationServiceHandler>& LocalizationServiceHandler() const { return _languages; }
    void AttachLocalizationServiceHandler(std::shared_ptr<game::LocalizationServiceHandler> handler);

    // Start-up. Ends in the unfinished level, if there is one, and otherwise in a location. Gift boxes that are still
    // unopened come first.
    engine::Task<> Init(engine::CancellationToken token);
    bool IsInited() const { return _isInited; }
    /// The game has started, no location or level is being loaded, and no finished level is still to be left.
    bool IsSettled() const;
    /// Unloads everything and starts anew from the save, once a running load has ended. `replaceSave` is called between
    /// the two, when nothing of the old game is left to write into the new record.
    engine::Task<> ReapplyGameSaveAndRestartLevelAsync(engine::CancellationToken token,
                                                       std::function<void()> replaceSave = {});
    void ReapplyGameSaveAndRestartLevel(std::function<void()> callback = {});  ///< unused

    // Locations.
    /// Loads the home or the city, as the player's progress decides.
    void LoadLocation(bool showTransition, std::function<void()> transitShown = {}, std::function<void()> shown = {});
    /// The city's scene, which may be that of a special event.
    std::string GetLocationName() const;
    /// The background sprite of the city, or null.
    engine::Sprite* GetLocationBackground() const;
    void SwitchToLevel();

    // The current level; null when there is none.
    const std::shared_ptr<LevelSettings>& CurrentLevel() const { return _currentLevel; }
    /// Its name in analytics; empty between the levels.
    std::string CurrentLevelScene() const { return _currentLevel ? _currentLevel->Id : std::string(); }
    void SetCurrentLevel(std::shared_ptr<LevelSettings> level);
    /// The first main level that the player hasn't finished, or null. Levels that failed to load are skipped.
    std::shared_ptr<LevelSettings> NextMainLevel() const;
    /// Ids of the levels that have failed to load in this run.
    const std::set<std::string>& DamagedLevels() const { return _damagedLevels; }
    bool IsLevelReachable(const LevelSettings& level) const;
    bool IsLevelRunning() const { return _isLevelRunning; }
    /// Whether the save has an unfinished level whose scene is on the device.
    bool HasUncompletedLevel() const;
    engine::Task<> LoadLevelAsync(engine::CancellationToken token);
    engine::Task<> UnloadLevelAsync(engine::CancellationToken token);
    engine::Task<> ReloadLevelAsync(bool showTransition, engine::CancellationToken token);
    void ReloadLevel(bool showTransition, std::function<void()> callback = {});
    /// Restarts the level from its first stage.
    void RestartLevel();
    /// The level's name in analytics.
    static std::string GetLevelTrackingName(const LevelSettings& level);
    std::string GetLevelTrackingName() const;

    // After the level.
    /// Pays the plain reward and continues. `qualityStars` is below 0 for a level without them; `startAgain` restarts
    /// the same level afterwards.
    void CompleteLevel(bool isWin, engine::Asset<engine::Sprite> roomPhoto, int qualityStars, bool startAgain);
    void ShowResultScreen(const ResultSettings& settings);
    /// Calls back when the gifts are opened, or at once when there are none. Without a reward the gifts are random.
    void ShowGiftsScreen(bool isVip, std::shared_ptr<const events::SpecialEventReward> reward,
                         std::function<void()> callback);
    /// Presents, one after another, the event rewards that were earned but never collected.
    void ShowOwedEventRewards(std::function<void()> callback = {});

    // Store screens. Each does nothing if its screen is open already.
    static void ShowStoreScreen();
    /// The pack is sold in the store.
    static void ShowNoAdsPackScreen() { ShowStoreScreen(); }
    static void ShowVipStoreScreen();
    static bool IsStoreOpen();              ///< the store or the subscription's screen
    static void ShowTicketsRewardScreen();  ///< unused
    // Called at the start of a level. Shows the offer once for each level that the settings name.
    static void ShowNoAdsPackScreenAtLevel(int level);
    static void ShowVipStoreScreenAtLevel(int level);

    // Light and UI visibility.
    bool DefaultLightEnabled() const;  ///< unused
    void SetDefaultLightEnabled(bool enabled);
    engine::Camera& UiCamera() const;
    /// While false, no UI is drawn.
    bool UiVisible() const;
    void SetUiVisible(bool visible);
    engine::Event<bool> UiVisibilityChanged;

protected:
    void OnApplicationPause(bool paused) override;

private:
    void OnCurrencyChanged(int currency, int total, int difference, const std::string& placement);
    /// Runs the task detached; the callback comes whatever the outcome, and a failure returns the player to the home or
    /// the city.
    void Run(const engine::Task<>& task, std::function<void()> callback = {});
    void InitHud();
    void ShowCurrencies();
    /// Loads the unfinished level, or else a location.
    engine::Task<> ResumeAsync(engine::CancellationToken token);
    engine::Task<> Deinit(engine::CancellationToken token);
    engine::Task<> ShowLocationAsync(engine::CancellationToken token);
    /// A home that fails leads to the city; a city that fails offers another try.
    void SwitchToHome(std::function<void()> transitShown, std::function<void()> shown);
    void SwitchToCity(std::function<void()> transitShown, std::function<void()> shown);
    engine::Task<> SwitchToHomeAsync(std::function<void()> transitShown, std::function<void()> shown);
    engine::Task<> SwitchToCityAsync(std::function<void()> transitShown, std::function<void()> shown);
    void OnHomeClosed();
    /// Shows the retry alert, when neither the home nor the city can be loaded.
    engine::Task<> OfferAnotherTry(std::function<void()> shown);
    engine::Task<> SwitchToLevelAsync();

    void RunLevel(bool isNew);
    void StopLevel(bool isWin);
    engine::Task<> RestartLevelAsync();

    void CompleteEventLevel(const LevelSettings& level);
    /// Continues the flow after the result screen.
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
    bool _isResuming = false;  ///< the game starts, and shows no level or location yet

    FIELDS(GameManager, _hudManager, _tutorialController, _fxManager, _pinManager, _emojiManager, _defaultLight,
           _energyController, _specialEventsController)
};

}  // namespace game

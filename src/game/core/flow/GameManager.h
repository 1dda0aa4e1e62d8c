#pragma once

#include "engine/assets/Asset.h"
#include "engine/core/Cancellation.h"
#include "engine/core/Event.h"
#include "engine/core/Task.h"
#include "engine/render/Sprite.h"
#include "framework/config/Singleton.h"
#include "game/core/LevelSettings.h"

#include <functional>
#include <memory>
#include <set>
#include <string>

namespace engine {
class Light;
}

namespace game {

class EmojiManager;
class FXManager;
class GameHudManager;
class GameInputActions;
class ISceneHandle;
class LocalizationServiceHandler;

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

    engine::Event<bool> UiVisibleChanged;

    bool IsInited() const { return _isInited; }
    GameHudManager& Hud() const;
    game::FXManager& FXManager() const;
    game::EmojiManager& EmojiManager() const;
    GameInputActions& InputActions() const { return *_input; }
    const std::shared_ptr<LocalizationServiceHandler>& Languages() const { return _languages; }
    void AttachLocalizationServiceHandler(std::shared_ptr<LocalizationServiceHandler> handler);

    // The start.
    /// Ends in the level that was left in the middle, or else in a place between the levels.
    engine::Task<> Init(engine::CancellationToken token);
    /// A save from the cloud has taken the place of the other one.
    engine::Task<> ReapplyGameSaveAndRestartLevelAsync(engine::CancellationToken token);
    void ReapplyGameSaveAndRestartLevel(std::function<void()> callback = {});

    // Places between the levels.
    /// To the home or the city, whichever is the player's now.
    void LoadLocation(bool showTransition, std::function<void()> transitShown = {}, std::function<void()> shown = {});
    void SwitchToLevel();

    // The level. None: there is no current one.
    const std::shared_ptr<LevelSettings>& CurrentLevel() const { return _currentLevel; }
    void SetCurrentLevel(std::shared_ptr<LevelSettings> level);
    /// The first main level that the player hasn't finished, or none. Those that turned out to be damaged are left out.
    std::shared_ptr<LevelSettings> NextMainLevel() const;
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

    /// The level is over: pays it and goes on. Quality stars below 0: the level has none. Start again: what comes next
    /// is the same level.
    void CompleteLevel(bool isWin, engine::Asset<engine::Sprite> roomPhoto, int qualityStars, bool startAgain);

    bool DefaultLightEnabled() const;
    void SetDefaultLightEnabled(bool enabled);
    /// Off, nothing of the user interface is painted.
    bool UiVisible() const;
    void SetUiVisible(bool visible);

private:
    void OnCurrencyChanged(int currency, int total, int difference, const std::string& placement);
    /// Lets it go on by itself. The callback comes at its end, whichever that is; after a failure the player finds
    /// himself between the levels.
    void Run(const engine::Task<>& task, std::function<void()> callback = {});
    engine::Task<> Deinit(engine::CancellationToken token);
    engine::Task<> ShowLocationAsync(engine::CancellationToken token);
    engine::Task<> SwitchToHome(std::function<void()> transitShown, std::function<void()> shown);
    engine::Task<> SwitchToCity(std::function<void()> transitShown, std::function<void()> shown);
    void OnHomeClosed();
    engine::Task<> SwitchToLevelAsync();

    void RunLevel(bool isNew);
    void StopLevel(bool isWin);
    engine::Task<> RestartLevelAsync();

    /// After the result.
    void GoOn(bool startAgain);

    engine::Ref<GameHudManager> _hudManager;
    engine::Ref<game::FXManager> _fxManager;
    engine::Ref<game::EmojiManager> _emojiManager;
    engine::Ref<engine::Light> _defaultLight;

    std::unique_ptr<GameInputActions> _input;
    std::shared_ptr<LocalizationServiceHandler> _languages;
    std::shared_ptr<ISceneHandle> _levelSceneHandle;
    std::shared_ptr<LevelSettings> _currentLevel;
    std::set<std::string> _damagedLevels;
    unsigned _uiCullingMask = 0;
    bool _isLevelRunning = false;
    bool _isInited = false;

    FIELDS(GameManager, _hudManager, _fxManager, _emojiManager, _defaultLight)
};

}  // namespace game

/*
 * Carries a level from selection to its end, with the save as the record that outlives a restart.
 * A load takes the level named in the save, brings in its scene through _levelSceneHandle and then
 * runs it. A reload stops and unloads the old scene before loading again, and a restart first
 * resets the saved progress. Stopping reports to analytics only while _currentLevel is set, so the
 * level has to be dropped after the stop, not before.
 */
#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "game/core/analytics/AnalyticsHelper.h"
#include "game/core/content/AddressableHelper.h"
#include "game/core/content/AddressableUtils.h"
#include "game/core/content/SceneHandle.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"
#include "game/core/feedbacks/FeedbacksLibrary.h"
#include "game/core/flow/GameManager.h"
#include "game/core/splash/SplashTransition.h"
#include "game/hud/GameHudManager.h"
#include "game/hud/tutorials/TutorialController.h"
#include "game/level/items/input/GameplayInputActions.h"
#include "game/level/stages/Level.h"
#include "game/level/stages/data/LevelData.h"

// GameManager's life cycle of a level: choosing, loading, running and stopping it.

namespace game {

using engine::CancellationToken;
using engine::Task;

// Begins a fresh attempt in the save: the flags of the previous attempt go together with its name,
// so a caller that wants a replay must set LevelReplay after this call. Null leaves an empty name,
// on which LoadLevelAsync throws.
void GameManager::SetCurrentLevel(std::shared_ptr<LevelSettings> level) {
    _currentLevel = std::move(level);
    GameSaveData& save = *GameSaveData::Instance();
    save.LevelName = _currentLevel ? _currentLevel->Id : std::string();
    save.LevelType = _currentLevel ? _currentLevel->Type : LevelType::Default;
    save.LevelReplay = false;
    save.LevelAdditionalReward = {};
    save.LevelIsPaid = false;
}

bool GameManager::IsLevelReachable(const LevelSettings& level) const {
    return AddressableUtils::IsReachable(level.Scene());
}

Task<> GameManager::LoadLevelAsync(CancellationToken token) {
    _input->Player.Disable();
    const GameSaveData& save = *GameSaveData::Instance();
    if (save.LevelName.empty())
        throw engine::ArgumentError("GameSaveData.Instance.LevelName is null or empty", "LevelName");
    // CompleteLevel drops the level from memory, so a level that starts again is looked up by its
    // saved name.
    if (!_currentLevel) _currentLevel = GameSettings::Instance().GetLevelSettings(save.LevelName);
    if (!_currentLevel) throw engine::InvalidOperation("There is no level '" + save.LevelName + "'");
    if (!_levelSceneHandle) _levelSceneHandle = std::make_shared<AddressableSceneHandle>(_currentLevel->Scene());

    if (IsMainQueueLevel(_currentLevel->Type))
        AnalyticsHelper::TrackLevelStarted(save.LevelNumber, GetLevelTrackingName());
    else
        AnalyticsHelper::TrackExtraLevelStarted(GetLevelTrackingName());
    // Decided before the scene loads: a record that already names this scene means that the level
    // is being resumed.
    const bool isNew = save.CurrentLevel()->LevelSceneName != _currentLevel->Scene();
    try {
        co_await AddressableHelper::LoadSceneAsync(_levelSceneHandle, HudManager().LoadingSplash(), token);
    } catch (...) {
        // A cancelled load says nothing about the level, so it doesn't count as damaged. With the
        // handle and the level dropped, the next load builds both anew from the save.
        if (!engine::IsCancellation(std::current_exception())) _damagedLevels.insert(_currentLevel->Id);
        _levelSceneHandle = nullptr;
        _currentLevel = nullptr;
        throw;
    }
    FeedbacksLibrary::Instance().PlayMusicList();
    RunLevel(isNew);
}

Task<> GameManager::UnloadLevelAsync(CancellationToken token) {
    if (!_levelSceneHandle) co_return;
    // The member is emptied before the wait, so a second call in the meantime returns at once and
    // a later load creates its own handle.
    const std::shared_ptr<ISceneHandle> handle = std::exchange(_levelSceneHandle, nullptr);
    co_await handle->ReleaseAsync(nullptr, token);
}

void GameManager::RunLevel(bool isNew) {
    if (std::exchange(_isLevelRunning, true)) return;
    HudManager().SetLevelControlsVisible(true);
    HudManager().SetEnergyVisible(false);
    HudManager().SetSpecialEventIndicatorVisible(false);
    HudManager().SetSpecialEventProposalVisible(false);
    HudManager().SetSettingsButtonMode(SettingsMode::Pause);
    GameSaveData& save = *GameSaveData::Instance();
    // For a new sorting level that is free, the count drops by one, for example from 2 to 1;
    // otherwise it is set to PaidSortingLevelRecharge.
    const GameSettings& settings = GameSettings::Instance();
    // A resumed level has already been counted.
    if (_currentLevel->Type == LevelType::Sorting && isNew)
        save.FreeSortingLevelsNumber =
            settings.IsSortingLevelFree() ? save.FreeSortingLevelsNumber - 1 : settings.PaidSortingLevelRecharge;
    // Revisiting a finished building runs without a current level. CompleteLevel recognises this
    // by the running flag and returns to a location without paying, and StopLevel sends no
    // analytics.
    if (_currentLevel->Type == LevelType::Building && save.IsCompletedLevel(_currentLevel->Id))
        SetCurrentLevel(nullptr);
    _input->Player.Enable();
}

// Only the first call after RunLevel has an effect. A reload after the result screen therefore
// doesn't report a failure for a level that CompleteLevel has already reported.
void GameManager::StopLevel(bool isWin) {
    if (!std::exchange(_isLevelRunning, false)) return;
    _input->Player.Disable();
    if (!_currentLevel) return;
    const int score = static_cast<int>(GameSaveData::Instance()->CurrentLevel()->PlayTime);
    const std::string name = GetLevelTrackingName();
    if (IsMainQueueLevel(_currentLevel->Type))
        isWin ? AnalyticsHelper::TrackLevelCompleted(score, name) : AnalyticsHelper::TrackLevelFailed(score, name);
    else
        isWin ? AnalyticsHelper::TrackExtraLevelCompleted(score, name)
              : AnalyticsHelper::TrackExtraLevelFailed(score, name);
}

// The type's suffix comes before that of a replay: a Vip level "a" becomes "a_vip_replay". The
// replay flag is read from the save, whichever level is passed in.
std::string GameManager::GetLevelTrackingName(const LevelSettings& level) {
    std::string name = level.Id;
    if (level.Type == LevelType::Vip) name += "_vip";
    if (level.Type == LevelType::Sorting) name += "_sorting";
    if (level.Type == LevelType::SpecialEvent) name += "_event";
    return GameSaveData::Instance()->LevelReplay ? name + "_replay" : name;
}
std::string GameManager::GetLevelTrackingName() const {
    return _currentLevel ? GetLevelTrackingName(*_currentLevel) : std::string();
}

// A level that is still running is reported as failed here. Tracking is reset only after that
// report and before the load reports a new start.
Task<> GameManager::ReloadLevelAsync(bool showTransition, CancellationToken token) {
    if (showTransition) co_await HudManager().ShowTransitShadowAsync(token);
    HudManager().HideAllUI();
    StopLevel(false);
    AnalyticsHelper::ResetLevelTracking();
    co_await UnloadLevelAsync(token);
    co_await LoadLevelAsync(token);
    if (showTransition) co_await HudManager().HideTransitShadowAsync(token);
}
// GoOn passes Progression::MoveToNextLevel as the callback, so the reloaded level runs while the
// save no longer names it. RestartLevelAsync handles that state.
void GameManager::ReloadLevel(bool showTransition, std::function<void()> callback) {
    Run(ReloadLevelAsync(showTransition, engine::CancellationSource::Global().Token()), std::move(callback));
}

void GameManager::RestartLevel() {
    if (Level* level = Level::Current()) level->Abandon();
    TutorialController().HideAll();
    Run(RestartLevelAsync());
}
Task<> GameManager::RestartLevelAsync() {
    const CancellationToken token = engine::CancellationSource::Global().Token();
    // The level writes to its record until it is unloaded.
    co_await HudManager().ShowTransitShadowAsync(token);
    GameSaveData& save = *GameSaveData::Instance();
    // A level that was reloaded after its result is already counted, and no longer named in the save.
    if (save.LevelName.empty()) {
        // This call clears LevelReplay, so the flag is set after it. As a replay, the level
        // doesn't advance the main level number again.
        SetCurrentLevel(_currentLevel);
        save.LevelReplay = true;
    } else {
        save.ClearSpecialEventData(save.LevelName);
    }
    // A level with a record of its own leaves that of a room that is still half finished.
    if (LevelData& record = *save.CurrentLevel(); record.LevelSceneName == save.LevelName)
        record = {.LevelSceneName = record.LevelSceneName};
    // The shadow is already up, so the reload must not show and hide one of its own.
    co_await ReloadLevelAsync(false, token);
    co_await HudManager().HideTransitShadowAsync(token);
}

}  // namespace game

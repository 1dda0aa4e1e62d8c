#include "game/hud/screens/SettingsScreen.h"

#include "engine/core/Time.h"
#include "engine/data/Types.h"
#include "engine/ui/Button.h"
#include "framework/device/AudioService.h"
#include "framework/device/HapticService.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/flow/GameManager.h"
#include "game/core/language/LanguageSelectionController.h"
#include "game/hud/GameHudManager.h"
#include "ui/controls/buttons/ZephraToggle.h"
#include "ui/localization/LocalizedTextModule.h"

namespace game {

void SettingsScreen::OnLoaded() {
    const bool isPause = Parameters.Mode == SettingsMode::Pause;
    _title->SetKey(isPause ? "settings_pause_key" : "settings_title_key");
    _cachedTimeScale = engine::Time::Scale();
    if (isPause) engine::Time::SetScale(0);
    _levelButtons->SetActive(isPause);
    const GameManager& game = *GameManager::Instance();
    // A building's level has no beginning to go back to. One that is only visited again isn't even the current level.
    _restartButton->Owner().SetActive(game.CurrentLevel() && game.CurrentLevel()->Type != LevelType::Building);
    _languages->Initialize(game.LocalizationServiceHandler());
    SetUpSwitches();
    _closeButton->Clicked.Add(this, &SettingsScreen::Close);
    _restartButton->Clicked.Add(this, &SettingsScreen::OnRestart);
    _homeButton->Clicked.Add(this, &SettingsScreen::OnHome);
    UIScreen::OnLoaded();
}

void SettingsScreen::SetUpSwitches() {
    framework::IAudioService& audio = framework::AudioService::Instance();
    _bgmToggle->InitWith(!audio.MuteMusic());
    _sfxToggle->InitWith(!audio.MuteSfx());
    _hapticToggle->InitWith(framework::HapticService::Instance().IsEnabled());
    _bgmToggle->Changed.Add(this, [](bool on) {
        GameSaveData::Instance()->MuteMusic = !on;
        framework::AudioService::Instance().SetMuteMusic(!on);
    });
    _sfxToggle->Changed.Add(this, [](bool on) {
        GameSaveData::Instance()->MuteSfx = !on;
        framework::AudioService::Instance().SetMuteSfx(!on);
    });
    _hapticToggle->Changed.Add(this, [](bool on) {
        GameSaveData::Instance()->IsHapticEnabled = on;
        framework::HapticService::Instance().SetEnabled(on);
    });
}

void SettingsScreen::OnRestart() {
    GameSaveData::Instance()->LevelReplay = false;
    GameManager::Instance()->RestartLevel();
    Close();
}
void SettingsScreen::OnHome() {
    Close();
    GameManager::Instance()->LoadLocation(true);
}

void SettingsScreen::OnBackButtonPressed(ui::BackButtonPressedEventArgs& args) {
    args.Hold();
    Close();
}
void SettingsScreen::OnDestroy() {
    engine::Time::SetScale(_cachedTimeScale);
    UIScreen::OnDestroy();
}

REGISTER_TYPE(SettingsScreen)

}  // namespace game

/*
 * Runs the settings and pause panel, whose switches take effect at once in both the running
 * service and the save. Loading wires the buttons, chooses the visible rows from mode, level,
 * story and publisher, then suspends the game and plays the entrance. Closing plays the panel out
 * and resumes the game only when that ends; destruction resumes it as well. The screen's own
 * tweens have the screen as id and those of the sign-in hint have the bubble, so that either group
 * can be stopped alone. They run unscaled because a pause sets the time scale to 0.
 */
#include "game/hud/screens/SettingsScreen.h"

#include "cloud/backend/NakamaService.h"
#include "cloud/sync/CloudSavesHelper.h"
#include "engine/data/Types.h"
#include "engine/services/Device.h"
#include "engine/services/Publisher.h"
#include "engine/services/SignIn.h"
#include "engine/text/Text.h"
#include "engine/time/Time.h"
#include "engine/tween/LookTweens.h"
#include "engine/tween/TransformTweens.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/controls/Button.h"
#include "framework/config/BuildInfo.h"
#include "framework/device/AudioService.h"
#include "framework/device/HapticService.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"
#include "game/core/flow/GameManager.h"
#include "game/core/language/LanguageSelectionController.h"
#include "game/economy/purchases/IapServiceHelper.h"
#include "game/hud/GameHudManager.h"
#include "game/hud/screens/ScreenMotion.h"
#include "game/hud/screens/SocialUtils.h"
#include "game/hud/tutorials/TutorialController.h"
#include "game/level/stages/Level.h"
#include "meta/home/actions/story/H02_PartnerArrival.h"
#include "meta/home/actions/story/H02_R01_OpenZone.h"
#include "meta/home/screen/HomeScreen.h"
#include "ui/alerts/AlertsService.h"
#include "ui/controls/buttons/ZephraToggle.h"
#include "ui/localization/LocalizedTextModule.h"
#include "ui/splash/OverlayLoadingController.h"

#include <utility>

namespace game {

namespace Tweens = engine::Tweens;

static constexpr float settingsPopTime = 0.3f;

// Switches only the parent. A button that was deactivated itself stays hidden when its row is
// shown, which the shared row of restart and home relies on.
static void ShowRow(const engine::Button& button, bool shown) { button.Owner().Parent()->SetActive(shown); }

// Gives an empty id when there is no local user.
static std::string PlatformUserId() {
    return engine::SignIn::Current().LocalUser().value_or(engine::SignIn::User{}).Id;
}

// Opening.

bool SettingsScreen::IsPause() const { return Parameters.Mode == SettingsMode::Pause; }

void SettingsScreen::OnLoaded() {
    SetPlaneDistance(PlaneDistance() - 500);  // in front of the HUD's samples of floors and furniture
    _closeButton->Clicked.Add(this, &SettingsScreen::Close);
    _title->SetKey(IsPause() ? "settings_pause_key" : "settings_title_key");
    _title->SetInactiveServiceText(IsPause() ? "PAUSE" : "SETTINGS");
    _version->SetValue(framework::BuildInfo::FormatedVersion());
    _languages->Initialize(GameManager::Instance()->LocalizationServiceHandler());
    SetUpSwitches();
    SetUpWaysOut();
    SetUpLegalRows();
    SetUpCloudSaves();
    SuspendGame();
    UIScreen::OnLoaded();

    // The shade's alpha from the scene is the target. It is read before `From` applies the 0, so a
    // shade of 0.6 fades from 0 to 0.6.
    Tweens::Fade(*_shade, _shade->Alpha(), settingsPopTime).From(0.0f).SetUnscaled().SetId(this);
    ScreenMotion::FadeIn(this, RootCanvasGroup(), settingsPopTime);
    ScreenMotion::PopIn(this, *_back, settingsPopTime);
}

// The toggles start from the state of the services. They show "on" where the audio service and the
// save hold "mute", hence the negations: switching music on stores `MuteMusic` as false. Haptics
// are stored as they are shown.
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

void SettingsScreen::SetUpWaysOut() {
    // A building's level can't be restarted, and a revisited one isn't even the current level.
    const auto& level = GameManager::Instance()->CurrentLevel();
    const bool canRestart = IsPause() && level && level->Type != LevelType::Building;
    const bool isInStory = home::H02_R01_OpenZone::IsInProgress() || home::H02_PartnerArrival::IsInProgress();
    // Outside a pause there must be a home screen to leave, and neither of the two story actions
    // may be in progress. Paused in a building's level, the row has only the home button; in the
    // settings with no home screen open, the whole row disappears.
    const bool canLeave = IsPause() || (home::HomeScreen::Find() && !isInStory);
    _restartButton->Owner().SetActive(canRestart);
    _homeButton->Owner().SetActive(canLeave);
    ShowRow(*_homeButton, canRestart || canLeave);
    _restartButton->Clicked.Add(this, &SettingsScreen::OnRestartButtonClicked);
    _homeButton->Clicked.Add(this, &SettingsScreen::OnHomeButtonClicked);
}

void SettingsScreen::SetUpLegalRows() {
    engine::Publisher& publisher = engine::Publisher::Current();
    ShowRow(*_restorePurchasesButton, !IsPause() && publisher.ArePurchasesEnabled());
    // While the publisher has no answer on consent, the row stays hidden.
    ShowRow(*_gdprButton, !IsPause() && publisher.NeedsConsent().value_or(false));
    ShowRow(*_privacyPolicyButton, !IsPause());
    _restorePurchasesButton->Clicked.Add(this, [] { IapServiceHelper::RestorePurchases(); });
    _gdprButton->Clicked.Add(this, [this] {
        // The row goes before consent is revoked, so the button can't be pressed a second time.
        ShowRow(*_gdprButton, false);
        engine::Publisher::Current().RevokeConsent();
    });
    _privacyPolicyButton->Clicked.Add(
        this, [] { engine::Device::Current().OpenLink(engine::Publisher::Current().PrivacyPolicyLink()); });
}

void SettingsScreen::SuspendGame() {
    if (IsPause()) {
        // The old scale has to be saved before it is overwritten. A filled `_cachedTimeScale` also
        // tells `ResumeGame` that there is a scale to restore; outside a pause it stays empty.
        _cachedTimeScale = engine::Time::Scale();
        engine::Time::SetScale(0);
    }
    TutorialController& tutorials = TutorialController::Current();
    // Visibility is asked before hiding, so that an overlay that was invisible before isn't shown
    // on closing.
    if (tutorials.Visible()) _hiddenTutorials = &tutorials;
    tutorials.SetVisible(false);
}

// Cloud saves.

void SettingsScreen::SetUpCloudSaves() {
    const bool isEnabled = GameSettings::Instance().CloudSaveSettings.IsEnabled && cloud::CloudSavesHelper::HasServer();
    ShowRow(*_socialButton, isEnabled);
    // With cloud saves disabled or without a server the player counts as signed out, whatever the
    // save says.
    ShowSignedIn(isEnabled && GameSaveData::Instance()->IsCloudSaveActivated);
    // A failed login is repeated in the background.
    cloud::NakamaService::Instance().UserAuthenticated.Add(this,
                                                           [this](cloud::AuthenticationMode) { ShowSignedIn(true); });
    _loginInfoPopup->Owner().SetActive(false);
    _socialButton->Clicked.Add(this, &SettingsScreen::OnSocialButtonClick);
    _loginInfoButton->Clicked.Add(this, &SettingsScreen::OnLoginInfoButtonClick);
    _copyIdButton->Clicked.Add(this, [] {
        engine::Device::Current().SetClipboard(std::string(SocialUtils::TrimSocialID(PlatformUserId())));
        ui::AlertsService::Instance().ShowHint("Your ID was copied to the clipboard!", "social_id_copied_key", 1);
    });
}

// The social button names the action that a press would take, so a signed-in player reads the key
// for signing out. Called on loading, after each answer to a press, and when a background login
// succeeds.
void SettingsScreen::ShowSignedIn(bool isSignedIn) {
    _socialButtonText->SetKey(isSignedIn ? "play_services_out_key" : "play_services_in_key");
    ShowRow(*_copyIdButton, isSignedIn);
    _loginInfoButton->Owner().SetActive(!isSignedIn);
    if (!isSignedIn) return;
    // The trimmed id is a view into a temporary string, so the formatter keeps a copy of its own
    // for later calls.
    _idText->SetFormatter([id = std::string(SocialUtils::TrimShortSocialID(PlatformUserId()))](
                              const engine::Culture&, const std::string& text) { return engine::Fill(text, {id}); });
}

// The saved flag decides the direction: set, the press signs out, otherwise it signs in. The
// overlay covers the wait, and `finish` removes it whether signing in succeeded or failed.
void SettingsScreen::OnSocialButtonClick() {
    _loadingOverlay->Activate();
    // Signing in may apply a cloud save, which unloads this screen before the answer comes.
    const auto finish = [screen = engine::Ref<SettingsScreen>(this)](bool isSignedIn) {
        // Stored before the check of the screen, so the result isn't lost when the screen is gone.
        GameSaveData::Instance()->IsCloudSaveActivated = isSignedIn;
        if (!screen) return;
        screen->_loadingOverlay->Deactivate();
        screen->ShowSignedIn(isSignedIn);
    };
    if (GameSaveData::Instance()->IsCloudSaveActivated)
        cloud::CloudSavesHelper::DisableCloudSaves([finish] { finish(false); });
    else
        cloud::CloudSavesHelper::EnableCloudSaves(finish);
}

// A press on a hidden bubble pops it in. During the 0.3 seconds of popping in, further presses do
// nothing. Once it waits or is shrinking, a press restores its full size and starts the three
// seconds again.
void SettingsScreen::OnLoginInfoButtonClick() {
    engine::Transform& bubble = *_loginInfoPopup;
    if (!bubble.Owner().IsActive()) {
        bubble.Owner().SetActive(true);
        ScreenMotion::PopIn(&bubble, bubble, settingsPopTime).OnComplete(this, &SettingsScreen::HideLoginInfoLater);
    } else if (_isHintWaiting) {
        Tweens::Kill(bubble);
        bubble.SetLocalScale(engine::Vector3::One);
        HideLoginInfoLater();
    }
}

// The bubble starts to shrink after 3 seconds and is deactivated after 3.2. `_isHintWaiting` stays
// true through the shrinking as well, so a press can still bring the bubble back.
void SettingsScreen::HideLoginInfoLater() {
    _isHintWaiting = true;
    ScreenMotion::PopOut(_loginInfoPopup.Get(), *_loginInfoPopup, 0.2f, 3).OnComplete(this, [this] {
        _loginInfoPopup->Owner().SetActive(false);
        _isHintWaiting = false;
    });
}

// Closing.

void SettingsScreen::Update() {
    // A pause can begin just as the level ends. The result and the gifts would open above it, with time stopped.
    if (IsPause() && IsInteractable() && Level::Current() && !GameManager::Instance()->IsLevelRunning()) Close();
}

void SettingsScreen::OnRestartButtonClicked() {
    // In a pause the time scale is still 0 here; it returns when the closing animation completes
    // or the screen is destroyed.
    GameManager::Instance()->RestartLevel();
    Close();
}

void SettingsScreen::OnHomeButtonClicked() {
    Close();
    GameManager& game = *GameManager::Instance();
    // An open home screen takes precedence, also in pause mode; only without one does a pause load
    // the location.
    if (auto* home = home::HomeScreen::Find()) {
        game.HudManager().SetLevelControlsVisible(false);
        home->ForceClose();
    } else if (IsPause()) {  // otherwise the home was left while the settings opened, and the city is there already
        game.HudManager().HideAllUI();
        game.LoadLocation(true);
    }
}

void SettingsScreen::Close() {
    ClosingStarted();
    // Stops an unfinished entrance, which would work against the closing tweens on the same alpha
    // and scale. These start from the current values.
    Tweens::Kill(this);
    Tweens::Fade(*_shade, 0, settingsPopTime).SetUnscaled().SetId(this);
    Tweens::Fade(RootCanvasGroup(), 0, settingsPopTime).SetEase(engine::Ease::OutExpo).SetUnscaled().SetId(this);
    // The three closing tweens last equally long, so the panel's completion stands for all of
    // them. Until then the game remains suspended.
    Tweens::Scale(*_back, 0, settingsPopTime).SetUnscaled().SetId(this).OnComplete(this, [this] {
        ResumeGame();
        UIScreen::Close();
    });
}

// Each `exchange` empties its field, so what was suspended is restored once. After a normal close
// the call from `OnDestroy` finds nothing and can't overwrite a time scale set since.
void SettingsScreen::ResumeGame() {
    if (const auto scale = std::exchange(_cachedTimeScale, std::nullopt)) engine::Time::SetScale(*scale);
    if (const auto tutorials = std::exchange(_hiddenTutorials, nullptr)) tutorials->SetVisible(true);
}

void SettingsScreen::OnDestroy() {
    // Covers a screen that is unloaded without its closing animation having finished; otherwise
    // time would stay at 0.
    ResumeGame();
    UIScreen::OnDestroy();
}

REGISTER_TYPE(SettingsScreen)

}  // namespace game

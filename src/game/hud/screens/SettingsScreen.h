#pragma once

#include "ui/screens/UIScreen.h"

#include <optional>

namespace engine {
class Button;
class Image;
class Text;
}  // namespace engine
namespace ui {
class LocalizedTextModule;
class OverlayLoadingController;
class ZephraToggle;
}  // namespace ui

namespace game {

class LanguageSelectionController;
class TutorialController;
enum class SettingsMode;

struct SettingsScreenInput {
    SettingsMode Mode{};
};

/// The settings outside a level, and the pause screen inside one. While it is open the tutorial overlay is hidden and,
/// in pause mode, game time stands still. A button's *row* is its parent object, which is hidden with the button.
class SettingsScreen final : public ui::UIScreen<SettingsScreen, SettingsScreenInput> {
public:
    void OnBackButtonPressed(ui::BackButtonPressedEventArgs& args) override { CloseOnBackButton(args); }
    void Close() override;

protected:
    void OnLoaded() override;
    void Update() override;
    void OnDestroy() override;

private:
    bool IsPause() const;
    void SetUpSwitches();
    void SetUpWaysOut();
    void SetUpLegalRows();
    void SetUpCloudSaves();
    void SuspendGame();
    /// Does nothing unless the game is paused.
    void ResumeGame();

    void OnRestartButtonClicked();
    void OnHomeButtonClicked();

    void ShowSignedIn(bool isSignedIn);
    void OnSocialButtonClick();
    void OnLoginInfoButtonClick();
    void HideLoginInfoLater();

    engine::Ref<engine::Image> _shade;
    engine::Ref<engine::RectTransform> _back;  ///< the panel
    engine::Ref<ui::LocalizedTextModule> _title;
    engine::Ref<engine::Button> _closeButton;
    engine::Ref<ui::ZephraToggle> _bgmToggle, _sfxToggle, _hapticToggle;
    engine::Ref<LanguageSelectionController> _languages;
    engine::Ref<engine::Button> _restartButton, _homeButton;  ///< share a row
    engine::Ref<engine::Button> _restorePurchasesButton, _gdprButton, _privacyPolicyButton;
    engine::Ref<engine::Button> _socialButton, _copyIdButton, _loginInfoButton;
    engine::Ref<ui::LocalizedTextModule> _socialButtonText, _idText;
    engine::Ref<engine::Transform> _loginInfoPopup;
    engine::Ref<ui::OverlayLoadingController> _loadingOverlay;
    engine::Ref<engine::Text> _version;

    std::optional<float> _cachedTimeScale;
    engine::Ref<TutorialController> _hiddenTutorials;  ///< none when the overlay was invisible anyway
    bool _isHintWaiting = false;                       ///< the sign-in explanation has popped in

    FIELDS(SettingsScreen, _shade, _back, _title, _closeButton, _bgmToggle, _sfxToggle, _hapticToggle, _languages,
           _restartButton, _homeButton, _restorePurchasesButton, _gdprButton, _privacyPolicyButton, _socialButton,
           _copyIdButton, _loginInfoButton, _socialButtonText, _idText, _loginInfoPopup, _loadingOverlay, _version)
};

}  // namespace game

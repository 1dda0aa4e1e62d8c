#pragma once

#include "ui/screens/UIScreen.h"

namespace engine {
class Button;
}
namespace ui {
class LocalizedTextModule;
class ZephraToggle;
}  // namespace ui

namespace game {

class LanguageSelectionController;
enum class SettingsMode;

struct SettingsScreenInput {
    SettingsMode Mode{};
};

/// How the game sounds and speaks. In a level it is a pause, and the way out.
class SettingsScreen final : public ui::UIScreen<SettingsScreen, SettingsScreenInput> {
public:
    void OnBackButtonPressed(ui::BackButtonPressedEventArgs& args) override;

protected:
    void OnLoaded() override;
    void OnDestroy() override;

private:
    void SetUpSwitches();
    void OnRestart();
    void OnHome();

    engine::Ref<ui::LocalizedTextModule> _title;
    engine::Ref<engine::Button> _closeButton;
    engine::Ref<ui::ZephraToggle> _bgmToggle, _sfxToggle, _hapticToggle;
    engine::Ref<LanguageSelectionController> _languages;
    engine::Ref<engine::SceneObject> _levelButtons;
    engine::Ref<engine::Button> _restartButton, _homeButton;
    float _cachedTimeScale = 1;

    FIELDS(SettingsScreen, _title, _closeButton, _bgmToggle, _sfxToggle, _hapticToggle, _languages, _levelButtons,
           _restartButton, _homeButton)
};

}  // namespace game

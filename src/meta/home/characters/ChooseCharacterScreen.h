#pragma once

#include "ui/screens/UIScreen.h"

#include <map>
#include <string>
#include <vector>

namespace city {
class PredefinedCustomerController;
}
namespace game {
class Vfx;
}
namespace ui {
class LocalizedTextModule;
class ZephraButton;
}  // namespace ui

namespace home {

/// Lets the player browse the partners of the settings; the result is the chosen one's id. There is no way to leave
/// without choosing.
class ChooseCharacterScreen final : public ui::UIScreen<ChooseCharacterScreen, ui::Nothing, std::string> {
public:
    void Close() override;

protected:
    void OnLoaded() override;

private:
    /// The index wraps around at both ends.
    void Select(int index);
    city::PredefinedCustomerController& GetCharacter(const std::string& id);
    static void ShowCharacter(city::PredefinedCustomerController& character);

    engine::Ref<engine::CanvasGroup> _shade;
    engine::Ref<engine::CanvasGroup> _characterShadow;
    engine::Ref<engine::SceneObject> _characterHolder;
    engine::Ref<ui::LocalizedTextModule> _characterName;
    engine::Ref<ui::LocalizedTextModule> _description;
    engine::Ref<ui::ZephraButton> _leftButton;
    engine::Ref<ui::ZephraButton> _rigthButton;
    engine::Ref<ui::ZephraButton> _chooseButton;
    engine::Ref<game::Vfx> _heartFX;  ///< optional

    std::vector<std::string> _charactersSet;
    std::map<std::string, engine::Ref<city::PredefinedCustomerController>> _charactersCache;
    int _selectedIndex = 0;
    engine::Ref<city::PredefinedCustomerController> _selectedCharacter;

    FIELDS(ChooseCharacterScreen, _shade, _characterShadow, _characterHolder, _characterName, _description, _leftButton,
           _rigthButton, _chooseButton, _heartFX)
};

}  // namespace home

#pragma once

#include "ui/screens/UIScreen.h"

namespace engine {
class Button;
class Image;
}  // namespace engine

namespace game {

/// Announces, once, that the player has moved to a new home.
class NewHomePopupScreen final : public ui::UIScreen<NewHomePopupScreen> {
public:
    void OnBackButtonPressed(ui::BackButtonPressedEventArgs& args) override { CloseOnBackButton(args); }
    void Close() override;

protected:
    void OnLoaded() override;

private:
    engine::Ref<engine::Image> _shade;
    engine::Ref<engine::Transform> _rootContent;
    engine::Ref<engine::Button> _startButton;

    FIELDS(NewHomePopupScreen, _shade, _rootContent, _startButton)
};

}  // namespace game

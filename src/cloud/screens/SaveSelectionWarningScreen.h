#pragma once

#include "ui/screens/UIScreen.h"

namespace engine {
class Button;
class Image;
}  // namespace engine

namespace cloud {

/// Asks whether the player really wants the save with less progress. The back button declines.
class SaveSelectionWarningScreen final : public ui::UIScreen<SaveSelectionWarningScreen, ui::Nothing, bool> {
public:
    void OnBackButtonPressed(ui::BackButtonPressedEventArgs& args) override { CloseOnBackButton(args); }
    void Close() override;

protected:
    void OnLoaded() override;

private:
    void Answer(bool isAccepted);

    engine::Ref<engine::Image> _shade;
    engine::Ref<engine::Transform> _root;
    engine::Ref<engine::Button> _acceptButton;
    engine::Ref<engine::Button> _declineButton;

    FIELDS(SaveSelectionWarningScreen, _shade, _root, _acceptButton, _declineButton)
};

}  // namespace cloud

#pragma once

#include "ui/screens/UIScreen.h"

#include <string>

namespace engine {
class Button;
class Image;
}  // namespace engine
namespace ui {
class LocalizedTextModule;
}

namespace cloud {

struct CloudSaveAlertInput {
    std::string RemoteGameVersion;  ///< without the leading "v"
};

/// Tells the player that the cloud save needs a newer version of the game.
class CloudSaveAlertScreen final : public ui::UIScreen<CloudSaveAlertScreen, CloudSaveAlertInput> {
public:
    void OnBackButtonPressed(ui::BackButtonPressedEventArgs& args) override { CloseOnBackButton(args); }
    void Close() override;

protected:
    void OnLoaded() override;

private:
    engine::Ref<engine::Image> _shade;
    engine::Ref<ui::LocalizedTextModule> _messageText;  ///< {0} is the save's version, {1} the running one
    engine::Ref<engine::Button> _closeButton;

    FIELDS(CloudSaveAlertScreen, _shade, _messageText, _closeButton)
};

}  // namespace cloud

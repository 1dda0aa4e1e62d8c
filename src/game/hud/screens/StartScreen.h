#pragma once

#include "ui/screens/UIScreen.h"

namespace engine {
class Button;
}
namespace ui {
class LocalizedTextModule;
}

namespace game {

struct StartScreenInput {
    int Level = 0;  ///< 0: no caption
};

/// Shows the level's number, and waits for a tap on the start button.
class StartScreen final : public ui::UIScreen<StartScreen, StartScreenInput> {
public:
    void Close() override;

protected:
    void OnLoaded() override;

private:
    engine::Ref<engine::RectTransform> _caption;
    engine::Ref<ui::LocalizedTextModule> _level;
    engine::Ref<engine::Button> _startButton;
    engine::Ref<engine::RectTransform> _startButtonText;

    FIELDS(StartScreen, _caption, _level, _startButton, _startButtonText)
};

}  // namespace game

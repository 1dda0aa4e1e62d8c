#pragma once

#include "engine/input/Pointer.h"
#include "ui/screens/UIScreen.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

namespace game {

/// Shows that a double tap zooms the room. Any tap closes it.
class ZoomTutorialScreen final : public ui::UIScreen<ZoomTutorialScreen>, public engine::IPointerClick {
public:
    void OnPointerClick(engine::PointerData& pointer) override;
    void OnBackButtonPressed(ui::BackButtonPressedEventArgs& args) override { CloseOnBackButton(args); }
    void Close() override;

protected:
    void OnLoaded() override;

private:
    engine::Ref<engine::Image> _shade;
    engine::Ref<engine::Text> _description;
    engine::Ref<engine::Transform> _pointer;  ///< where the hand taps
    engine::Ref<engine::Text> _closeText;

    FIELDS(ZoomTutorialScreen, _shade, _description, _pointer, _closeText)
};

}  // namespace game

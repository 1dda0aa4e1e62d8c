#pragma once

#include "engine/input/Pointer.h"
#include "engine/tasks/Routine.h"
#include "ui/screens/UIScreen.h"

#include <vector>

namespace engine {
class Image;
class Text;
}  // namespace engine

namespace home {

/// Explains once what stars are for. Its items appear one after another; a tap finishes the current item, and after the
/// last one closes the screen.
class StarsTutorialScreen final : public ui::UIScreen<StarsTutorialScreen>, public engine::IPointerClick {
public:
    /// One picture with its caption, and the arrow to the next.
    struct Item {
        engine::Ref<engine::Image> Icon;
        engine::Ref<engine::Image> Arrow;
        engine::Ref<engine::Text> Description;

        void Initialize();
        engine::Routine Show();
        void ShowImmediate();

    private:
        bool _interrupted = false;
        float _descriptionAlpha = 1;  ///< as authored

        FIELDS(Item, Icon, Arrow, Description)
    };

    /// Shows the current item at once; false when all are shown.
    bool SkipStep();

    void Close() override;
    void OnPointerClick(engine::PointerData& pointer) override;
    void OnBackButtonPressed(ui::BackButtonPressedEventArgs& args) override;

protected:
    void Awake() override;
    void OnLoaded() override;

private:
    engine::Routine ShowItems();

    engine::Ref<engine::Image> _shade;
    std::vector<Item> _items;
    engine::Ref<engine::Text> _goText;
    engine::Ref<engine::Text> _closeText;

    Item* _currentItem = nullptr;

    FIELDS(StarsTutorialScreen, _shade, _items, _goText, _closeText)
};

}  // namespace home

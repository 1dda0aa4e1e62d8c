#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"

#include <memory>

namespace engine {
class Button;
class HorizontalLayout;
class Image;
}  // namespace engine

namespace game {

class LocalizationServiceHandler;

/// A carousel of languages with two buttons. The game switches to the one in the middle when the carousel stops.
class LanguageSelectionController : public engine::Component {
public:
    /// Hides the carousel unless the player may choose a language.
    void Initialize(std::shared_ptr<LocalizationServiceHandler> handler);

private:
    void SelectPreviousElement() { TurnTo(_selectedIndex - 1); }
    void SelectNextElement() { TurnTo(_selectedIndex + 1); }
    void TurnTo(int index);
    void Show(float position);

    engine::Ref<engine::HorizontalLayout> _layoutGroup;
    engine::Ref<engine::Image> _elementTemplate;
    engine::Ref<engine::Button> _leftSwitchControl;
    engine::Ref<engine::Button> _rightSwitchControl;

    std::shared_ptr<LocalizationServiceHandler> _handler;
    int _elementsCount = 0;
    int _selectedIndex = 0;  ///< the target position; not wrapped, so it may be outside the list
    float _position = 0;     ///< the current position, in elements

    FIELDS(LanguageSelectionController, _layoutGroup, _elementTemplate, _leftSwitchControl, _rightSwitchControl)
};

}  // namespace game

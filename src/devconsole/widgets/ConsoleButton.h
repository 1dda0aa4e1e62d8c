/*
 * Declares a button widget with a caption and a background, joining the common widget base with
 * the interactable and size APIs. Pointer down and up, enabling and canvas group changes all lead
 * to Draw, which sets the opacity of the face.
 */
#pragma once

#include "devconsole/widgets/BaseWidgetView.h"
#include "devconsole/widgets/FluentApi.h"
#include "engine/core/Event.h"
#include "engine/core/Object.h"
#include "engine/data/FieldMacros.h"
#include "engine/input/Pointer.h"
#include "engine/maths/Color.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/controls/Button.h"

#include <functional>
#include <string>

namespace devconsole {

// The usable state is read from the inner button, so no second flag has to be kept in step with
// it.
class ConsoleButton final : public BaseWidgetView,
                            public InteractableApi<ConsoleButton>,
                            public LayoutSizeApi<ConsoleButton>,
                            public engine::IPointerDown,
                            public engine::IPointerUp {
public:
    // Passes the button itself, so one handler can serve several buttons.
    engine::Event<ConsoleButton&> Click;

    static ConsoleButton& Create();

    // This is a reference, so copy it to keep the old text across a SetText.
    const std::string& Text() const { return _caption->Value(); }
    ConsoleButton& SetText(std::string text);
    engine::Color BackgroundColor() const { return _background->Color(); }  ///< unused
    ConsoleButton& SetBackgroundColor(engine::Color color);                 ///< unused
    engine::Color TextColor() const { return _caption->Color(); }           ///< unused
    ConsoleButton& SetTextColor(engine::Color color);                       ///< unused
    /// The handler lives as long as the button.
    ConsoleButton& AddClickHandler(std::function<void()> handler);

    bool Interactable() const override { return _button->IsInteractable(); }
    // Draw goes by this value and not by Interactable.
    bool InteractableInHierarchy() const { return _button->IsInteractableInHierarchy(); }

    // No check is needed here, as Draw keeps the disabled look by itself.
    void OnPointerDown(engine::PointerData& /*pointer*/) override { Draw(true); }
    void OnPointerUp(engine::PointerData& /*pointer*/) override { Draw(false); }

protected:
    void Awake() override;
    // Starts from the released look, even if the button was disabled in the middle of a press.
    void OnEnable() override { Draw(false); }
    // The pressed state is not stored, so a group change also ends the pressed look.
    void OnCanvasGroupChanged() override { Draw(false); }
    void ApplyInteractable(bool interactable) override;

private:
    void Draw(bool isPressed);

    engine::Ref<engine::Button> _button;
    engine::Ref<engine::Image> _background;
    engine::Ref<engine::Text> _caption;
    // Carries the interactable state, while opacity is set on _face.
    engine::Ref<engine::CanvasGroup> _canvasGroup;
    engine::Ref<engine::CanvasGroup> _face;  ///< fades while pressed or disabled

    FIELDS(ConsoleButton, _button, _background, _caption, _canvasGroup, _face)
};

}  // namespace devconsole

/*
 * Builds a button from a resource and lets callers set it up in a chain, as the setters return the
 * button itself. Awake forwards the inner button's click to Click, where the added handlers wait.
 */
#include "devconsole/widgets/ConsoleButton.h"

#include "devconsole/core/InternalResources.h"
#include "engine/data/Types.h"

#include <utility>

namespace devconsole {

constexpr float pressedAlpha = 0.65f, disabledAlpha = 0.35f;

ConsoleButton& ConsoleButton::Create() {
    return InternalResources::CreateFromResource<ConsoleButton>("Controls/ConsoleButton");
}

void ConsoleButton::Awake() {
    _button->Clicked.Add(this, [this] { Click(*this); });
}

ConsoleButton& ConsoleButton::SetText(std::string text) {
    _caption->SetValue(std::move(text));
    return *this;
}

ConsoleButton& ConsoleButton::SetBackgroundColor(engine::Color color) {
    _background->SetColor(color);
    return *this;
}

ConsoleButton& ConsoleButton::SetTextColor(engine::Color color) {
    _caption->SetColor(color);
    return *this;
}

ConsoleButton& ConsoleButton::AddClickHandler(std::function<void()> handler) {
    // The wrapper drops the button argument for handlers that take none. Each call adds a handler
    // and replaces none.
    Click.Add(this, [handler = std::move(handler)](ConsoleButton&) { handler(); });
    return *this;
}

void ConsoleButton::ApplyInteractable(bool interactable) {
    _button->SetInteractable(interactable);
    _canvasGroup->SetInteractable(interactable);
}

void ConsoleButton::Draw(bool isPressed) {
    const float alpha = isPressed ? pressedAlpha : 1;
    // Disabled wins over pressed: a button that cannot be used is drawn at 0.35 even when
    // isPressed is true.
    _face->SetAlpha(InteractableInHierarchy() ? alpha : disabledAlpha);
}

REGISTER_TYPE(ConsoleButton)

}  // namespace devconsole

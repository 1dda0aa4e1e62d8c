/*
 * Builds a titled row on top of a horizontal layout and keeps the title's look in step with the
 * row's controls.
 */
#include "devconsole/widgets/containers/ConsolePropertyLayout.h"

#include "engine/ui/layout/Alignment.h"

#include <algorithm>
#include <utility>

namespace devconsole {

constexpr float minTitleWidth = 200;

ConsolePropertyTitle::ConsolePropertyTitle(std::string title) : _view(&ConsoleText::Create()) {
    _view->SetText(std::move(title))
        .SetTextAlignment(engine::Alignment::UpperLeft)
        .SetMinWidth(minTitleWidth)
        .SetPreferredWidth(DefaultWidth)
        .SetFlexibleWidth(-1);
}

ConsolePropertyLayout::ConsolePropertyLayout(std::string title)
    : _container(&ConsoleHorizontalLayout::Create()), _title(std::move(title)) {
    // Goes to the inner layout directly, so the title comes first and stays out of `Widgets()`.
    _container->AddWidget(_title);
    // The state is polled, since a control's flag can change without the row being told.
    _container->FrameUpdate.Add(this, &ConsolePropertyLayout::UpdateTitle);
}

void ConsolePropertyLayout::AddWidget(IConsoleWidget& widget) {
    _widgets.push_back(&widget);
    _container->AddWidget(widget);
    // Nested containers count too, as they are interactable widgets.
    if (auto* interactable = dynamic_cast<IConsoleInteractableWidget*>(&widget))
        _interactableWidgets.push_back(interactable);
}

void ConsolePropertyLayout::UpdateTitle() {
    // Without this test, `any_of` on an empty list would be false and dim the title of a row
    // without controls.
    if (!_interactableWidgets.empty())
        _title.SetEnabled(std::ranges::any_of(_interactableWidgets, &IConsoleInteractableWidget::Interactable));
}

}  // namespace devconsole

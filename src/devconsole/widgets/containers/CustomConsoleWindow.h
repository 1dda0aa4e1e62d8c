#pragma once

#include "devconsole/widgets/FluentApi.h"
#include "devconsole/widgets/IConsoleWidget.h"
#include "devconsole/widgets/containers/ConsoleWindow.h"
#include "engine/core/Object.h"
#include "engine/ui/layout/LayoutGroup.h"
#include "engine/ui/layout/RectTransform.h"

#include <string>
#include <utility>
#include <vector>

namespace devconsole {

/// Base of the windows that have state and behaviour of their own. A subclass adds its widgets in its constructor, and
/// comes onto a page with `page.AddNew<MyWindow>()`.
class CustomConsoleWindow : public virtual IConsoleContainerWidget, public LayoutSpacingApi<CustomConsoleWindow> {
public:
    engine::RectTransform& RectTransform() const override { return _window->RectTransform(); }
    const std::vector<IConsoleWidget*>& Widgets() const override { return _window->Widgets(); }
    void AddWidget(IConsoleWidget& widget) override { _window->AddWidget(widget); }
    bool Interactable() const override { return _window->Interactable(); }

    engine::LinearLayout& Group() const { return _window->Group(); }
    const std::string& Caption() const { return _window->Caption(); }

protected:
    explicit CustomConsoleWindow(std::string caption)
        : _window(&ConsoleWindow::Create().SetCaption(std::move(caption))) {}

    /// The owner for callbacks that may come after the console has gone.
    const engine::Ref<ConsoleWindow>& Window() const { return _window; }
    void ApplyInteractable(bool interactable) override { _window->SetInteractable(interactable); }

private:
    engine::Ref<ConsoleWindow> _window;
};

}  // namespace devconsole

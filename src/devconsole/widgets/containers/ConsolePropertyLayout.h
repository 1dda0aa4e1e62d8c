#pragma once

#include "devconsole/widgets/ConsoleText.h"
#include "devconsole/widgets/FluentApi.h"
#include "devconsole/widgets/IConsoleWidget.h"
#include "devconsole/widgets/containers/HorizontalOrVerticalLayout.h"
#include "engine/core/Object.h"
#include "engine/ui/layout/RectTransform.h"

#include <string>
#include <vector>

namespace devconsole {

/// The label at the start of a property row. All titles ask for one width, so that the rows line up.
class ConsolePropertyTitle final : public IConsoleWidget {
public:
    static constexpr float DefaultWidth = 420;

    explicit ConsolePropertyTitle(std::string title);

    engine::RectTransform& RectTransform() const override { return _view->RectTransform(); }
    bool Enabled() const { return _view->IsTextEnabled(); }
    void SetEnabled(bool enabled) { _view->SetTextEnabled(enabled); }

private:
    engine::Ref<ConsoleText> _view;
};

/// A row of widgets behind a title. The title is dimmed while none of the row's controls is interactable.
class ConsolePropertyLayout final : public virtual IConsoleContainerWidget,
                                    public InteractableApi<ConsolePropertyLayout> {
public:
    explicit ConsolePropertyLayout(std::string title);

    engine::RectTransform& RectTransform() const override { return _container->RectTransform(); }
    /// The title is not included.
    const std::vector<IConsoleWidget*>& Widgets() const override { return _widgets; }
    void AddWidget(IConsoleWidget& widget) override;
    bool Interactable() const override { return _container->Interactable(); }

protected:
    void ApplyInteractable(bool interactable) override { _container->SetInteractable(interactable); }

private:
    void UpdateTitle();

    engine::Ref<ConsoleHorizontalLayout> _container;
    ConsolePropertyTitle _title;
    std::vector<IConsoleWidget*> _widgets;
    std::vector<IConsoleInteractableWidget*> _interactableWidgets;
};

}  // namespace devconsole

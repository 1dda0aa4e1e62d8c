#pragma once

#include "devconsole/widgets/BaseWidgetView.h"
#include "devconsole/widgets/FluentApi.h"
#include "engine/core/Object.h"
#include "engine/core/ScopeExit.h"
#include "engine/data/FieldMacros.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/controls/Control.h"
#include "engine/ui/layout/LayoutElement.h"
#include "engine/ui/layout/RectTransform.h"

namespace devconsole {

/// Base of the views of drop-downs, sliders and input fields. It fades the view while its control cannot be used.
class ControlView : public BaseWidgetView {
public:
    bool Interactable() const { return _control->IsInteractable(); }
    void SetInteractable(bool interactable);

protected:
    template <class Type>
    Type& ControlAs() const {
        return dynamic_cast<Type&>(*_control);
    }
    void OnEnable() override { Draw(); }
    void OnCanvasGroupChanged() override { Draw(); }

private:
    void Draw();

    engine::Ref<engine::Control> _control;
    engine::Ref<engine::CanvasGroup> _face;

    FIELDS(ControlView, _control, _face)
};

/// Base of the plain widgets that keep a value and own one ControlView.
template <class Self, class ViewType>
class ControlWidget : public InteractableApi<Self>, public LayoutSizeApi<Self> {
public:
    ViewType& View() const { return *_view; }
    engine::RectTransform& RectTransform() const override { return _view->RectTransform(); }
    engine::LayoutElement& LayoutElement() const { return _view->LayoutElement(); }
    bool Interactable() const override { return _view->Interactable(); }

protected:
    void ApplyInteractable(bool interactable) override { _view->SetInteractable(interactable); }

    /// True while the widget itself writes to the control, whose change events must then be ignored.
    bool IsWriting() const { return _isWriting; }
    [[nodiscard]] auto Writing() {
        _isWriting = true;
        return engine::ScopeExit([this] { _isWriting = false; });
    }

private:
    engine::Ref<ViewType> _view = &ViewType::Create();
    bool _isWriting = false;
};

}  // namespace devconsole

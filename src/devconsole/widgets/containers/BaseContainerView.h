/*
 * Gives container views their list of widgets, the transform these are placed under and one shared
 * interactable flag. The list holds plain pointers and owns nothing, so a widget must outlive the
 * view. The flag lives in the canvas group and leaves the widgets' own flags untouched.
 */
#pragma once

#include "devconsole/widgets/BaseWidgetView.h"
#include "devconsole/widgets/IConsoleWidget.h"
#include "engine/core/Object.h"
#include "engine/data/FieldMacros.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/layout/RectTransform.h"

#include <vector>

namespace devconsole {

/// Base of the views that hold other widgets. Its canvas group switches all of them at once.
class BaseContainerView : public BaseWidgetView, public virtual IConsoleContainerWidget {
public:
    engine::RectTransform& Content() const { return *_content; }
    const std::vector<IConsoleWidget*>& Widgets() const override { return _widgets; }
    void AddWidget(IConsoleWidget& widget) override;
    bool Interactable() const override { return _canvasGroup->IsInteractable(); }

protected:
    void ApplyInteractable(bool interactable) override { _canvasGroup->SetInteractable(interactable); }

private:
    // This reference and the canvas group are dereferenced without a null check, so both must be
    // set before the view is used.
    engine::Ref<engine::RectTransform> _content;
    engine::Ref<engine::CanvasGroup> _canvasGroup;
    std::vector<IConsoleWidget*> _widgets;

    FIELDS(BaseContainerView, _content, _canvasGroup)
};

}  // namespace devconsole

#pragma once

#include "devconsole/widgets/IConsoleWidget.h"
#include "engine/scene/Component.h"
#include "engine/ui/layout/LayoutElement.h"
#include "engine/ui/layout/RectTransform.h"

namespace devconsole {

/// Base of the components on the root of a widget's template.
class BaseWidgetView : public engine::Component, public virtual IConsoleWidget {
public:
    engine::RectTransform& RectTransform() const override { return engine::RectOf(*this); }
    /// Holds the size that the widget asks its container for.
    engine::LayoutElement& LayoutElement() const { return Owner().GetOrAdd<engine::LayoutElement>(); }

protected:
    /// False below a canvas group that forbids interaction.
    bool GetParentsAllowInteractions() const;
    /// Asks for a strip: fixed in thickness, and as long as the container allows.
    void SetStripSize(LayoutOrientation orientation, float thickness);
};

}  // namespace devconsole

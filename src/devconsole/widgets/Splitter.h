/*
 * Pairs a scene view that draws a separator line with a plain widget that wraps it. `Splitter`
 * creates the view, sets its direction once and afterwards only exposes its transform.
 */
#pragma once

#include "devconsole/widgets/BaseWidgetView.h"
#include "devconsole/widgets/IConsoleWidget.h"
#include "engine/core/Object.h"
#include "engine/ui/layout/RectTransform.h"

namespace devconsole {

/// A separator line, as thick as its template's preferred height.
class SplitterView final : public BaseWidgetView {
public:
    static SplitterView& Create();

    LayoutOrientation Orientation() const { return _orientation; }  ///< unused
    SplitterView& SetOrientation(LayoutOrientation orientation);

protected:
    // Must run before the first change of direction, which sizes the strip with this value; until
    // then the thickness is 0.
    void Awake() override { _lineWidth = LayoutElement().Preferred().y; }

private:
    LayoutOrientation _orientation = LayoutOrientation::Horizontal;
    float _lineWidth = 0;
};

class Splitter final : public IConsoleWidget {
public:
    explicit Splitter(LayoutOrientation orientation) : _view(&SplitterView::Create().SetOrientation(orientation)) {}
    engine::RectTransform& RectTransform() const override { return _view->RectTransform(); }

private:
    engine::Ref<SplitterView> _view;
};

}  // namespace devconsole

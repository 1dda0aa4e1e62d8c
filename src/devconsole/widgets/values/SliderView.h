/*
 * Joins a slider control and its value text in one view. Visibility and width of the text are
 * remembered here, so a caller can change one and pass the other back unchanged.
 */
#pragma once

#include "devconsole/widgets/values/ControlWidget.h"
#include "engine/core/Object.h"
#include "engine/data/FieldMacros.h"
#include "engine/ui/Text.h"
#include "engine/ui/controls/Slider.h"

namespace devconsole {

/// A slider with a text for its value at the right.
class SliderView final : public ControlView {
public:
    static SliderView& Create();

    engine::Slider& Slider() const { return ControlAs<engine::Slider>(); }
    engine::Text& ValueText() const { return *_valueText; }
    bool ValueViewVisible() const { return _valueViewVisible; }
    float ValueViewWidth() const { return _valueViewWidth; }
    void UpdateValueView(bool visible, float width);

protected:
    // The width laid out in the resource replaces the initial 80.
    void Awake() override { _valueViewWidth = _valueText->Rect().Width(); }

private:
    engine::Ref<engine::Text> _valueText;
    bool _valueViewVisible = true;
    float _valueViewWidth = 80;

    FIELDS(SliderView, _valueText)
};

}  // namespace devconsole

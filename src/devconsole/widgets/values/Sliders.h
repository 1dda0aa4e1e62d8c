/*
 * Keeps a typed value beside a slider that works in floats. Values set by code go to the control
 * and the text under the writing flag, so the control's change event is ignored. Dragging arrives
 * through that same event without the flag, is converted to the value's type, stored, and then
 * announced.
 */
#pragma once

#include "devconsole/widgets/FluentApi.h"
#include "devconsole/widgets/values/ControlWidget.h"
#include "devconsole/widgets/values/SliderView.h"
#include "engine/maths/Numbers.h"
#include "engine/text/Culture.h"
#include "engine/ui/controls/Slider.h"

#include <type_traits>

namespace devconsole {

/// A number chosen by dragging. A value set by code is kept even outside the range, with the handle at the nearer end.
/// A new range that moves the handle counts as a change by the tester.
template <class Self, class T>
class SliderBase : public ControlWidget<Self, SliderView>, public ValueChangedApi<Self> {
public:
    T Value() const { return _value; }
    Self& SetValue(T value) {
        // Must be held before the control is written, or its change event would store the
        // control's position over the value and raise ValueChanged.
        const auto writing = this->Writing();
        _value = value;
        Control().SetValue(static_cast<float>(value));
        this->View().ValueText().SetValue(engine::Culture::Current().Number(value));
        return This();
    }

    T MinValue() const { return FromPosition(Control().Minimum()); }  ///< unused
    Self& SetMinValue(T value) {                                      ///< unused
        // No writing flag is held, so a change event raised by the new range is handled like a
        // drag.
        Control().SetRange(static_cast<float>(value), Control().Maximum());
        return This();
    }
    T MaxValue() const { return FromPosition(Control().Maximum()); }  ///< unused
    Self& SetMaxValue(T value) {                                      ///< unused
        Control().SetRange(Control().Minimum(), static_cast<float>(value));
        return This();
    }
    bool IntegersOnly() const { return Control().IsWholeNumbers(); }  ///< unused
    void SetIntegersOnly(bool integersOnly) { Control().SetWholeNumbers(integersOnly); }

    bool ValueViewVisible() const { return this->View().ValueViewVisible(); }
    Self& SetValueViewVisible(bool visible) {  ///< unused
        this->View().UpdateValueView(visible, ValueViewWidth());
        return This();
    }
    float ValueViewWidth() const { return this->View().ValueViewWidth(); }
    Self& SetValueViewWidth(float width) {  ///< unused
        // While the text is hidden this only stores the width; the slider keeps the full room.
        this->View().UpdateValueView(ValueViewVisible(), width);
        return This();
    }

protected:
    SliderBase() : _value(FromPosition(Control().Value())) {
        Control().Changed.Add(&this->View(), [this](float position) {
            // SetValue finishes first, so handlers see the new value and the writing flag is
            // already cleared; they may call SetValue themselves.
            if (!this->IsWriting()) this->ValueChanged(SetValue(FromPosition(position)));
        });
    }

private:
    Self& This() { return static_cast<Self&>(*this); }
    engine::Slider& Control() const { return this->View().Slider(); }
    static T FromPosition(float position) {
        if constexpr (std::is_integral_v<T>)
            return engine::ToInt(position);
        else
            return position;
    }

    // Held in its own type because a float cannot carry every int: 16777217 would come back as
    // 16777216.
    T _value;
};

class IntSlider final : public SliderBase<IntSlider, int> {
public:
    // Runs after the base constructor, so the value has been read and the change handler connected
    // before whole numbers are switched on.
    IntSlider() { SetIntegersOnly(true); }
};

class FloatSlider final : public SliderBase<FloatSlider, float> {};

}  // namespace devconsole

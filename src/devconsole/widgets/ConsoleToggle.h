/*
 * Declares a switch that holds its value and its own interactable flag and derives its look from
 * them. Both setters, enabling and canvas group changes redraw it, so the look follows the state.
 */
#pragma once

#include "devconsole/widgets/BaseWidgetView.h"
#include "devconsole/widgets/FluentApi.h"
#include "engine/core/Object.h"
#include "engine/data/FieldMacros.h"
#include "engine/input/Pointer.h"
#include "engine/maths/Color.h"
#include "engine/ui/Image.h"

namespace devconsole {

/// An on/off switch.
class ConsoleToggle final : public BaseWidgetView,
                            public InteractableApi<ConsoleToggle>,
                            public ValueChangedApi<ConsoleToggle>,
                            public engine::IPointerClick {
public:
    static constexpr float KnobShiftX = 20, KnobShiftY = -2;

    static ConsoleToggle& Create();

    bool Value() const { return _value; }
    ConsoleToggle& SetValue(bool value);
    // Can be true while a parent forbids interaction; taps and drawing go by
    // InteractableInHierarhy.
    bool Interactable() const override { return _interactable; }
    bool InteractableInHierarhy() const { return _interactable && GetParentsAllowInteractions(); }

    void OnPointerClick(engine::PointerData& pointer) override;

protected:
    void OnEnable() override { Draw(); }
    // The parents' answer is not stored, so it has to be asked for again here.
    void OnCanvasGroupChanged() override { Draw(); }
    void ApplyInteractable(bool interactable) override;

private:
    void Draw();

    engine::Ref<engine::Image> _bar, _knob;
    // The colours of a usable switch; Draw multiplies them by 0.6 for the bar and 0.5 for the knob
    // when it is not.
    engine::Color _knobOnColor, _barOnColor, _knobOffColor, _barOffColor;
    bool _value = false;
    bool _interactable = true;

    FIELDS(ConsoleToggle, _bar, _knob, _knobOnColor, _barOnColor, _knobOffColor, _barOffColor)
};

}  // namespace devconsole

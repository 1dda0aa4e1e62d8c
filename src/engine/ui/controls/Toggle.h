#pragma once

#include "engine/core/Event.h"
#include "engine/input/Pointer.h"
#include "engine/ui/controls/Control.h"

namespace engine {

/// A switch that flips on a tap. Derived types show the change in OnValueChanged, which comes before all listeners.
class Toggle : public Control, public IPointerClick {
public:
    Event<bool> Changed;

    bool Value() const { return _value; }
    void SetValue(bool value);

    void OnPointerClick(PointerData& pointer) override;

protected:
    virtual void OnValueChanged(bool /*value*/) {}

private:
    bool _value = false;

    FIELDS(Toggle, _value)
};

}  // namespace engine

#pragma once

#include "engine/core/Event.h"
#include "engine/input/Pointer.h"
#include "engine/ui/controls/Control.h"

namespace engine {

/// A value in a range, set by dragging a handle. The fill and the handle are moved by their anchors.
class Slider : public Control, public IPointerDown, public IDrag {
public:
    Event<float> Changed;

    float Value() const { return _value; }
    void SetValue(float value);
    float Minimum() const { return _minimum; }
    float Maximum() const { return _maximum; }
    void SetRange(float minimum, float maximum);
    bool IsWholeNumbers() const { return _wholeNumbers; }
    void SetWholeNumbers(bool whole);
    /// Where the value lies between the two ends, 0 to 1.
    float NormalizedValue() const;

    void OnPointerDown(PointerData& pointer) override;
    void OnDrag(PointerData& pointer) override;

protected:
    void Awake() override;

private:
    void Take(const PointerData& pointer);
    void Show();

    float _value = 0;
    float _minimum = 0;
    float _maximum = 1;
    bool _wholeNumbers = false;
    Ref<SceneObject> _fill;
    Ref<SceneObject> _handle;

    FIELDS(Slider, _value, _minimum, _maximum, _wholeNumbers, _fill, _handle)
};

}  // namespace engine

#pragma once

#include "engine/core/Event.h"
#include "engine/data/EnumNames.h"
#include "engine/input/Pointer.h"
#include "engine/ui/controls/Control.h"

namespace engine {

enum class ScrollDirection { LeftToRight, BottomToTop };
ENUM_NAMES(ScrollDirection, LeftToRight, BottomToTop)

/// Shows the visible part of scrolling content; dragging the handle scrolls.
class Scrollbar : public Control, public IPointerDown, public IDrag {
public:
    Event<float> Changed;

    /// 0 to 1.
    float Value() const { return _value; }
    void SetValue(float value);
    /// The handle's share of the bar, 0 to 1.
    float Size() const { return _size; }
    void SetSize(float size);
    ScrollDirection Direction() const { return _direction; }
    void SetDirection(ScrollDirection direction);

    void OnPointerDown(PointerData& pointer) override;
    void OnDrag(PointerData& pointer) override;

protected:
    void Awake() override;

private:
    float PositionOf(const PointerData& pointer) const;
    LayoutAxis Along() const;
    void Show();

    float _value = 0;
    float _size = 0.2f;
    ScrollDirection _direction = ScrollDirection::LeftToRight;
    Ref<SceneObject> _handle;
    float _grip = 0;  ///< from the handle's start to the finger

    FIELDS(Scrollbar, _value, _size, _direction, _handle)
};

}  // namespace engine

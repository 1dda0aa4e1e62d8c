#pragma once

#include "engine/core/Event.h"
#include "engine/input/Pointer.h"
#include "engine/ui/Control.h"

namespace engine {

/// Shows which part of something longer is seen, and moves it by its handle.
class Scrollbar : public Control, public IPointerDown, public IDrag {
public:
    enum class Direction { LeftToRight, BottomToTop };

    Event<float> Changed;

    /// 0 to 1.
    float Value() const { return _value; }
    void SetValue(float value);
    /// The handle's share of the bar, 0 to 1.
    float Size() const { return _size; }
    void SetSize(float size);
    engine::Scrollbar::Direction Direction() const { return _direction; }
    void SetDirection(enum Direction direction);

    void OnPointerDown(PointerData& pointer) override;
    void OnDrag(PointerData& pointer) override;

protected:
    void Awake() override;

private:
    float PositionOf(const PointerData& pointer) const;
    void Show();

    float _value = 0;
    float _size = 0.2f;
    enum Direction _direction = Direction::LeftToRight;
    Ref<SceneObject> _handle;
    float _grip = 0;  ///< from the handle's start to the finger

    FIELDS(Scrollbar, _value, _size, _direction, _handle)
};

}  // namespace engine

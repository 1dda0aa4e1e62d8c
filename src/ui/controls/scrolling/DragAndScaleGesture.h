#pragma once

#include "engine/core/Event.h"
#include "engine/data/FieldMacros.h"
#include "engine/input/Pointer.h"
#include "engine/maths/Vector.h"
#include "engine/scene/Component.h"

#include <vector>

namespace ui {

/// A drag-and-pinch gesture on its area: the midpoint of two fingers drags, and their distance scales. One finger only
/// drags. Points are pixels.
class DragAndScaleGesture : public engine::Component,
                            public engine::IPointerDown,
                            public engine::IPointerUp,
                            public engine::IPointerClick,
                            public engine::IBeginDrag,
                            public engine::IDrag,
                            public engine::IEndDrag {
public:
    struct Finger {
        int Id;
        engine::Vector2 Position;
    };

    // These carry the focus: the midpoint between the fingers.
    engine::Event<engine::Vector2> FocusPointChanged;  ///< the focus jumped because a finger came down or lifted
    engine::Event<engine::Vector2> BeginDrag;
    engine::Event<engine::Vector2> Drag;
    engine::Event<engine::Vector2> EndDrag;
    // These carry the scale since the second finger came down.
    engine::Event<float> BeginScale;
    engine::Event<float> ScaleChanged;
    engine::Event<float> EndScale;
    /// A tap without movement. Also raised while the gesture is not interactable.
    engine::Event<engine::PointerData&> Click;
    /// Raised after all changes of a frame.
    engine::Event<> CompleteGestureFrame;

    /// True from the first finger down to the last finger up. After a cancelled gesture it stays true until the next
    /// one ends.
    bool IsPerformed() const { return _isPerformed; }
    const std::vector<Finger>& Fingers() const { return _fingers; }
    /// (0, 0) without any finger.
    engine::Vector2 FocusPoint() const;
    float Scale() const { return _scale; }

    /// When off, it still blocks touches but ignores them.
    bool IsInteractable() const { return _isInteractable; }
    void SetInteractable(bool interactable);
    /// Ends the gesture; fingers that are still down are ignored.
    void Cancel();

    void OnPointerDown(engine::PointerData& pointer) override { AddPointer(pointer); }
    void OnPointerUp(engine::PointerData& pointer) override { RemovePointer(pointer); }
    void OnPointerClick(engine::PointerData& pointer) override;
    void OnBeginDrag(engine::PointerData& pointer) override { AddPointer(pointer); }
    void OnDrag(engine::PointerData& pointer) override;
    void OnEndDrag(engine::PointerData& pointer) override { RemovePointer(pointer); }

protected:
    void OnDisable() override { Cancel(); }
    void OnApplicationPause(bool paused) override;
    void LateUpdate() override;

private:
    Finger* Find(int id);
    void AddPointer(const engine::PointerData& pointer);
    void RemovePointer(const engine::PointerData& pointer);
    float Distance() const;

    std::vector<Finger> _fingers;  ///< two at most
    float _startDistance = 0;
    float _scale = 1;
    bool _isPerformed = false;
    bool _isInteractable = true;

    FIELDS(DragAndScaleGesture)
};

}  // namespace ui

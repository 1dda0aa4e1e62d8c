#pragma once

#include "engine/core/Event.h"
#include "engine/core/Object.h"
#include "engine/data/FieldMacros.h"
#include "engine/input/Pointer.h"
#include "engine/maths/Vector.h"
#include "engine/scene/Component.h"
#include "engine/ui/layout/RectTransform.h"

namespace devconsole {

/// Lets a finger drag a rectangle, and keeps the rectangle inside its parent.
class UiMovableObject final : public engine::Component,
                              public engine::IBeginDrag,
                              public engine::IDrag,
                              public engine::IEndDrag {
public:
    engine::Event<UiMovableObject&> EndDrag;

    engine::RectTransform& RectTransform() const { return *_rectTransform; }
    bool IsDragging() const { return _isDragging; }

    /// The anchored position.
    engine::Vector2 Position() const { return _rectTransform->AnchoredPosition(); }
    void SetPosition(engine::Vector2 position);
    /// Measured from a point of the parent, given in fractions of its size. The own anchors must be centred.
    void SetPosition(engine::Vector2 position, engine::Vector2 anchor);
    /// Centres the anchors without moving the rectangle.
    void ResetTransformAnchors();

    void OnBeginDrag(engine::PointerData& pointer) override;
    void OnDrag(engine::PointerData& pointer) override;
    void OnEndDrag(engine::PointerData& pointer) override;

private:
    engine::RectTransform& Parent() const;

    engine::Ref<engine::RectTransform> _rectTransform;
    engine::Vector2 _dragOffset;
    bool _isDragging = false;

    FIELDS(UiMovableObject, _rectTransform)
};

}  // namespace devconsole

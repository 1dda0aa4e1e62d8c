#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/maths/Geometry.h"
#include "engine/scene/Component.h"

namespace engine {

/// A 2D trigger on a canvas, which reports overlaps to OnRectTriggerEnter and OnRectTriggerLeave. The gallery uses it
/// to load a photo when its page comes into view.
class RectTrigger final : public Component {
public:
    Vector2 Size = Vector2::One;
    Vector2 Offset;  ///< of its centre from the object

    Rect WorldRect() const;

protected:
    void OnPresenceChanged() override;

    FIELDS(RectTrigger, Size, Offset)
};

}  // namespace engine

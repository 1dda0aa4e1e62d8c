#pragma once

#include "engine/core/Geometry.h"
#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"

namespace engine {

/// A rectangle on a canvas that tells OnRectTriggerEnter and OnRectTriggerLeave which others it meets. Only x and y
/// count: pictures load when their page comes into view.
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

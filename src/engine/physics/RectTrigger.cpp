/*
 * Computes a trigger's world rectangle, and ends its contacts once the component has ended.
 */
#include "engine/physics/RectTrigger.h"

#include "engine/data/Types.h"
#include "engine/physics/TriggerContacts.h"
#include "engine/scene/Transform.h"
#include "engine/scene/WorkingList.h"

namespace engine {

Rect RectTrigger::WorldRect() const {
    const Matrix4x4& place = GetTransform().LocalToWorld();
    // A turned rectangle yields its axis-aligned box: a unit square at 45 degrees becomes about
    // 1.41 wide.
    const Bounds local{{Offset.x, Offset.y, 0}, {Size.x, Size.y, 0}};
    const Bounds world = local.Transformed(place);
    return Rect::FromMinMax(world.Min().XY(), world.Max().XY());
}

void RectTrigger::OnPresenceChanged() {
    WorkingList<RectTrigger>::Note(*this);
    if (HasEnded()) EndContactsOf(*this);
}

REGISTER_TYPE(RectTrigger)

}  // namespace engine

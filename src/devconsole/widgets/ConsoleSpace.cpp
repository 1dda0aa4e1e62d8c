/*
 * Builds fixed and flexible gaps from resources and passes the size of the fixed one to the
 * layout. Orientation and space are both stored, as each setter has to send the pair.
 */
#include "devconsole/widgets/ConsoleSpace.h"

#include "devconsole/core/InternalResources.h"
#include "engine/data/Types.h"

namespace devconsole {

ConsoleSpace& ConsoleSpace::Create() {
    return InternalResources::CreateFromResource<ConsoleSpace>("Controls/ConsoleSpace");
}

ConsoleSpace& ConsoleSpace::SetOrientation(LayoutOrientation orientation) {
    _orientation = orientation;
    SetStripSize(_orientation, _space);
    return *this;
}

ConsoleSpace& ConsoleSpace::SetSpace(float space) {
    // A negative value becomes 10, while 0 is kept as a gap without thickness.
    _space = space < 0 ? DefaultSpace : space;
    SetStripSize(_orientation, _space);
    return *this;
}

ConsoleFlexibleSpace& ConsoleFlexibleSpace::Create() {
    return InternalResources::CreateFromResource<ConsoleFlexibleSpace>("Controls/ConsoleFlexibleSpace");
}

REGISTER_TYPE(ConsoleSpace)
REGISTER_TYPE(ConsoleFlexibleSpace)

}  // namespace devconsole

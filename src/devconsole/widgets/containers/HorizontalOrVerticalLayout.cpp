/*
 * Creates the row and the column, each from a resource of its own, and registers both along with
 * their base.
 */
#include "devconsole/widgets/containers/HorizontalOrVerticalLayout.h"

#include "devconsole/core/InternalResources.h"
#include "engine/data/Types.h"

namespace devconsole {

ConsoleHorizontalLayout& ConsoleHorizontalLayout::Create() {
    return InternalResources::CreateFromResource<ConsoleHorizontalLayout>("Controls/ConsoleHorizontalLayout");
}

ConsoleVertictalLayout& ConsoleVertictalLayout::Create() {
    // The resource path and the class name are spelled differently, so neither can be derived from
    // the other.
    return InternalResources::CreateFromResource<ConsoleVertictalLayout>("Controls/ConsoleVerticalLayout");
}

REGISTER_TYPE(HorizontalOrVerticalLayout)
REGISTER_TYPE(ConsoleHorizontalLayout)
REGISTER_TYPE(ConsoleVertictalLayout)

}  // namespace devconsole

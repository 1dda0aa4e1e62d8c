/*
 * Creates the table container from its resource and passes column count and fill mode on to its
 * layout group, returning itself for chaining.
 */
#include "devconsole/widgets/containers/ConsoleColumnsLayout.h"

#include "devconsole/core/InternalResources.h"
#include "engine/data/Types.h"

namespace devconsole {

ConsoleColumnsLayout& ConsoleColumnsLayout::Create() {
    return InternalResources::CreateFromResource<ConsoleColumnsLayout>("Controls/ConsoleColumnsLayout");
}

ConsoleColumnsLayout& ConsoleColumnsLayout::SetColumnsCount(int count) {
    // The group raises counts below 1 to 1.
    _group->SetColumnsCount(count);
    return *this;
}

ConsoleColumnsLayout& ConsoleColumnsLayout::SetFillMode(ColumnsLayoutFillMode mode) {
    _group->SetFillMode(mode);
    return *this;
}

REGISTER_TYPE(ConsoleColumnsLayout)

}  // namespace devconsole

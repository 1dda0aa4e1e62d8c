/*
 * Creates the drop-down's view and sizes its list template by rows.
 */
#include "devconsole/widgets/values/DropdownView.h"

#include "devconsole/core/InternalResources.h"
#include "engine/data/Types.h"

#include <utility>

namespace devconsole {

DropdownView& DropdownView::Create() {
    return InternalResources::CreateFromResource<DropdownView>("Controls/DropdownView");
}

void DropdownView::SetMaxLines(int count) {
    // The new count is stored while the old one is compared; 10 rows of height 40 give 400.
    if (std::exchange(_maxLines, count) != count) _listTemplate->SetHeight(static_cast<float>(count) * RowHeight());
}

REGISTER_TYPE(DropdownView)

}  // namespace devconsole

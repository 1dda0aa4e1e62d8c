/*
 * Loads the separator line from its resource and turns it on request. The strip is resized only
 * when the direction changes, using the thickness recorded in `Awake`.
 */
#include "devconsole/widgets/Splitter.h"

#include "devconsole/core/InternalResources.h"
#include "engine/data/Types.h"

#include <utility>

namespace devconsole {

SplitterView& SplitterView::Create() {
    return InternalResources::CreateFromResource<SplitterView>("Controls/SplitterView");
}

SplitterView& SplitterView::SetOrientation(LayoutOrientation orientation) {
    // `exchange` stores the new direction and yields the old one. A view that is still Horizontal
    // and is asked for Horizontal keeps its template's size.
    if (std::exchange(_orientation, orientation) != orientation) SetStripSize(orientation, _lineWidth);
    return *this;
}

REGISTER_TYPE(SplitterView)

}  // namespace devconsole

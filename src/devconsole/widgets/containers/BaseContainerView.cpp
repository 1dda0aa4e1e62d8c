/*
 * Appends a widget to a container view by recording its pointer and moving its transform under the
 * content object. There is no check for duplicates: a widget added twice is listed twice.
 */
#include "devconsole/widgets/containers/BaseContainerView.h"

#include "engine/data/Types.h"
#include "engine/maths/Vector.h"

namespace devconsole {

void BaseContainerView::AddWidget(IConsoleWidget& widget) {
    _widgets.push_back(&widget);
    widget.RectTransform().SetParent(_content.Get(), false);
    widget.RectTransform().SetLocalScale(engine::Vector3::One);
}

REGISTER_TYPE(BaseContainerView)

}  // namespace devconsole

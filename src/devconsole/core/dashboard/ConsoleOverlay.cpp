/*
 * Places each added widget in the overlay by making it a child of the overlay's own transform.
 */
#include "devconsole/core/dashboard/ConsoleOverlay.h"

#include "engine/data/Types.h"
#include "engine/ui/layout/RectTransform.h"

namespace devconsole {

void ConsoleOverlay::AddWidget(IConsoleOverlayWidget& widget) {
    widget.RectTransform().SetParent(&GetTransform(), false);
}

REGISTER_TYPE(ConsoleOverlay)

}  // namespace devconsole

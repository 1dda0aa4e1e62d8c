/*
 * Loads the window from its resource and keeps the caption row in step with the caption text.
 */
#include "devconsole/widgets/containers/ConsoleWindow.h"

#include "devconsole/core/InternalResources.h"
#include "engine/data/Types.h"

#include <utility>

namespace devconsole {

ConsoleWindow& ConsoleWindow::Create() {
    return InternalResources::CreateFromResource<ConsoleWindow>("Controls/ConsoleWindow");
}

ConsoleWindow& ConsoleWindow::SetCaption(std::string caption) {
    // Emptiness is read before the next line moves the string away.
    _captionRoot->SetActive(!caption.empty());
    _caption->SetValue(std::move(caption));
    return *this;
}

REGISTER_TYPE(ConsoleWindow)

}  // namespace devconsole

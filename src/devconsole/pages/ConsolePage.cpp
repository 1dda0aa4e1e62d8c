/*
 * Creates a page from the scrollable or the plain resource, titles it and hands it to the
 * designer; the returned reference lets the caller fill it with widgets.
 */
#include "devconsole/pages/ConsolePage.h"

#include "devconsole/core/InternalResources.h"
#include "engine/data/Types.h"

namespace devconsole {

ConsolePage& AddPage(IDevConsoleDesigner& designer, std::string title, bool scrollable) {
    auto& page = InternalResources::CreateFromResource<ConsolePage>(scrollable ? "Pages/ScrollableEmptyPage"
                                                                               : "Pages/EmptyPage");
    page.SetTitle(std::move(title));
    designer.AddPage(page);
    return page;
}

REGISTER_TYPE(ConsolePage)

}  // namespace devconsole

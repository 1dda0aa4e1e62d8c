/*
 * Creates the floating button and connects its click to opening the console. The setters only
 * store defaults, so they take effect only if called before the initialize action hands them to
 * the view.
 */
#include "devconsole/core/triggers/OverlayButtonTrigger.h"

#include "devconsole/core/InternalResources.h"
#include "devconsole/core/triggers/OverlayButtonTriggerView.h"

namespace devconsole {

OverlayButtonTrigger& OverlayButtonTrigger::SetVisibleByDefault(bool visible) {
    VisibleByDefault = visible;
    return *this;
}

OverlayButtonTrigger& OverlayButtonTrigger::SetDefaultPosition(engine::Vector2 position, engine::Vector2 anchor) {
    DefaultPosition = position;
    DefaultAnchor = anchor;
    return *this;
}

void OverlayButtonTrigger::BindToDevConsole(IDevConsoleDesigner& designer, IDevConsole& console) {
    auto& view = InternalResources::CreateFromResource<OverlayButtonTriggerView>("Triggers/OverlayButtonTrigger");
    view.Clicked.Add(&console, &IDevConsole::Open);
    designer.Overlay().AddWidget(view);
    // InitFloating needs the dashboard for its toggle, so Init is left to this action. It captures
    // the trigger and the view by address, and both must still exist when it runs.
    designer.AddInitializeAction([this, &view](IDevConsoleDesigner& ready) { view.Init(ready, *this); });
}

}  // namespace devconsole

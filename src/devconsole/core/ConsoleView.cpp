/*
 * Runs the console's view: clones it from the template, wires its dashboard, and carries opening
 * and closing to the widgets. A broadcast goes page by page and walks each widget tree, calling
 * only the widgets that implement the wanted handler interface. Opening runs forward and closing
 * backward, so a container with widgets A and B is called as container, A, B and later as B, A,
 * container. Open and Close return at once if the dashboard is already in the wanted state.
 */
#include "devconsole/core/ConsoleView.h"

#include "devconsole/core/InternalResources.h"
#include "devconsole/widgets/IConsoleWidget.h"
#include "engine/data/Types.h"
#include "engine/input/EventSystem.h"

namespace devconsole {

/// Pre-order: a container comes before its widgets.
template <class Handler, class Call>
static void BroadcastForward(IConsoleWidget& widget, const Call& call) {
    if (auto* handler = dynamic_cast<Handler*>(&widget)) call(*handler);
    if (const auto* container = dynamic_cast<IConsoleContainerWidget*>(&widget))
        for (IConsoleWidget* child : container->Widgets()) BroadcastForward<Handler>(*child, call);
}

/// The forward order reversed.
template <class Handler, class Call>
static void BroadcastBackward(IConsoleWidget& widget, const Call& call) {
    if (const auto* container = dynamic_cast<IConsoleContainerWidget*>(&widget))
        for (auto child = container->Widgets().rbegin(); child != container->Widgets().rend(); ++child)
            BroadcastBackward<Handler>(**child, call);
    if (auto* handler = dynamic_cast<Handler*>(&widget)) call(*handler);
}

ConsoleView& ConsoleView::Create() {
    ConsoleView& view = engine::Clone(*InternalResources::Instance().ConsoleView);
    view.SetName("DevConsole");
    return view;
}

void ConsoleView::Init(const DevConsoleConfig& config) {
    _canvas->SetSortingOrder(config.Canvas.SortingOrder);
    // The dashboard's own close request goes through Close, so the widgets and the listeners of
    // ConsoleClosed hear of it too.
    _dashboard->CloseConsoleTriggered.Add(this, &ConsoleView::Close);
}

void ConsoleView::BroadcastInitialize(IDevConsoleDesigner& designer) {
    for (IConsolePage* page : _dashboard->Pages())
        BroadcastForward<IConsoleInitializeHandler>(*page,
                                                    [&](auto& handler) { handler.OnConsoleInitialize(designer); });
}

// The broadcasts are guarded: one failing window must not leave the game stopped behind a closed dashboard.

void ConsoleView::Open() {
    if (IsDashboardOpen()) return;
    // First the event, then the widgets, then the panel: handlers still see IsDashboardOpen() as
    // false, and can bring their content up to date before the panel opens.
    ConsoleOpening();
    for (IConsolePage* page : _dashboard->Pages())
        BroadcastForward<IConsoleOpeningHandler>(
            *page, [](auto& handler) { engine::Guarded("console opening", [&] { handler.OnConsoleOpening(); }); });
    _dashboard->Open();
}

void ConsoleView::Close() {
    if (!IsDashboardOpen()) return;
    // The reverse of Open: the panel, then the widgets from the last page to the first, then the
    // event.
    _dashboard->Close();
    for (auto page = _dashboard->Pages().rbegin(); page != _dashboard->Pages().rend(); ++page)
        BroadcastBackward<IConsoleClosedHandler>(
            **page, [](auto& handler) { engine::Guarded("console closing", [&] { handler.OnConsoleClosed(); }); });
    ConsoleClosed();
}

// Closes the dashboard itself and not through Close, which would tell the widgets and raise
// ConsoleClosed.
void ConsoleView::Awake() { _dashboard->Close(); }

void ConsoleView::OnEnable() {
    if (!engine::EventSystem::Current()) _eventSystem->SetActive(true);
}

void ConsoleView::OnDisable() {
    // Switched off whether or not OnEnable switched it on; a null reference is skipped.
    if (_eventSystem) _eventSystem->SetActive(false);
}

REGISTER_TYPE(ConsoleView)

}  // namespace devconsole

/*
 * Builds the console and passes calls on to its view. Init creates the view, lets the game's
 * OnInitialize fill it, initializes the widgets, binds the triggers and at last runs the delayed
 * actions, so each step can rely on what the earlier ones built. From then on Open and Close go to
 * the view, whose events call back OnConsoleOpening and OnConsoleClosed.
 */
#include "devconsole/core/DevConsole.h"

#include "devconsole/core/ConsoleUtils.h"
#include "devconsole/core/ConsoleView.h"
#include "devconsole/core/DevConsoleDesigner.h"
#include "devconsole/core/dashboard/ConsoleDashboard.h"
#include "devconsole/core/dashboard/ConsoleOverlay.h"
#include "devconsole/core/triggers/HotKeyTrigger.h"
#include "devconsole/core/triggers/OverlayButtonTrigger.h"
#include "devconsole/core/triggers/ThreeFingersTapTrigger.h"
#include "engine/core/Errors.h"
#include "engine/scene/Scene.h"

namespace devconsole {

void DevConsole::Init(DevConsoleConfig& config) {
    _view = &ConsoleView::Create();
    _view->ConsoleOpening.Add(this, &DevConsole::OnConsoleOpening);
    _view->ConsoleClosed.Add(this, &DevConsole::OnConsoleClosed);
    engine::Scenes::Persist(_view->Owner());
    // Set before OnInitialize, so pages can already start routines through ConsoleUtils while they
    // are built.
    ConsoleUtils::SetRoutinesExecutor(_view.Get());

    // Local to Init: a reference to the designer that a widget or trigger keeps dangles once Init
    // returns.
    DevConsoleDesigner designer(*_view);
    _view->Init(config);
    OnInitialize(designer);
    _view->BroadcastInitialize(designer);

    if (config.ConsoleTriggers.empty())
        config.ConsoleTriggers = {std::make_shared<HotKeyTrigger>('d', KeyModifiers::Ctrl),
                                  std::make_shared<ThreeFingersTapTrigger>(), std::make_shared<OverlayButtonTrigger>()};
    // The copy shares ownership, so the bound triggers stay alive with the console even if the
    // configuration goes.
    _triggers = config.ConsoleTriggers;
    for (const auto& trigger : _triggers) trigger->BindToDevConsole(designer, *this);

    // Comes after the triggers, because they receive the designer too and can still add widgets or
    // actions.
    designer.InvokeInitializeActions();
    // Set last: if a step above throws, Open and Close go on throwing InvalidOperation.
    _inited = true;
}

void DevConsole::CheckInited() const {
    if (!_inited) throw engine::InvalidOperation("Dev console is not inited yet.");
}

bool DevConsole::IsOpen() const { return _view && _view->IsDashboardOpen(); }

void DevConsole::Open() {
    CheckInited();
    _view->Open();
}

void DevConsole::Close() {
    CheckInited();
    _view->Close();
}

bool DevConsole::IsOverlayVisible() const { return _view && _view->IsOverlayVisible(); }

void DevConsole::SetOverlayVisible(bool visible) {
    // Before Init the call has no effect and is not remembered.
    if (_view) _view->SetOverlayVisible(visible);
}

ConsoleDashboard* DevConsole::Dashboard() const { return _view ? &_view->Dashboard() : nullptr; }
ConsoleOverlay* DevConsole::Overlay() const { return _view ? &_view->Overlay() : nullptr; }

// IsOpen() serves as the choice to animate. Both overloads need the view, so OnInitialize is the
// earliest place for a game to call them.
void DevConsole::MoveToPage(int index) { _view->Dashboard().MoveToPage(index, IsOpen()); }
void DevConsole::MoveToPage(const IConsolePage& page) { _view->Dashboard().MoveToPage(page, IsOpen()); }

}  // namespace devconsole

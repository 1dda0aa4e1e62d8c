#pragma once

#include "devconsole/core/DevConsoleConfig.h"
#include "devconsole/core/IDevConsole.h"
#include "devconsole/widgets/IConsoleWidget.h"
#include "engine/core/Object.h"

#include <memory>
#include <vector>

namespace devconsole {

class ConsoleDashboard;
class ConsoleOverlay;
class ConsoleView;

/// The developer console. A game derives from it and builds its pages in `OnInitialize`.
///
/// - The *dashboard* is the full-screen panel that opens: a *toolbar* of toggles above a row of *pages*.
/// - A page holds *widgets*: windows, layouts, buttons, fields. They are built once and live as long as the console.
/// - The *overlay* holds what floats above the game while the dashboard is closed.
/// - *Triggers* open and close the console.
///
/// Widgets do not watch the game: they read its state when the console opens, and write it when a tester acts.
class DevConsole : public engine::Object, public IDevConsole {
public:
    /// Called once, by the module. Adds the default triggers to a configuration that has none.
    void Init(DevConsoleConfig& config);

    bool IsOpen() const override;
    // Both throw InvalidOperation until Init has finished.
    void Open() override;
    void Close() override;

    bool IsOverlayVisible() const;  ///< unused
    void SetOverlayVisible(bool visible);

    // Null before Init.
    ConsoleDashboard* Dashboard() const;
    ConsoleOverlay* Overlay() const;

    // Animated while the console is open. Before the first opening they choose the page that it starts on.
    void MoveToPage(int index);  ///< unused
    void MoveToPage(const IConsolePage& page);

protected:
    virtual void OnInitialize(IDevConsoleDesigner& /*designer*/) {}
    virtual void OnConsoleOpening() {}  ///< before the widgets are told
    virtual void OnConsoleClosed() {}   ///< after the widgets were told

private:
    void CheckInited() const;

    engine::Ref<ConsoleView> _view;
    std::vector<std::shared_ptr<IDevConsoleTrigger>> _triggers;
    bool _inited = false;
};

}  // namespace devconsole

#pragma once

#include <functional>

namespace engine {
class RectTransform;
}

namespace devconsole {

class IConsolePage;
class IDevConsoleDesigner;

class IDevConsole {
public:
    virtual ~IDevConsole() = default;
    virtual bool IsOpen() const = 0;
    virtual void Open() = 0;
    virtual void Close() = 0;
    void Toggle() { IsOpen() ? Close() : Open(); }
};

/// A rectangle that the console can place, show and hide.
class IConsoleElement {
public:
    virtual ~IConsoleElement() = default;
    virtual engine::RectTransform& RectTransform() const = 0;
    /// The element's own active flag, whatever its parents are.
    virtual bool Visible() const;  ///< unused
    virtual void SetVisible(bool visible);
};

/// A button of the dashboard's toolbar.
class IConsoleDashboardWidget : public IConsoleElement {};
/// Floats above the game, also while the console is closed.
class IConsoleOverlayWidget : public IConsoleElement {};

class IConsoleDashboardDesigner {
public:
    virtual ~IConsoleDashboardDesigner() = default;
    virtual void AddToolbarWidget(IConsoleDashboardWidget& widget) = 0;
};

class IConsoleOverlayDesigner {
public:
    virtual ~IConsoleOverlayDesigner() = default;
    virtual void AddWidget(IConsoleOverlayWidget& widget) = 0;
};

/// Handed to the code that fills the console. It is valid only while the console initializes.
class IDevConsoleDesigner {
public:
    using InitializeAction = std::function<void(IDevConsoleDesigner&)>;

    virtual ~IDevConsoleDesigner() = default;
    virtual IConsoleDashboardDesigner& Dashboard() const = 0;
    virtual IConsoleOverlayDesigner& Overlay() const = 0;
    virtual void AddPage(IConsolePage& page) = 0;
    /// The action runs once every page, trigger and overlay widget exists.
    virtual void AddInitializeAction(InitializeAction action) = 0;
};

/// A way to open the console, or a shortcut past it. It lives as long as the console.
class IDevConsoleTrigger {
public:
    virtual ~IDevConsoleTrigger() = default;
    virtual void BindToDevConsole(IDevConsoleDesigner& designer, IDevConsole& console) = 0;
};

}  // namespace devconsole

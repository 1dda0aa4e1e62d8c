#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "engine/ui/Button.h"

#include <functional>
#include <memory>
#include <vector>

namespace framework {
class AppHostBuilder;
}

namespace devconsole {

class DevConsole;

/// A way to open the console, or a shortcut past it.
class IDevConsoleTrigger {
public:
    virtual ~IDevConsoleTrigger() = default;
    /// Once, when the console is there. What is started on it lives as long as the program.
    virtual void BindToDevConsole(DevConsole& console) = 0;
};

struct DevConsoleConfig {
    int SortingOrder = 10;  ///< among what lies over all cameras
    std::vector<std::shared_ptr<IDevConsoleTrigger>> ConsoleTriggers;
};

/// A panel over the whole game, for testers: on the root of the template "DevConsole".
class DevConsole : public engine::Component {
public:
    bool IsOpen() const;
    void Open();
    void Close();
    void Toggle() { IsOpen() ? Close() : Open(); }
    /// Holds what is seen while the console is closed.
    engine::SceneObject& Overlay() const { return *_overlay; }

    void Init(const DevConsoleConfig& config);

protected:
    virtual void OnConsoleOpening() {}
    virtual void OnConsoleClosed() {}

private:
    engine::Ref<engine::SceneObject> _dashboard, _overlay;
    engine::Ref<engine::Button> _closeButton;

    FIELDS(DevConsole, _dashboard, _overlay, _closeButton)
};

/// The start of the program makes a console if `isEnabled` says so. `configure` gives it its triggers.
void AddDevConsole(framework::AppHostBuilder& builder, std::function<void(DevConsoleConfig&)> configure,
                   std::function<bool()> isEnabled);

}  // namespace devconsole

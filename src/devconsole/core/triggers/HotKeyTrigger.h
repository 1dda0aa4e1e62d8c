#pragma once

#include "devconsole/core/IDevConsole.h"
#include "engine/core/Object.h"
#include "engine/input/Devices.h"
#include "engine/scene/Component.h"

#include <optional>

namespace devconsole {

/// Flags.
enum class KeyModifiers { None = 0, Shift = 1, Ctrl = 2, Alt = 4 };

constexpr KeyModifiers operator|(KeyModifiers a, KeyModifiers b) {
    return static_cast<KeyModifiers>(static_cast<int>(a) | static_cast<int>(b));
}

/// Whether all of the modifiers are held. Holding further ones does no harm.
bool AreHeld(const engine::Keyboard& keyboard, KeyModifiers modifiers);

/// Watches the keyboard for a HotKeyTrigger. One press acts once, however long it is held.
class HotKeyEngineInputHandler final : public engine::Component {
public:
    /// Warns about a key that cannot be a hot key, and then never fires.
    void Bind(IDevConsole& console, int keyCode, KeyModifiers modifiers);

protected:
    void Update() override;

private:
    engine::Ref<IDevConsole> _console;
    std::optional<int> _key;
    KeyModifiers _modifiers = KeyModifiers::None;
};

/// Toggles the console with a key. Key codes are the engine's: 100 is D.
class HotKeyTrigger final : public IDevConsoleTrigger {
public:
    HotKeyTrigger(int keyCode, KeyModifiers modifiers) : _keyCode(keyCode), _modifiers(modifiers) {}
    void BindToDevConsole(IDevConsoleDesigner& designer, IDevConsole& console) override;

private:
    int _keyCode;
    KeyModifiers _modifiers;
    engine::Ref<HotKeyEngineInputHandler> _handler;
};

}  // namespace devconsole

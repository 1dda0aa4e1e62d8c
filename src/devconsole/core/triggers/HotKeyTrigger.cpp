/*
 * Toggles a console when a chosen key goes down while its modifiers are held. HotKeyTrigger keeps
 * the settings and creates the handler component at its first binding. Bind checks the key once,
 * and Update then polls the keyboard in each frame.
 */
#include "devconsole/core/triggers/HotKeyTrigger.h"

#include "engine/core/Log.h"
#include "engine/data/Types.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Text.h"

#include <algorithm>
#include <array>
#include <string>

namespace devconsole {

namespace Key = engine::Key;

// Accepts the key ranges below and a list of single keys. Letters count by their lower-case codes,
// so 100, which is 'd', passes.
static bool CanBeHotKey(int key) {
    constexpr std::array<int, 14> named{
        Key::Backspace, Key::Tab,    Key::Enter,  Key::Escape, Key::Space, '-',         '=',
        '\\',           Key::Delete, Key::Insert, Key::Home,   Key::End,   Key::PageUp, Key::PageDown};
    const auto within = [key](int first, int last) { return key >= first && key <= last; };
    return within('0', '9') || within('a', 'z') || within(Key::F1, Key::F12) ||
           within(Key::Keypad0, Key::KeypadEnter) || std::ranges::find(named, key) != named.end();
}

bool AreHeld(const engine::Keyboard& keyboard, KeyModifiers modifiers) {
    // Adding a flag that is already set changes nothing: for Shift and Alt, 5 | 1 is still 5, so
    // Shift is needed, but 5 | 2 is 7, so Ctrl is not.
    const auto needs = [modifiers](KeyModifiers one) { return (modifiers | one) == modifiers; };
    return (!needs(KeyModifiers::Shift) || keyboard.IsShiftPressed()) &&
           (!needs(KeyModifiers::Ctrl) || keyboard.IsCtrlPressed()) &&
           (!needs(KeyModifiers::Alt) || keyboard.IsAltPressed());
}

void HotKeyEngineInputHandler::Bind(IDevConsole& console, int keyCode, KeyModifiers modifiers) {
    _console = &console;
    _modifiers = modifiers;
    // An unsuitable code also clears the key of an earlier binding, which keeps Update from
    // firing.
    _key = CanBeHotKey(keyCode) ? std::optional(keyCode) : std::nullopt;
    if (_key) return;
    // A visible character is logged as itself and other codes as numbers, so 31 appears as "31".
    const bool isPrintable = keyCode > ' ' && keyCode < Key::Delete;
    const std::string name = isPrintable ? std::string(1, static_cast<char>(keyCode)) : std::to_string(keyCode);
    engine::Log::Warning(engine::Fill("Failed to handle key '{0}'. Not implemented.", {name}));
}

void HotKeyEngineInputHandler::Update() {
    // The keyboard is looked up in every frame, so one that is attached later works too.
    const engine::Keyboard* keyboard = engine::Keyboard::Current();
    // Bind sets the console together with the key, so testing the key covers a handler that was
    // never bound.
    if (_key && keyboard && keyboard->WentDown(*_key) && AreHeld(*keyboard, _modifiers)) _console->Toggle();
}

void HotKeyTrigger::BindToDevConsole(IDevConsoleDesigner&, IDevConsole& console) {
    // A second binding reuses the handler and redirects it to the new console. Another handler
    // would make one press act twice.
    if (!_handler) {
        _handler = &engine::SceneObject::New("HotKeyEngineInputHandler").Add<HotKeyEngineInputHandler>();
        engine::Scenes::Persist(_handler->Owner());
    }
    _handler->Bind(console, _keyCode, _modifiers);
}

REGISTER_TYPE(HotKeyEngineInputHandler)

}  // namespace devconsole

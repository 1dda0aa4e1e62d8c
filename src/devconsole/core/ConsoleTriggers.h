#pragma once

#include "devconsole/core/DevConsole.h"

namespace devconsole {

enum class KeyModifiers { None = 0, Shift = 1, Ctrl = 2, Alt = 4 };

/// Opens and closes the console. Other modifiers than the wanted ones don't matter.
class HotKeyTrigger final : public IDevConsoleTrigger {
public:
    explicit HotKeyTrigger(int key, KeyModifiers modifiers = KeyModifiers::None) : _key(key), _modifiers(modifiers) {}
    void BindToDevConsole(DevConsole& console) override;

private:
    int _key;
    KeyModifiers _modifiers;
};

/// A small button over the game that opens the console.
class OverlayButtonTrigger final : public IDevConsoleTrigger {
public:
    void BindToDevConsole(DevConsole& console) override;
};

/// Three fingers that tap together end the level's present stage, without the console.
class CompleteStageTrigger final : public IDevConsoleTrigger {
public:
    void BindToDevConsole(DevConsole& console) override;
};

}  // namespace devconsole

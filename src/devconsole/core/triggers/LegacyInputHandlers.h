#pragma once

#include "devconsole/core/IDevConsole.h"
#include "devconsole/core/triggers/HotKeyTrigger.h"
#include "engine/core/Object.h"
#include "engine/scene/Component.h"

namespace devconsole {

// Components that toggle a console by polling the devices. They work while all input actions are switched off.

class HotKeyLegacyInputHandler final : public engine::Component {  ///< unused
public:
    void Bind(IDevConsole& console, int keyCode, KeyModifiers modifiers);

protected:
    void Update() override;

private:
    engine::Ref<IDevConsole> _console;
    int _keyCode = 0;
    KeyModifiers _modifiers = KeyModifiers::None;
};

/// Acts once when three fingers are down, and again only after one of them was lifted.
class ThreeFingersTapLegacyInputHandler final : public engine::Component {  ///< unused
public:
    void Bind(IDevConsole& console) { _console = &console; }

protected:
    void Update() override;

private:
    engine::Ref<IDevConsole> _console;
    bool _wereThreeDown = false;
};

}  // namespace devconsole

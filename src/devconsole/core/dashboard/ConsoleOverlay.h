#pragma once

#include "devconsole/core/IDevConsole.h"
#include "engine/scene/Component.h"

namespace devconsole {

/// The layer for the widgets that float above the game.
class ConsoleOverlay final : public engine::Component, public IConsoleOverlayDesigner {
public:
    void AddWidget(IConsoleOverlayWidget& widget) override;
};

}  // namespace devconsole

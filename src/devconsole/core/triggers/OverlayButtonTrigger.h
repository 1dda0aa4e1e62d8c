#pragma once

#include "devconsole/core/IDevConsole.h"
#include "engine/maths/Vector.h"

#include <string_view>

namespace devconsole {

/// Opens the console with a floating button. A stored place and visibility win over the defaults.
class OverlayButtonTrigger final : public IDevConsoleTrigger {
public:
    static constexpr std::string_view OverlayVisibleKey = "OverlayButtonTrigger.Visible";
    static constexpr std::string_view PositionKey = "OverlayButtonTrigger.Position";

    bool VisibleByDefault = true;
    engine::Vector2 DefaultPosition{-100, 100};
    engine::Vector2 DefaultAnchor{1, 0};  ///< in fractions of the overlay's size

    OverlayButtonTrigger& SetVisibleByDefault(bool visible);  ///< unused
    OverlayButtonTrigger& SetDefaultPosition(engine::Vector2 position, engine::Vector2 anchor = {0.5f, 0.5f});

    void BindToDevConsole(IDevConsoleDesigner& designer, IDevConsole& console) override;
};

}  // namespace devconsole

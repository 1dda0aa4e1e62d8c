#pragma once

#include "devconsole/widgets/BaseWidgetView.h"
#include "devconsole/widgets/IConsoleWidget.h"

namespace devconsole {

/// A fixed gap. A horizontal one separates rows.
class ConsoleSpace final : public BaseWidgetView {
public:
    static constexpr float DefaultSpace = 10;

    static ConsoleSpace& Create();

    LayoutOrientation Orientation() const { return _orientation; }  ///< unused
    ConsoleSpace& SetOrientation(LayoutOrientation orientation);
    float Space() const { return _space; }  ///< unused
    /// A negative value means the default.
    ConsoleSpace& SetSpace(float space);

private:
    LayoutOrientation _orientation = LayoutOrientation::Horizontal;
    float _space = DefaultSpace;
};

/// A gap that takes up the free room of its layout.
class ConsoleFlexibleSpace final : public BaseWidgetView {
public:
    static ConsoleFlexibleSpace& Create();
};

}  // namespace devconsole

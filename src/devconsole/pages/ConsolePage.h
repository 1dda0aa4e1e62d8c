#pragma once

#include "devconsole/core/IDevConsole.h"
#include "devconsole/widgets/IConsoleWidget.h"
#include "devconsole/widgets/containers/BaseContainerView.h"
#include "engine/data/FieldMacros.h"

#include <string>
#include <utility>

namespace devconsole {

/// One page of the dashboard: a column of widgets, usually windows.
class ConsolePage : public BaseContainerView, public IConsolePage {
public:
    const std::string& Title() const override { return _title; }
    void SetTitle(std::string title) { _title = std::move(title); }

private:
    std::string _title;

    FIELDS(ConsolePage, _title)
};

/// Appends an empty page to the dashboard.
ConsolePage& AddPage(IDevConsoleDesigner& designer, std::string title, bool scrollable);

}  // namespace devconsole

/*
 * Joins a container view with a table layout group and the chainable setters. Widgets are added
 * through the base view, while spacing, alignment and sizing go through `Group()` to the one
 * `ColumnsLayout` that holds them.
 */
#pragma once

#include "devconsole/widgets/FluentApi.h"
#include "devconsole/widgets/containers/BaseContainerView.h"
#include "devconsole/widgets/containers/ColumnsLayout.h"
#include "engine/core/Object.h"
#include "engine/data/FieldMacros.h"

namespace devconsole {

/// A container that arranges its widgets in a table.
class ConsoleColumnsLayout final : public BaseContainerView,
                                   public InteractableApi<ConsoleColumnsLayout>,
                                   public LayoutSpacingApi<ConsoleColumnsLayout>,
                                   public LayoutChildrenApi<ConsoleColumnsLayout> {
public:
    static ConsoleColumnsLayout& Create();

    // The spacing and children mix-ins call this on a const widget, so it must stay const and
    // still return a mutable group.
    ColumnsLayout& Group() const { return *_group; }
    int RowsCount() const { return _group->RowsCount(); }        ///< unused
    int ColumnsCount() const { return _group->ColumnsCount(); }  ///< unused
    ConsoleColumnsLayout& SetColumnsCount(int count);
    ColumnsLayoutFillMode FillMode() const { return _group->FillMode(); }  ///< unused
    ConsoleColumnsLayout& SetFillMode(ColumnsLayoutFillMode mode);

private:
    engine::Ref<ColumnsLayout> _group;

    FIELDS(ConsoleColumnsLayout, _group)
};

}  // namespace devconsole

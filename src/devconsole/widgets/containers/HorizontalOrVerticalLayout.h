/*
 * Row and column share one base that holds the linear layout; they differ in the resource they are
 * created from and in the row's per-frame event. Code that needs regular updates subscribes to
 * that event on a row.
 */
#pragma once

#include "devconsole/widgets/FluentApi.h"
#include "devconsole/widgets/containers/BaseContainerView.h"
#include "engine/core/Event.h"
#include "engine/core/Object.h"
#include "engine/data/FieldMacros.h"
#include "engine/ui/layout/LayoutGroup.h"

namespace devconsole {

/// Base of the row and the column.
class HorizontalOrVerticalLayout : public BaseContainerView {
public:
    engine::LinearLayout& Group() const { return *_group; }

private:
    // Private, so the row and the column reach it through Group() as other code does.
    engine::Ref<engine::LinearLayout> _group;

    FIELDS(HorizontalOrVerticalLayout, _group)
};

class ConsoleHorizontalLayout final : public HorizontalOrVerticalLayout,
                                      public InteractableApi<ConsoleHorizontalLayout>,
                                      public LayoutSpacingApi<ConsoleHorizontalLayout>,
                                      public LayoutChildrenApi<ConsoleHorizontalLayout> {
public:
    /// Once per frame while the row is shown, after all updates.
    engine::Event<> FrameUpdate;

    static ConsoleHorizontalLayout& Create();

protected:
    // Handlers run inside this call, so slow ones lengthen the frame.
    void LateUpdate() override { FrameUpdate(); }
};

class ConsoleVertictalLayout final : public HorizontalOrVerticalLayout,
                                     public InteractableApi<ConsoleVertictalLayout>,
                                     public LayoutSpacingApi<ConsoleVertictalLayout>,
                                     public LayoutChildrenApi<ConsoleVertictalLayout> {
public:
    static ConsoleVertictalLayout& Create();
};

}  // namespace devconsole

#pragma once

#include "devconsole/widgets/values/DropdownView.h"
#include "engine/core/Object.h"
#include "engine/data/FieldMacros.h"
#include "engine/input/Pointer.h"
#include "engine/scene/Component.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/ScrollView.h"

namespace devconsole {

/// On a drop-down's open list. Lifts the list out of the page so that nothing clips it, keeps it on the screen, and
/// scrolls the selected row to the middle. A tap beside the rows closes the list.
class DropdownViewAutoscroll final : public engine::Component, public engine::IPointerClick {
public:
    void OnPointerClick(engine::PointerData& pointer) override;

protected:
    void Start() override;

private:
    /// Returns the number of visible rows.
    int FitOnScreen(int options);

    engine::Ref<DropdownView> _view;
    engine::Ref<engine::ScrollView> _scroll;
    engine::Ref<engine::Image> _selectionMark;

    FIELDS(DropdownViewAutoscroll, _view, _scroll, _selectionMark)
};

}  // namespace devconsole

#pragma once

#include "devconsole/widgets/values/ControlWidget.h"
#include "engine/core/Object.h"
#include "engine/data/FieldMacros.h"
#include "engine/ui/controls/Dropdown.h"
#include "engine/ui/layout/RectTransform.h"

namespace devconsole {

class DropdownView final : public ControlView {
public:
    static DropdownView& Create();

    engine::Dropdown& Dropdown() const { return ControlAs<engine::Dropdown>(); }
    /// A row of the list is as high as the closed control.
    float RowHeight() const { return LayoutElement().Preferred().y; }
    /// How many rows the open list shows at once.
    int MaxLines() const { return _maxLines; }
    void SetMaxLines(int count);

private:
    engine::Ref<engine::RectTransform> _listTemplate;
    int _maxLines = 0;

    FIELDS(DropdownView, _listTemplate)
};

}  // namespace devconsole

/*
 * Creates the slider's view and divides its width between the slider and the value text.
 */
#include "devconsole/widgets/values/SliderView.h"

#include "devconsole/core/InternalResources.h"
#include "engine/data/Types.h"

namespace devconsole {

SliderView& SliderView::Create() { return InternalResources::CreateFromResource<SliderView>("Controls/SliderView"); }

void SliderView::UpdateValueView(bool visible, float width) {
    _valueViewVisible = visible;
    _valueViewWidth = width;
    // A hidden text takes no room, yet its width stays stored above for when it is shown again.
    const float taken = visible ? width : 0;
    Slider().Rect().SetOffsetMax({-taken, 0});
    _valueText->Owner().SetActive(visible);
    _valueText->Rect().AttachToRight(0, taken);
}

REGISTER_TYPE(SliderView)

}  // namespace devconsole

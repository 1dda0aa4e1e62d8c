/*
 * Clamps the value, updates the parts that are present and raises ValueChanged last, so that
 * listeners find the bar up to date.
 */
#include "ui/controls/values/ProgressBar.h"

#include "engine/data/Types.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace ui {

REGISTER_TYPE(ProgressBar)

void ProgressBar::SetValue(float value) {
    _value = engine::Clamp01(value);
    UpdateComponents();
    ValueChanged(_value);
}

void ProgressBar::UpdateComponents() {
    if (_text) _text->SetValue(std::to_string(engine::ToInt(_value * 100)) + "%");
    if (_fill) _fill->SetFillAmount(_value);
}

// Without a group the bar counts as opaque, and SetAlpha does nothing.
float ProgressBar::Alpha() const { return _group ? _group->Alpha() : 1; }
void ProgressBar::SetAlpha(float alpha) {
    if (_group) _group->SetAlpha(alpha);
}

}  // namespace ui

/*
 * Renders one log record as a row and sizes the row to its text. SetRecord stores the record and
 * marks the row stale; the row is then rebuilt at once if the component is working, otherwise when
 * it is next enabled. The text is set before it is measured, as the size follows from it.
 */
#include "devconsole/pages/log/LogRecordView.h"

#include "devconsole/core/InternalResources.h"
#include "engine/assets/Asset.h"
#include "engine/data/Types.h"
#include "engine/images/Sprite.h"
#include "engine/maths/Color.h"
#include "engine/maths/Vector.h"
#include "engine/text/Culture.h"

#include <cmath>
#include <string>
#include <string_view>
#include <utility>

namespace devconsole {

void LogRecordView::SetRecord(LogRecord record) {
    _record = std::move(record);
    _isStale = true;
    if (IsWorking()) Refresh();
}

void LogRecordView::Refresh() {
    // The exchange clears the flag while reading it, so enabling a row again without a new record
    // rebuilds nothing.
    if (!std::exchange(_isStale, false)) return;
    UpdateView();
    UpdateLayout();
}

void LogRecordView::UpdateView() {
    const std::string_view colorTag = EngineLogUtils::GetRichTextColorTag(_record.LogType);
    std::string text(colorTag);
    text += "[" + engine::Culture::Current().LongTime(_record.Time) + "] ";
    // The message is cut before the closing tag is added, so the tag cannot be lost with the cut
    // part.
    text += EngineLogUtils::TruncateMessageIfRequired(_record.Message);
    // The calling method starts on its own line; a message that already ends in a newline gets no
    // second one.
    if (!text.ends_with('\n')) text += '\n';
    if (!colorTag.empty()) text += "</color>";
    text.append("<color=#999999>")
        .append(EngineLogUtils::GetTopMethodFromStackTrace(_record.StackTrace))
        .append("</color>");
    _text->SetValue(std::move(text));

    const auto showIcon = [this](const engine::Asset<engine::Sprite>& sprite, engine::Color color) {
        _icon->SetSprite(sprite.Get());
        _icon->SetColor(color);
    };
    const InternalResources& resources = InternalResources::Instance();
    // A type without a category gets the info icon.
    switch (EngineLogUtils::GetCategory(_record.LogType).value_or(LogCategory::Info)) {
        case LogCategory::Error: return showIcon(resources.ErrorIcon, resources.ErrorIconColor);
        case LogCategory::Warning: return showIcon(resources.WarningIcon, resources.WarningIconColor);
        case LogCategory::Info: return showIcon(resources.InfoIcon, resources.InfoIconColor);
    }
}

void LogRecordView::UpdateLayout() {
    // The text is stretched over the row, so its size delta is the margin around it.
    const engine::Vector2 margin = -_text->Rect().SizeDelta();
    // A size delta of -20 gives a margin of 20, so a text 100.3 wide makes a row of 101 + 20 =
    // 121.
    RectTransform().SetWidth(std::ceil(_text->PreferredWidth()) + margin.x);
    RectTransform().SetHeight(_text->PreferredHeight() + margin.y);
}

void LogRecordView::OnPointerClick(engine::PointerData& pointer) {
    if (!pointer.Dragged) Click(*this);
}

REGISTER_TYPE(LogRecordView)

}  // namespace devconsole

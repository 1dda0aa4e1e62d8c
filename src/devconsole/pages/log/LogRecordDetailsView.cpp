/*
 * Fills a panel with one log record and copies that record to the clipboard on request. Show keeps
 * the record, writes the four texts and then activates the object. The buttons wired in Awake and
 * a tap work on what Show left behind.
 */
#include "devconsole/pages/log/LogRecordDetailsView.h"

#include "devconsole/core/ConsoleUtils.h"
#include "engine/data/Types.h"
#include "engine/text/Culture.h"

#include <string>
#include <utility>

namespace devconsole {

void LogRecordDetailsView::Awake() {
    _copyButton->Clicked.Add(this, &LogRecordDetailsView::CopyToClipboard);
    _closeButton->Clicked.Add(this, &LogRecordDetailsView::Hide);
}

void LogRecordDetailsView::Show(LogRecord record) {
    _record = std::move(record);
    const std::string colorTag(EngineLogUtils::GetRichTextColorTag(_record.LogType));
    const std::string typeName = EngineLogUtils::GetRecordTypeName(_record.LogType);
    _type->SetValue(colorTag.empty() ? typeName : colorTag + typeName + "</color>");
    _time->SetValue(engine::Culture::Current().LongTime(_record.Time));
    // Only the displayed text is cut; _record keeps the full one for the clipboard.
    _message->SetValue(EngineLogUtils::TruncateMessageIfRequired(_record.Message));
    _stackTrace->SetValue(EngineLogUtils::TruncateMessageIfRequired(_record.StackTrace));
    Owner().SetActive(true);
}

void LogRecordDetailsView::CopyToClipboard() const {
    // Message and stack trace are copied in full from _record, while the time is read back from
    // its label.
    ConsoleUtils::SetClipboard("Type: " + EngineLogUtils::GetRecordTypeName(_record.LogType) +
                               "\nTime: " + _time->Value() + "\n\nMessage:\n" + _record.Message + "\n\nStack Trace:\n" +
                               _record.StackTrace + "\n");
}

void LogRecordDetailsView::OnPointerClick(engine::PointerData& pointer) {
    if (!pointer.Dragged) Hide();
}

REGISTER_TYPE(LogRecordDetailsView)

}  // namespace devconsole

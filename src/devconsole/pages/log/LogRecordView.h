#pragma once

#include "devconsole/pages/log/LogRecord.h"
#include "engine/core/Event.h"
#include "engine/core/Object.h"
#include "engine/data/FieldMacros.h"
#include "engine/input/Pointer.h"
#include "engine/scene/Component.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/layout/RectTransform.h"

namespace devconsole {

/// A row of the log page: icon, time and message, and below them the calling method. Lines are not wrapped.
class LogRecordView final : public engine::Component, public engine::IPointerClick {
public:
    engine::Event<LogRecordView&> Click;

    engine::RectTransform& RectTransform() const { return engine::RectOf(*this); }
    const LogRecord& Record() const { return _record; }
    void SetRecord(LogRecord record);

    void OnPointerClick(engine::PointerData& pointer) override;

protected:
    void OnEnable() override { Refresh(); }

private:
    /// Text is built and measured only for rows that are shown, so a closed console spends nothing on it.
    void Refresh();
    void UpdateView();
    void UpdateLayout();

    engine::Ref<engine::Image> _icon;
    engine::Ref<engine::Text> _text;
    LogRecord _record;
    bool _isStale = false;

    FIELDS(LogRecordView, _icon, _text)
};

}  // namespace devconsole

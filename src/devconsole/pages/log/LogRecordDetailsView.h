#pragma once

#include "devconsole/pages/log/LogRecord.h"
#include "engine/core/Object.h"
#include "engine/data/FieldMacros.h"
#include "engine/input/Pointer.h"
#include "engine/scene/Component.h"
#include "engine/ui/Text.h"
#include "engine/ui/controls/Button.h"

namespace devconsole {

/// Shows one log record in full above the list. A tap anywhere on it closes it.
class LogRecordDetailsView final : public engine::Component, public engine::IPointerClick {
public:
    void Show(LogRecord record);
    void Hide() { Owner().SetActive(false); }

    void OnPointerClick(engine::PointerData& pointer) override;

protected:
    void Awake() override;

private:
    void CopyToClipboard() const;

    engine::Ref<engine::Text> _type, _time, _message, _stackTrace;
    engine::Ref<engine::Button> _copyButton, _closeButton;
    LogRecord _record;

    FIELDS(LogRecordDetailsView, _type, _time, _message, _stackTrace, _copyButton, _closeButton)
};

}  // namespace devconsole

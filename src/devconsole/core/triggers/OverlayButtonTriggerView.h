#pragma once

#include "devconsole/core/IDevConsole.h"
#include "devconsole/core/dashboard/FloatingWidget.h"
#include "devconsole/core/triggers/OverlayButtonTrigger.h"
#include "engine/core/Event.h"
#include "engine/input/Pointer.h"

namespace devconsole {

/// The floating button. A press that turns into a drag moves it instead of clicking it.
class OverlayButtonTriggerView final : public FloatingWidget, public engine::IPointerClick {
public:
    engine::Event<> Clicked;

    OverlayButtonTriggerView()
        : FloatingWidget(OverlayButtonTrigger::OverlayVisibleKey, OverlayButtonTrigger::PositionKey) {}
    void Init(IDevConsoleDesigner& designer, const OverlayButtonTrigger& trigger);

    void OnPointerClick(engine::PointerData& pointer) override;
    void OnPointerDown(engine::PointerData& pointer) override;
    void OnPointerUp(engine::PointerData& pointer) override;
};

}  // namespace devconsole

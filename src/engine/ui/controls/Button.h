#pragma once

#include "engine/core/Event.h"
#include "engine/input/Pointer.h"
#include "engine/ui/controls/Control.h"

namespace engine {

/// Reports clicks, and has no look of its own. To show the press, override the down and up hooks, which are called even
/// while it isn't interactable.
class Button : public Control, public IPointerDown, public IPointerUp, public IPointerClick {
public:
    Event<> Clicked;

    void OnPointerDown(PointerData& /*pointer*/) override {}
    void OnPointerUp(PointerData& /*pointer*/) override {}
    void OnPointerClick(PointerData& pointer) override;
};

}  // namespace engine

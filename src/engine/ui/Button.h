#pragma once

#include "engine/core/Event.h"
#include "engine/input/Pointer.h"
#include "engine/ui/Control.h"

namespace engine {

/// Reports clicks. It has no look of its own: who wants the press to show overrides the two steps, which come whether
/// it is interactable or not.
class Button : public Control, public IPointerDown, public IPointerUp, public IPointerClick {
public:
    Event<> Clicked;

    void OnPointerDown(PointerData& /*pointer*/) override {}
    void OnPointerUp(PointerData& /*pointer*/) override {}
    void OnPointerClick(PointerData& pointer) override;
};

}  // namespace engine

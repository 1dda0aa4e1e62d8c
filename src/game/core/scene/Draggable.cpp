/*
 * Passes pointer drags to handlers and keeps their verdict for derived classes. A second component
 * remembers the open drag and, on a pause, sends its object the missing end event.
 */
#include "game/core/scene/Draggable.h"

#include "engine/data/Types.h"

#include <algorithm>

namespace game {

namespace {

bool IsCancelled(const Draggable::Handlers& handlers, engine::PointerData& pointer) {
    const auto answers = handlers.Collect(pointer);
    return std::find(answers.begin(), answers.end(), true) != answers.end();
}

}  // namespace

void Draggable::OnBeginDrag(engine::PointerData& pointer) { IsDragBeganCancelled = IsCancelled(DragBegan, pointer); }
void Draggable::OnDrag(engine::PointerData& pointer) { IsDraggedCancelled = IsCancelled(Dragged, pointer); }
void Draggable::OnEndDrag(engine::PointerData& pointer) { IsDragEndedCancelled = IsCancelled(DragEnded, pointer); }

void DraggableMobile::OnApplicationPause(bool paused) {
    if (!paused || !_activeDrag) return;
    // A copy, because OnEndDrag empties _activeDrag, possibly while other receivers still use the
    // data.
    engine::PointerData pointer = *_activeDrag;
    engine::Pointer::Send(Owner(), engine::Pointer::Kind::EndDrag, pointer);
}

REGISTER_TYPE(Draggable)
REGISTER_TYPE(DraggableMobile)

}  // namespace game

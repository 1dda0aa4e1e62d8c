/*
 * Decides for each drag whether this view or the linked handlers receive it. OnBeginDrag makes the
 * choice from the first movement, and `_isHandedOver` keeps it, so the moves and the end reach the
 * same side as the beginning. The events of this class are raised in either case.
 */
#include "devconsole/core/dashboard/NestedScrollRect.h"

#include "engine/core/Log.h"
#include "engine/data/Types.h"
#include "engine/ui/controls/Scrollbar.h"

#include <cmath>
#include <utility>

namespace devconsole {

using engine::PointerData;

// One of the four interfaces is enough. Forward later skips a component that lacks the one it
// needs.
static bool HandlesDrags(engine::Component* component) {
    return dynamic_cast<engine::IPotentialDrag*>(component) || dynamic_cast<engine::IBeginDrag*>(component) ||
           dynamic_cast<engine::IDrag*>(component) || dynamic_cast<engine::IEndDrag*>(component);
}

void NestedScrollRect::FindLinkedHandlers() {
    for (const auto& component : _linkedComponents)
        if (HandlesDrags(component.Get())) _linkedHandlers.push_back(component);
    // Linked components that handle drags take precedence, and the search through the parents is
    // only the fallback.
    if (!_linkedHandlers.empty()) return;
    if (!_linkedComponents.empty())
        engine::Log::Warning(
            "LinkedComponents doesn't contain any component that implements interface IEventSystemHandler.");

    // The search starts at the parent, because from its own object this view could find itself.
    ScrollView* outer = Owner().Parent() ? Owner().Parent()->InParents<ScrollView>() : nullptr;
    if (!outer) {
        engine::Log::Warning("There is no ScrollRect conponent on parent objects");
        engine::Log::Warning("Failed to get LinkedComponents");
        // The list stays empty, so the next Forward searches and warns again.
        return;
    }
    _linkedHandlers.emplace_back(outer);
    // Other drag handlers on the outer view's object get the drag too. The outer view itself is
    // already in the list and must not be called twice.
    for (Component* component : outer->Owner().Components())
        if (component != outer && HandlesDrags(component)) _linkedHandlers.emplace_back(component);
}

template <class Handler>
void NestedScrollRect::Forward(void (Handler::*method)(PointerData&), PointerData& pointer) {
    if (_linkedHandlers.empty()) FindLinkedHandlers();
    for (const auto& component : _linkedHandlers)
        if (auto* handler = dynamic_cast<Handler*>(component.Get())) (handler->*method)(pointer);
}

void NestedScrollRect::OnPotentialDrag(PointerData& pointer) {
    // The direction is not known yet, so both sides prepare for the drag.
    Forward(&IPotentialDrag::OnPotentialDrag, pointer);
    ScrollView::OnPotentialDrag(pointer);
    InitializePotentialDrag(pointer);
}

void NestedScrollRect::OnBeginDrag(PointerData& pointer) {
    _isDragging = true;
    const float dx = std::abs(pointer.Delta.x), dy = std::abs(pointer.Delta.y);
    // A view that scrolls only vertically hands over a first movement of (8, 3) but keeps (3, 8).
    // Equal amounts stay here, and a view that scrolls both ways hands over nothing.
    _isHandedOver = (!IsHorizontal() && dx > dy) || (!IsVertical() && dx < dy);
    _isHandedOver ? Forward(&IBeginDrag::OnBeginDrag, pointer) : ScrollView::OnBeginDrag(pointer);
    BeginDrag(pointer);
}

void NestedScrollRect::OnDrag(PointerData& pointer) {
    _isHandedOver ? Forward(&IDrag::OnDrag, pointer) : ScrollView::OnDrag(pointer);
    Drag(pointer);
}

void NestedScrollRect::OnEndDrag(PointerData& pointer) {
    _isDragging = false;
    // Picks the side by the old flag and clears it for the next drag.
    std::exchange(_isHandedOver, false) ? Forward(&IEndDrag::OnEndDrag, pointer) : ScrollView::OnEndDrag(pointer);
    EndDrag(pointer);
}

void NestedScrollRect::OnDisable() {
    ScrollView::OnDisable();
    // A drag may be cut off by disabling, and without this IsDragging would remain true.
    _isDragging = _isHandedOver = false;
}

REGISTER_TYPE(NestedScrollRect)

}  // namespace devconsole

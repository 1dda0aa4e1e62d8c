/*
 * Finds and calls the components that handle a kind of pointer event. HandlerOf climbs from an
 * object to the nearest one with a working handler; Send calls the handlers on one given object
 * and climbs no further. Both rely on AsHandler to match a component with the interface for the
 * kind.
 */
#include "engine/input/Pointer.h"

#include "engine/core/Callback.h"
#include "engine/scene/Component.h"

namespace engine {

namespace {

/// Calls f with the component as the handler of that kind, if it is one.
template <class F>
bool AsHandler(Component& component, Pointer::Kind kind, F&& f) {
    // T is deduced from the method pointer, so each case below names only its method. The callback
    // receives a callable and need not run it: HandlerOf passes an empty one merely to test.
    auto call = [&]<class T>(void (T::*method)(PointerData&)) {
        auto* handler = dynamic_cast<T*>(&component);
        if (handler) f([=](PointerData& pointer) { (handler->*method)(pointer); });
        return handler != nullptr;
    };
    switch (kind) {
        case Pointer::Kind::Down: return call(&IPointerDown::OnPointerDown);
        case Pointer::Kind::PotentialDrag: return call(&IPotentialDrag::OnPotentialDrag);
        case Pointer::Kind::BeginDrag: return call(&IBeginDrag::OnBeginDrag);
        case Pointer::Kind::Drag: return call(&IDrag::OnDrag);
        case Pointer::Kind::Up: return call(&IPointerUp::OnPointerUp);
        case Pointer::Kind::Click: return call(&IPointerClick::OnPointerClick);
        case Pointer::Kind::EndDrag: return call(&IEndDrag::OnEndDrag);
    }
    return false;
}

}  // namespace

SceneObject* Pointer::HandlerOf(SceneObject* object, Kind kind) {
    for (; object; object = object->Parent())
        for (Component* component : object->Components())
            if (component->IsWorking() && AsHandler(*component, kind, [](const auto&) {})) return object;
    return nullptr;
}

bool Pointer::Send(SceneObject& object, Kind kind, PointerData& pointer) {
    bool isHandled = false;
    // A copy, because a handler may add or remove components while the loop runs.
    const std::vector<Component*> components(object.Components().begin(), object.Components().end());
    for (Component* component : components) {
        if (component->IsDestroyed() || !component->IsWorking()) continue;
        // True means that a handler exists, whatever it did with the event.
        isHandled |= AsHandler(*component, kind,
                               [&](const auto& handle) { Guarded("pointer event", [&] { handle(pointer); }); });
    }
    return isHandled;
}

}  // namespace engine

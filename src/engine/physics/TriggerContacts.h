#pragma once

#include "engine/core/Object.h"

#include <utility>
#include <vector>

namespace engine {

class Collider;
class Component;
class RectTrigger;
struct TypeInfo;

/// Tracks which colliders, or UI rectangles, overlap, and calls the enter and leave hooks of their objects' components.
template <class T>
class TriggerContacts {
public:
    using Pair = std::pair<Ref<T>, Ref<T>>;

    /// Whether components of that type override a trigger hook.
    static bool HasTriggerHooks(const TypeInfo& type);

    /// Takes all pairs that overlap now; duplicates are allowed.
    void Update(std::vector<Pair> now);
    /// Ends the member's contacts before it is destroyed, while the leave hooks can still inspect it.
    void End(T& member);

private:
    static void Notify(T& side, T& other, bool entered);
    static void Call(Component& component, T& other, bool entered);

    std::vector<Pair> _contacts;
};

/// Updates the contacts of all triggers; part of the physics step.
void UpdateTriggerContacts();
void EndContactsOf(Collider& collider);
void EndContactsOf(RectTrigger& trigger);

}  // namespace engine

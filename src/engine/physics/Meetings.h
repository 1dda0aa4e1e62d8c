#pragma once

#include "engine/core/Object.h"

#include <utility>
#include <vector>

namespace engine {

class Collider;
class Component;
class RectTrigger;
struct TypeInfo;

/// Remembers which colliders, or flat rectangles, are inside each other, and tells the components beside them when that
/// changes.
template <class T>
class Meetings {
public:
    using Pair = std::pair<Ref<T>, Ref<T>>;

    /// Whether components of that type want to be told.
    static bool IsHeardBy(const TypeInfo& type);

    /// Takes all pairs that are together now; doubles are fine.
    void Renew(std::vector<Pair> now);
    /// It is about to be gone: whoever it was with learns it while it can still be looked at.
    void End(T& member);

private:
    static void Tell(T& side, T& other, bool entered);
    static void Call(Component& component, T& other, bool entered);

    std::vector<Pair> _together;
};

/// One check of all triggers; a part of the physics step.
void RenewMeetings();
void EndMeetingsOf(Collider& collider);
void EndMeetingsOf(RectTrigger& trigger);

}  // namespace engine

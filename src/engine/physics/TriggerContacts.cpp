/*
 * Finds out which colliders and UI rectangles overlap, compares the pairs with those of the
 * previous check, and tells the components on both sides about the difference. Each check gathers
 * its complete list of pairs before handing it over, because handlers start to run there and may
 * move, disable or destroy objects. For the same reason, the stored contacts are changed before
 * the calls they cause, and references are tested again after each call. When nothing relevant has
 * changed, the check ends before any pair is collected.
 */
#include "engine/physics/TriggerContacts.h"

#include "engine/core/Callback.h"
#include "engine/core/StaticState.h"
#include "engine/data/Types.h"
#include "engine/physics/Collider.h"
#include "engine/physics/ColliderIndex.h"
#include "engine/physics/RectTrigger.h"
#include "engine/scene/Scene.h"
#include "engine/scene/WorkingList.h"

#include <algorithm>

namespace engine {

// Notifications.

template <>
bool TriggerContacts<Collider>::HasTriggerHooks(const TypeInfo& type) {
    return type.HasTriggers;
}
template <>
bool TriggerContacts<RectTrigger>::HasTriggerHooks(const TypeInfo& type) {
    return type.HasRectTriggers;
}

template <>
void TriggerContacts<Collider>::Call(Component& component, Collider& other, bool entered) {
    entered ? component.OnTriggerEnter(other) : component.OnTriggerLeave(other);
}
template <>
void TriggerContacts<RectTrigger>::Call(Component& component, RectTrigger& other, bool entered) {
    entered ? component.OnRectTriggerEnter(other) : component.OnRectTriggerLeave(other);
}

template <class T>
void TriggerContacts<T>::Notify(T& side, T& other, bool entered) {
    if (!side.IsWorking()) return;
    const auto present = side.Owner().Components();
    // Iterates over a copy, since a handler may add or remove components of this object.
    for (Component* component : std::vector(present.begin(), present.end())) {
        // Disabled components are notified too; otherwise one that counts its contacts would lose count.
        if (!HasTriggerHooks(component->Type()) || !component->IsAwake() || component->IsDestroyed()) continue;
        Guarded(component->Type().Name + (entered ? " meets " : " leaves ") + other.Name(),
                [&] { Call(*component, other, entered); });
    }
}

// Contact changes.

template <class T>
void TriggerContacts<T>::Update(std::vector<Pair> now) {
    // The stored contacts must stay sorted in this order, because the set operations and the
    // insertion below depend on it. It reads the ids of both members, so a member's pairs have to
    // be removed through End before it disappears.
    auto isBefore = [](const Pair& a, const Pair& b) {
        return std::pair(a.first->Id(), a.second->Id()) < std::pair(b.first->Id(), b.second->Id());
    };
    // The smaller id comes first, so (7, 3) and (3, 7) become the same pair. Two colliders that
    // both have handlers find each other twice, and this lets the duplicate be removed.
    for (Pair& pair : now)
        if (pair.second->Id() < pair.first->Id()) std::swap(pair.first, pair.second);
    std::sort(now.begin(), now.end(), isBefore);
    now.erase(std::unique(now.begin(), now.end()), now.end());

    std::vector<Pair> left, entered, stayed;
    // With the contacts (1, 2) and (1, 3) before, and (1, 3) and (2, 3) now, (1, 2) has left, (2,
    // 3) has entered and (1, 3) stayed.
    std::set_difference(_contacts.begin(), _contacts.end(), now.begin(), now.end(), std::back_inserter(left), isBefore);
    std::set_difference(now.begin(), now.end(), _contacts.begin(), _contacts.end(), std::back_inserter(entered),
                        isBefore);
    std::set_intersection(_contacts.begin(), _contacts.end(), now.begin(), now.end(), std::back_inserter(stayed),
                          isBefore);
    // Set before any handler runs. If one ends a member's contacts, End then finds neither pairs
    // that have already left nor pairs that haven't been announced, so no leave is sent twice or
    // without an enter.
    _contacts = std::move(stayed);
    for (const auto& [a, b] : left) {
        if (a && b) Notify(*a, *b, false);
        // Tested again, as the first call may have destroyed either side.
        if (a && b) Notify(*b, *a, false);
    }
    for (const Pair& pair : entered) {
        const auto& [a, b] = pair;
        // The previous handler may have destroyed one of them.
        if (!a || !b || !a->IsWorking() || !b->IsWorking()) continue;
        // Stored before the calls, so that a member destroyed by its own enter handler still
        // causes a leave on the other side. The insertion keeps the order.
        _contacts.insert(std::upper_bound(_contacts.begin(), _contacts.end(), pair, isBefore), pair);
        Notify(*a, *b, true);
        if (a && b) Notify(*b, *a, true);
    }
}

// Only the other sides are told; the member itself gets no leave call.
template <class T>
void TriggerContacts<T>::End(T& member) {
    std::vector<Ref<T>> others;
    // All of the member's pairs are removed before the first handler runs, because a handler may
    // change the contacts again. The references in `others` turn empty for objects destroyed in
    // the meantime.
    std::erase_if(_contacts, [&](const Pair& pair) {
        if (pair.first != &member && pair.second != &member) return false;
        others.push_back(pair.first == &member ? pair.second : pair.first);
        return true;
    });
    for (const Ref<T>& other : others)
        if (other) Notify(*other, member, false);
}

// Overlap check.

namespace {

// Everything the result of the rectangle check depends on. Comparing these for all rectangles
// shows whether anything moved, appeared, vanished or gained a handler.
struct StandingRect {
    Rect rect;
    RectTrigger* trigger;
    bool isHeard;
    bool operator==(const StandingRect&) const = default;
};
struct State {
    TriggerContacts<Collider> colliders;
    TriggerContacts<RectTrigger> rects;
    // The index's version at the last check, so that a still scene costs nothing.
    std::uint64_t version = 0;
    // Kept only for comparison with the next list and never dereferenced, so it may hold colliders
    // that no longer exist.
    std::vector<Collider*> heard;
    std::vector<StandingRect> standing;
};
StaticState<State> state;

/// The colliders on objects with a trigger handler. All others, such as hundreds of shelves, cost nothing.
std::vector<Collider*> CollidersWithHooks() {
    std::vector<Collider*> heard;
    const SceneObject* last = nullptr;
    for (const Component* listener : ComponentIndex::Active(
             typeid(TriggerContacts<Collider>),
             [](const Component& component) { return TriggerContacts<Collider>::HasTriggerHooks(component.Type()); })) {
        // In scene order, the components of one object are adjacent.
        if (std::exchange(last, &listener->Owner()) == &listener->Owner()) continue;
        for (Component* component : listener->Owner().Components())
            if (auto* collider = dynamic_cast<Collider*>(component); collider && collider->IsWorking())
                heard.push_back(collider);
    }
    return heard;
}

void SyncColliders() {
    const ColliderIndex& index = ColliderIndex::Now();
    const auto heard = CollidersWithHooks();
    if (index.Version() == state->version && heard == state->heard) return;
    // Stored before Update runs the handlers, so if they cause a newer version of the index, the
    // next check doesn't skip it.
    state->version = index.Version();
    state->heard = heard;
    std::vector<TriggerContacts<Collider>::Pair> together;
    for (Collider* collider : heard) {
        const ColliderIndex::Entry& own = index.EntryOf(*collider);
        index.Overlapping(own.shape, Physics::AllLayers, Triggers::Reported, [&](const ColliderIndex::Entry& other) {
            // At least one of the two must be a trigger, and colliders of the same object don't
            // meet each other.
            if ((own.isTrigger || other.isTrigger) && &other.collider->Owner() != &collider->Owner())
                together.emplace_back(collider, other.collider);
            return true;
        });
    }
    state->colliders.Update(std::move(together));
}

void UpdateRects() {
    std::vector<StandingRect> standing;
    for (RectTrigger* trigger : WorkingList<RectTrigger>::All()) {
        const bool isHeard = std::ranges::any_of(trigger->Owner().Components(), [](const Component* component) {
            return TriggerContacts<RectTrigger>::HasTriggerHooks(component->Type());
        });
        standing.push_back({trigger->WorldRect(), trigger, isHeard});
    }
    if (standing == state->standing) return;
    state->standing = standing;
    // Compares all rectangles with each other, but only those with a handler look for partners. A
    // pair with a single listener is thus found once, and one with two listeners twice, which
    // Update reduces to one.
    std::vector<TriggerContacts<RectTrigger>::Pair> together;
    for (const StandingRect& own : standing)
        for (const StandingRect& other : standing)
            if (own.isHeard && own.trigger != other.trigger && own.rect.Overlaps(other.rect))
                together.emplace_back(own.trigger, other.trigger);
    state->rects.Update(std::move(together));
}

}  // namespace

// Rectangles are read after the collider handlers have run, so changes made by those already count
// in the same step.
void UpdateTriggerContacts() {
    SyncColliders();
    UpdateRects();
}
void EndContactsOf(Collider& collider) { state->colliders.End(collider); }
void EndContactsOf(RectTrigger& trigger) { state->rects.End(trigger); }

}  // namespace engine

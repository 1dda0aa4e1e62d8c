#pragma once

#include "engine/physics/Physics.h"
#include "engine/physics/Shape.h"
#include "engine/scene/Transform.h"

#include <cstdint>
#include <vector>

namespace engine {

/// The broad phase: all active colliders in a box tree. Moves are only noted, and applied at the next query.
class ColliderIndex {
public:
    struct Entry {
        Shape shape;
        engine::Collider* collider = nullptr;  ///< null for a free slot
        std::uint32_t layer = 0;               ///< as a mask
        bool isTrigger = false;
        bool isStale = false;
        int leaf = -1;
        std::uint64_t version = 0;  ///< the index's version when this entry last changed
    };

    /// The index, with all pending changes applied.
    static const ColliderIndex& Now();
    /// Call when the collider's flags, layer or dimensions have changed, or it was destroyed.
    static void Changed(Collider& collider);

    int NumberOf(const Collider& collider) const;
    const Entry& EntryOf(const Collider& collider) const { return _entries[NumberOf(collider)]; }
    const std::vector<Entry>& All() const { return _entries; }
    /// Increases with every change.
    std::uint64_t Version() const { return _version; }

    /// Calls `visit(entry)` for the colliders that overlap the shape, in any order, until it returns false.
    template <class Visit>
    void Overlapping(const Shape& body, std::uint32_t layers, Triggers triggers, Visit&& visit) const {
        _tree.Search(body.Around(), [&](int index) {
            const Entry& entry = _entries[index];
            return !Fits(entry, layers, triggers) || !Overlap(body, entry.shape) || visit(entry);
        });
    }
    /// Calls `visit(entry, distance)` for the colliders that the ray hits. `visit` returns the ray length that is still
    /// of interest.
    template <class Visit>
    void Along(const Ray& ray, float length, std::uint32_t layers, Triggers triggers, Visit&& visit) const {
        _tree.Along(ray, length, [&](int index, float rest) {
            const Entry& entry = _entries[index];
            if (!Fits(entry, layers, triggers)) return rest;
            const float distance = entry.shape.HitBy(ray, rest);
            return distance <= rest ? visit(entry, distance) : rest;
        });
    }

private:
    static bool Fits(const Entry& entry, std::uint32_t layers, Triggers triggers) {
        return (entry.layer & layers) && !(entry.isTrigger && triggers == Triggers::Ignored);
    }
    static ColliderIndex& Get();
    void Add(Collider& collider);
    void Remove(Collider& collider);
    void MarkStale(int index);
    void ApplyChanges();

    std::vector<Entry> _entries;
    std::vector<int> _free;
    std::vector<int> _stale;
    MoveTracker _moves;
    BoxTree _tree;
    std::uint64_t _version = 0;
};

}  // namespace engine

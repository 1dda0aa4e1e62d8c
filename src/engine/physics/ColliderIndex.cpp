/*
 * Gives each working collider a numbered entry and updates the box tree lazily. Changed() adds or
 * frees an entry and queues its number; Now() recomputes the queued shapes and their leaves, so
 * several changes between two queries cost one update. The collider stores its own number, which
 * is reused after it is removed.
 */
#include "engine/physics/ColliderIndex.h"

#include "engine/core/StaticState.h"
#include "engine/physics/Collider.h"

#include <memory>

namespace engine {

ColliderIndex& ColliderIndex::Get() {
    static StaticState<std::shared_ptr<ColliderIndex>> index;
    if (!*index) *index = std::make_shared<ColliderIndex>();
    return **index;
}

const ColliderIndex& ColliderIndex::Now() {
    ColliderIndex& index = Get();
    index.ApplyChanges();
    return index;
}

void ColliderIndex::Changed(Collider& collider) {
    const bool counts = collider.IsWorking();
    // Neither counted before nor now, so there is nothing to do.
    if (!counts && collider._entry < 0) return;
    ColliderIndex& index = Get();
    if (!counts) return index.Remove(collider);
    if (collider._entry < 0) index.Add(collider);
    index.MarkStale(collider._entry);
}

int ColliderIndex::NumberOf(const Collider& collider) const { return collider._entry; }

void ColliderIndex::Add(Collider& collider) {
    if (_free.empty()) {
        collider._entry = static_cast<int>(_entries.size());
        _entries.emplace_back();
    } else {
        collider._entry = _free.back();
        _free.pop_back();
    }
    _entries[collider._entry].collider = &collider;
    _moves.Follow(collider.GetTransform());
}

void ColliderIndex::Remove(Collider& collider) {
    // Its transform stays tracked: the object may have another collider, and this one may be enabled again.
    Entry& entry = _entries[collider._entry];
    // There is no leaf yet if the collider goes before its first ApplyChanges().
    if (entry.leaf >= 0) _tree.Remove(entry.leaf);
    // This also clears isStale, so ApplyChanges() skips a number that is still queued. If the slot
    // is reused first, the number is queued twice, and the second turn finds the flag already
    // cleared.
    entry = {};
    _free.push_back(collider._entry);
    collider._entry = -1;
    ++_version;
}

void ColliderIndex::MarkStale(int index) {
    if (std::exchange(_entries[index].isStale, true)) return;
    _stale.push_back(index);
}

void ColliderIndex::ApplyChanges() {
    for (const Ref<Transform>& moved : _moves.Take())
        for (Component* component : moved->Owner().Components())
            if (auto* collider = dynamic_cast<Collider*>(component); collider && collider->_entry >= 0)
                MarkStale(collider->_entry);
    if (_stale.empty()) return;
    // One new version serves the whole batch. Each refreshed entry gets it, which lets
    // DynamicsWorld find the entries that differ from its copies.
    ++_version;
    for (int index : _stale) {
        Entry& entry = _entries[index];
        if (!std::exchange(entry.isStale, false)) continue;  // switched off meanwhile
        entry.version = _version;
        entry.shape = entry.collider->WorldShape();
        entry.layer = Layer::Mask(entry.collider->Owner().Layer());
        entry.isTrigger = entry.collider->IsTrigger();
        if (entry.leaf < 0)
            entry.leaf = _tree.Insert(entry.shape.Around(), index);
        else
            _tree.Move(entry.leaf, entry.shape.Around());
    }
    _stale.clear();
}

}  // namespace engine

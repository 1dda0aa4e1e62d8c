#pragma once

#include "engine/core/StaticState.h"

#include <algorithm>
#include <vector>

namespace engine {

/// The working components of one type, for a per-frame step. The type registers itself in OnPresenceChanged. Iterate
/// over a copy when calling game code.
template <class T>
class WorkingList {
public:
    static const std::vector<T*>& All() { return *List(); }
    static void Note(T& component) {
        std::vector<T*>& list = *List();
        const auto place = std::ranges::find(list, &component);
        if (component.IsWorking() && place == list.end()) list.push_back(&component);
        if (!component.IsWorking() && place != list.end()) list.erase(place);
    }

private:
    static StaticState<std::vector<T*>>& List() {
        static StaticState<std::vector<T*>> list;
        return list;
    }
};

}  // namespace engine

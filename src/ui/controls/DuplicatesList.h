#pragma once

#include "engine/core/Log.h"
#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"

#include <algorithm>
#include <functional>
#include <vector>

namespace ui {

/// A list of equal items. The scene holds the first; the others are copies of it.
template <class T>
class DuplicatesList : public engine::Component {  ///< unused
public:
    int Count() const { return static_cast<int>(_items.size()); }
    T& operator[](int index) const { return *_items.at(static_cast<std::size_t>(index)); }

    /// Creates or removes only the difference, and passes each item to the callback. A total of 0 leaves the first
    /// item, hidden.
    void Init(int total, const std::function<void(T& item, int index)>& callback = {}, bool firstItemLast = false) {
        T& first = (*this)[0];
        first.Owner().SetActive(total > 0);
        while (Count() > std::max(total, 1)) {
            Destroy(&_items.back()->Owner());
            _items.pop_back();
        }
        while (Count() < total) _items.push_back(&engine::Clone(first, first.Owner().Parent()));
        if (!callback) return;
        for (int i = firstItemLast ? 1 : 0; i < total; ++i) callback((*this)[i], i);
        if (firstItemLast && total > 0) callback(first, 0);
    }

protected:
    void Awake() override {
        if (_items.empty())
            engine::Log::Error(Name() + ": Set at least 1 item for Duplicates List to clone from!", this);
    }

private:
    std::vector<engine::Ref<T>> _items;

    FIELDS(DuplicatesList, _items)
};

}  // namespace ui

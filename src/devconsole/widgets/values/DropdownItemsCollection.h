#pragma once

#include "engine/core/Errors.h"
#include "engine/data/EnumNames.h"

#include <algorithm>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

namespace devconsole {

template <class T>
struct DropdownItem {
    T Value{};
    std::string Text = {};
};

/// The items of a drop-down. An item that is added without a text gets the text form of its value. Indices out of range
/// throw IndexError.
template <class T>
class DropdownItemsCollection {
public:
    using Item = DropdownItem<T>;

    int Count() const { return static_cast<int>(_items.size()); }
    auto begin() const { return _items.begin(); }
    auto end() const { return _items.end(); }
    Item& operator[](int index) { return _items[Checked(index, Count())]; }

    /// The index of the first item with that value, or -1.
    int IndexOf(const T& value) const {
        const auto found = std::ranges::find(_items, value, &Item::Value);
        return found == _items.end() ? -1 : static_cast<int>(found - _items.begin());
    }
    bool Contains(const T& value) const { return IndexOf(value) >= 0; }

    void Add(T value, std::string text = {}) { Insert(Count(), std::move(value), std::move(text)); }
    void Insert(int index, T value, std::string text = {}) {
        if (text.empty()) text = GenerateItemText(value);
        _items.insert(_items.begin() + Checked(index, Count() + 1), Item{std::move(value), std::move(text)});
    }

    /// False when no item has the value.
    bool Remove(const T& value) {
        const int index = IndexOf(value);
        if (index >= 0) RemoveAt(index);
        return index >= 0;
    }
    void RemoveAt(int index) { _items.erase(_items.begin() + Checked(index, Count())); }
    void Clear() { _items.clear(); }

    std::vector<std::string> OptionsList() const {
        std::vector<std::string> options;
        options.reserve(_items.size());
        for (const Item& item : _items) options.push_back(item.Text);
        return options;
    }

private:
    static int Checked(int index, int limit) {
        if (index < 0 || index >= limit) throw engine::IndexError("Index was out of range.");
        return index;
    }

    static std::string GenerateItemText(const T& value) {
        if constexpr (std::is_enum_v<T>)
            return engine::NameOf(value);
        else if constexpr (std::is_integral_v<T>)
            return std::to_string(value);
        else
            return value;
    }

    std::vector<Item> _items;
};

}  // namespace devconsole

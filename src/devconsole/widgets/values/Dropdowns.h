#pragma once

#include "devconsole/widgets/FluentApi.h"
#include "devconsole/widgets/IConsoleWidget.h"
#include "devconsole/widgets/values/ControlWidget.h"
#include "devconsole/widgets/values/DropdownItemsCollection.h"
#include "devconsole/widgets/values/DropdownView.h"
#include "engine/data/EnumNames.h"
#include "engine/ui/controls/Dropdown.h"

#include <algorithm>
#include <cstdint>
#include <initializer_list>
#include <string>
#include <utility>
#include <vector>

namespace devconsole {

/// One choice out of a list. Changing the items leaves the selection, the value and the caption as they are.
template <class Self, class T>
class DropdownBase : public ControlWidget<Self, DropdownView>, public ValueChangedApi<Self> {
public:
    static constexpr const char* UndefinedValueText = "<none>";

    DropdownItemsCollection<T>& Items() { return _items; }
    /// Clears the selection.
    Self& SetItems(DropdownItemsCollection<T> items) {  ///< unused
        _items = std::move(items);
        return Select(-1);
    }
    Self& AddItem(T value, std::string text = {}) {
        _items.Add(std::move(value), std::move(text));
        return This();
    }
    Self& AddItems(const std::vector<T>& values) {
        for (const T& value : values) AddItem(value);
        return This();
    }
    Self& AddItems(std::initializer_list<DropdownItem<T>> items) {
        for (const DropdownItem<T>& item : items) AddItem(item.Value, item.Text);
        return This();
    }

    bool HasValue() const { return _selectedItemIndex >= 0; }
    /// The type's default while nothing is selected.
    const T& Value() const { return _value; }
    /// A value that no item has clears the selection.
    Self& SetValue(const T& value) {
        FillIfEmpty();
        return Select(_items.IndexOf(value));
    }

    int SelectedItemIndex() const { return _selectedItemIndex; }
    /// A negative index clears the selection; one past the items throws IndexError.
    Self& SetSelectedItemIndex(int index) {
        FillIfEmpty();
        return Select(index);
    }

    int MaxLines() const { return this->View().MaxLines(); }
    Self& SetMaxLines(int count) {
        this->View().SetMaxLines(count);
        return This();
    }

protected:
    DropdownBase() {
        ShowSelection();
        Control().Opening.Add(&this->View(), [this] { Control().Options() = _items.OptionsList(); });
        Control().Changed.Add(&this->View(), [this](int index) {
            if (!this->IsWriting()) this->ValueChanged(Select(index));
        });
        this->View().SetMaxLines(10);
    }

    /// Supplies the items of a drop-down that is found empty.
    virtual void FillItems() {}
    void FillIfEmpty() {
        if (_items.Count() == 0) FillItems();
    }

private:
    Self& This() { return static_cast<Self&>(*this); }
    engine::Dropdown& Control() const { return this->View().Dropdown(); }

    Self& Select(int index) {
        _value = index < 0 ? T() : _items[index].Value;
        _selectedItemIndex = std::max(index, -1);
        ShowSelection();
        return This();
    }

    void ShowSelection() {
        const auto writing = this->Writing();
        Control().Options() = _items.OptionsList();
        Control().SetValue(_selectedItemIndex);
        Control().Caption()->SetValue(HasValue() ? _items[_selectedItemIndex].Text : UndefinedValueText);
    }

    DropdownItemsCollection<T> _items;
    int _selectedItemIndex = -1;
    T _value{};
};

class IntDropdown final : public DropdownBase<IntDropdown, int> {};
class StringDropdown final : public DropdownBase<StringDropdown, std::string> {};

/// Offers all members of an enumeration that has ENUM_NAMES, unless code has added items before the first selection or
/// opening of the console.
template <class Enum>
class EnumDropdown final : public DropdownBase<EnumDropdown<Enum>, Enum>, public IConsoleOpeningHandler {
public:
    /// In the order of their numbers taken as unsigned.
    EnumDropdown& AddAllEnumItems() {
        std::vector<std::int64_t> values = NamesOfEnum(Enum()).Values();
        std::ranges::sort(values, {}, [](std::int64_t value) { return static_cast<std::uint64_t>(value); });
        for (const std::int64_t value : values) this->AddItem(static_cast<Enum>(value));
        return *this;
    }
    EnumDropdown& RemoveItem(Enum value) { return RemoveItems({value}); }  ///< unused
    EnumDropdown& RemoveItems(std::initializer_list<Enum> values) {
        for (Enum value : values) this->Items().Remove(value);
        return *this;
    }
    EnumDropdown& RemoveAllItems() {  ///< unused
        this->Items().Clear();
        return *this;
    }

    void OnConsoleOpening() override { this->FillIfEmpty(); }

protected:
    void FillItems() override {
        if (AddAllEnumItems().Items().Count() > 0) this->SetSelectedItemIndex(0);
    }
};

}  // namespace devconsole

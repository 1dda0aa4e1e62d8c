#pragma once

#include "engine/assets/Asset.h"
#include "engine/data/EnumNames.h"
#include "engine/data/FieldReader.h"
#include "engine/data/Fields.h"

#include <array>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <type_traits>
#include <unordered_map>
#include <unordered_set>
#include <utility>
#include <vector>

// How every kind of stored member is read, written and copied. Only the .cpp files of described types include this. The
// work is done in FieldTypes.cpp; the templates below merely show it the values.

namespace engine {

class Curve;
struct Color;
struct Quaternion;
struct Vector2;
struct Vector2Int;
struct Vector3;
struct Vector4;

template <>
const ValueType& ValueTypeOf<bool>();
template <>
const ValueType& ValueTypeOf<std::uint8_t>();
template <>
const ValueType& ValueTypeOf<std::int32_t>();
template <>
const ValueType& ValueTypeOf<std::uint32_t>();
template <>
const ValueType& ValueTypeOf<std::int64_t>();
template <>
const ValueType& ValueTypeOf<float>();
template <>
const ValueType& ValueTypeOf<double>();
template <>
const ValueType& ValueTypeOf<std::string>();
template <>
const ValueType& ValueTypeOf<Guid>();
template <>
const ValueType& ValueTypeOf<DateTime>();
template <>
const ValueType& ValueTypeOf<Vector2>();
template <>
const ValueType& ValueTypeOf<Vector2Int>();
template <>
const ValueType& ValueTypeOf<Vector3>();
template <>
const ValueType& ValueTypeOf<Vector4>();
template <>
const ValueType& ValueTypeOf<Quaternion>();
template <>
const ValueType& ValueTypeOf<Color>();
template <>
const ValueType& ValueTypeOf<Curve>();
template <>
const ValueType& ValueTypeOf<DataValue>();

/// Any other type: specialised below, and beside the types that bring a kind of their own.
template <class T>
class ValueTypeFor;

template <class T>
const ValueType& ValueTypeOf() {
    static constexpr ValueTypeFor<T> type;
    return type;
}

// Records.

template <class T>
concept Described = requires(T& record, FieldTable& table) { record.VisitFields(table); };

/// A type with FIELDS. It may have the methods BeforeWrite() and AfterRead(), and
///     static constexpr bool IsValueRecord = true;
/// which says that a document gives it whole: what is left out there is as in a new record, not as it was.
class RecordType : public ValueType {
public:
    void Read(void* value, const DataValue& data, FieldReader& reader) const final;
    void Write(const void* value, DataValue& data) const final;
    void Copy(void* to, const void* from, const CopyMap& copies) const final;
    /// `record` is any object of the type.
    virtual const FieldTable& Fields(const void* record) const = 0;

protected:
    ~RecordType() = default;
    /// Puts a new record there, filled from the data; false when the type can't be assigned.
    virtual bool Replace(void* record, const DataValue& data, FieldReader& reader) const = 0;
    void Fill(void* record, const DataValue& data, FieldReader& reader) const;
    virtual bool IsValue() const = 0;
    virtual void AfterRead(void* record) const = 0;
    virtual void BeforeWrite(void* record) const = 0;
};

template <Described T>
class ValueTypeFor<T> final : public RecordType {
public:
    const FieldTable& Fields(const void* record) const override {
        static const FieldTable table(*static_cast<T*>(const_cast<void*>(record)));
        return table;
    }

private:
    bool Replace([[maybe_unused]] void* record, [[maybe_unused]] const DataValue& data,
                 [[maybe_unused]] FieldReader& reader) const override {
        if constexpr (std::is_default_constructible_v<T> && std::is_move_assignable_v<T>) {
            T fresh{};
            Fill(&fresh, data, reader);
            *static_cast<T*>(record) = std::move(fresh);
            return true;
        } else {
            return false;
        }
    }
    bool IsValue() const override {
        return requires { requires T::IsValueRecord; };
    }
    void AfterRead([[maybe_unused]] void* record) const override {
        if constexpr (requires(T& t) { t.AfterRead(); }) static_cast<T*>(record)->AfterRead();
    }
    void BeforeWrite([[maybe_unused]] void* record) const override {
        if constexpr (requires(T& t) { t.BeforeWrite(); }) static_cast<T*>(record)->BeforeWrite();
    }
};

// Enumerations: written as numbers, read by number or name.

std::int64_t ReadEnum(const EnumNames* names, const DataValue& data, FieldReader& reader);

template <class T>
    requires std::is_enum_v<T>
class ValueTypeFor<T> final : public ValueType {
public:
    void Read(void* value, const DataValue& data, FieldReader& reader) const override {
        *static_cast<T*>(value) = static_cast<T>(ReadEnum(FindEnumNames<T>(), data, reader));
    }
    void Write(const void* value, DataValue& data) const override {
        data = static_cast<std::int32_t>(*static_cast<const T*>(value));
    }
    void Copy(void* to, const void* from, const CopyMap&) const override {
        *static_cast<T*>(to) = *static_cast<const T*>(from);
    }
};

// What may be none: optional values and owned records.

template <class Holder, class T>
class HolderType : public ValueType {
public:
    void Read(void* value, const DataValue& data, FieldReader& reader) const final {
        auto& holder = *static_cast<Holder*>(value);
        if (data.IsNull()) return holder.reset();
        if (holder) return ValueTypeOf<T>().Read(&*holder, data, reader);
        Holder made = New();
        ValueTypeOf<T>().Read(&*made, data, reader);
        holder = std::move(made);
    }
    void Write(const void* value, DataValue& data) const final {
        if (const auto& holder = *static_cast<const Holder*>(value)) ValueTypeOf<T>().Write(&*holder, data);
    }
    void Copy(void* to, const void* from, const CopyMap& copies) const final {
        Holder copy;
        if (const auto& original = *static_cast<const Holder*>(from)) {
            copy = New();
            ValueTypeOf<T>().Copy(&*copy, &*original, copies);
        }
        *static_cast<Holder*>(to) = std::move(copy);
    }

protected:
    ~HolderType() = default;

private:
    static Holder New() {
        if constexpr (std::is_same_v<Holder, std::optional<T>>)
            return T();
        else
            return Holder(new T());
    }
};
template <class T>
class ValueTypeFor<std::optional<T>> final : public HolderType<std::optional<T>, T> {};
template <class T>
class ValueTypeFor<std::shared_ptr<T>> final : public HolderType<std::shared_ptr<T>, T> {};
template <class T>
class ValueTypeFor<std::unique_ptr<T>> final : public HolderType<std::unique_ptr<T>, T> {};

// Collections.

/// The items of a document's array; none counts as empty, anything else fails.
const DataValue::Array& ItemsOf(const DataValue& data, FieldReader& reader);
/// The members of a document's object in the same way.
const DataValue::Object& MembersOf(const DataValue& data, FieldReader& reader);
/// The name under which a map's key stands in a document.
std::string KeyText(const DataValue& key);

template <class List, class Item>
class ListType : public ValueType {
public:
    void Read(void* value, const DataValue& data, FieldReader& reader) const final {
        auto& list = *static_cast<List*>(value);
        if (reader.Mode() == ReadMode::Load && !data.IsNull()) return Fill(list, data, reader);
        List fresh;
        Fill(fresh, data, reader);
        list = std::move(fresh);
    }
    void Write(const void* value, DataValue& data) const final {
        const auto& list = *static_cast<const List*>(value);
        DataValue::Array items;
        items.reserve(list.size());
        for (const Item& item : list) ValueTypeOf<Item>().Write(&item, items.emplace_back());
        data = std::move(items);
    }
    void Copy(void* to, const void* from, const CopyMap& copies) const final {
        List copy;
        for (const Item& original : *static_cast<const List*>(from)) {
            Item item{};
            ValueTypeOf<Item>().Copy(&item, &original, copies);
            copy.insert(copy.end(), std::move(item));
        }
        *static_cast<List*>(to) = std::move(copy);
    }

protected:
    ~ListType() = default;

private:
    static void Fill(List& list, const DataValue& data, FieldReader& reader) {
        std::size_t index = 0;
        for (const DataValue& found : ItemsOf(data, reader)) {
            FieldReader::Step step(reader, index++);
            Item item{};
            ValueTypeOf<Item>().Read(&item, found, reader);
            list.insert(list.end(), std::move(item));
        }
    }
};
template <class T>
class ValueTypeFor<std::vector<T>> final : public ListType<std::vector<T>, T> {};
template <class T>
class ValueTypeFor<std::set<T>> final : public ListType<std::set<T>, T> {};
template <class T>
class ValueTypeFor<std::unordered_set<T>> final : public ListType<std::unordered_set<T>, T> {};

template <class T, std::size_t Count>
class ValueTypeFor<std::array<T, Count>> final : public ValueType {
public:
    void Read(void* value, const DataValue& data, FieldReader& reader) const override {
        std::array<T, Count> fresh{};
        std::size_t index = 0;
        for (const DataValue& found : ItemsOf(data, reader)) {
            FieldReader::Step step(reader, index);
            if (index == Count) reader.Fail("there are more items than the array has room for");
            ValueTypeOf<T>().Read(&fresh[index++], found, reader);
        }
        *static_cast<std::array<T, Count>*>(value) = std::move(fresh);
    }
    void Write(const void* value, DataValue& data) const override {
        DataValue::Array items;
        for (const T& item : *static_cast<const std::array<T, Count>*>(value))
            ValueTypeOf<T>().Write(&item, items.emplace_back());
        data = std::move(items);
    }
    void Copy(void* to, const void* from, const CopyMap& copies) const override {
        for (std::size_t i = 0; i < Count; ++i)
            ValueTypeOf<T>().Copy(static_cast<T*>(to) + i, static_cast<const T*>(from) + i, copies);
    }
};

template <class Map, class Key, class Item>
class MapType : public ValueType {
public:
    void Read(void* value, const DataValue& data, FieldReader& reader) const final {
        auto& map = *static_cast<Map*>(value);
        if (reader.Mode() == ReadMode::Load && !data.IsNull()) return Fill(map, data, reader);
        Map fresh;
        Fill(fresh, data, reader);
        map = std::move(fresh);
    }
    void Write(const void* value, DataValue& data) const final {
        DataValue::Object members;
        for (const auto& [key, item] : *static_cast<const Map*>(value)) {
            DataValue name;
            ValueTypeOf<Key>().Write(&key, name);
            ValueTypeOf<Item>().Write(&item, members.emplace_back(KeyText(name), DataValue()).second);
        }
        data = std::move(members);
    }
    void Copy(void* to, const void* from, const CopyMap& copies) const final {
        Map copy;
        for (const auto& [key, item] : *static_cast<const Map*>(from)) {
            Key newKey{};
            ValueTypeOf<Key>().Copy(&newKey, &key, copies);
            ValueTypeOf<Item>().Copy(&copy[std::move(newKey)], &item, copies);
        }
        *static_cast<Map*>(to) = std::move(copy);
    }

protected:
    ~MapType() = default;

private:
    static void Fill(Map& map, const DataValue& data, FieldReader& reader) {
        for (const auto& [name, found] : MembersOf(data, reader)) {
            FieldReader::Step step(reader, name);
            Key key{};
            ValueTypeOf<Key>().Read(&key, DataValue(name), reader);
            Item item{};
            ValueTypeOf<Item>().Read(&item, found, reader);
            map.insert_or_assign(std::move(key), std::move(item));
        }
    }
};
template <class K, class T>
class ValueTypeFor<std::map<K, T>> final : public MapType<std::map<K, T>, K, T> {};
template <class K, class T>
class ValueTypeFor<std::unordered_map<K, T>> final : public MapType<std::unordered_map<K, T>, K, T> {};

// References to scene objects, components, what they implement, and assets.

template <class Holder, class T>
class ReferenceType : public ValueType {
public:
    void Read(void* value, const DataValue& data, FieldReader& reader) const final {
        if (data.IsNull())
            *static_cast<Holder*>(value) = nullptr;
        else
            reader.Resolve({value, typeid(T), isAsset, &Set}, data);
    }
    void Write(const void*, DataValue&) const final {}
    void Copy(void* to, const void* from, const CopyMap& copies) const final {
        const auto& original = *static_cast<const Holder*>(from);
        if (Object* copy = copies.Find(dynamic_cast<const Object*>(original.Get())))
            Set(to, copy);
        else
            *static_cast<Holder*>(to) = original;
    }

protected:
    ~ReferenceType() = default;

private:
    static constexpr bool isAsset = std::is_same_v<Holder, Asset<T>> || std::is_base_of_v<AssetObject, T>;

    static bool Set(void* member, Object* target) {
        T* found = dynamic_cast<T*>(target);
        if (found) *static_cast<Holder*>(member) = found;
        return found != nullptr;
    }
};
template <class T>
class ValueTypeFor<Ref<T>> final : public ReferenceType<Ref<T>, T> {};
template <class T>
class ValueTypeFor<Asset<T>> final : public ReferenceType<Asset<T>, T> {};

}  // namespace engine

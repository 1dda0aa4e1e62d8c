#pragma once

#include "engine/assets/Asset.h"
#include "engine/data/EnumNames.h"
#include "engine/data/FieldReader.h"
#include "engine/data/Fields.h"

#include <array>
#include <functional>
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

// How every kind of stored member is read, written and copied. Only the .cpp files of types with FIELDS include this.
// The templates below are thin adapters; the work is done in FieldTypes.cpp.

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
struct ValueTypeFor;

template <class T>
const ValueType& ValueTypeOf() {
    return ValueTypeFor<T>::Type;
}

/// The items of a document's list, or members of its object. Nothing counts as empty, anything else fails.
const DataValue::Array& ItemsOf(const DataValue& data, FieldReader& reader);
const DataValue::Object& MembersOf(const DataValue& data, FieldReader& reader);

// Each kind is one type-erased class with a few function pointers, which keeps the code small for thousands of types.

/// A type with FIELDS. It may have the methods BeforeWrite() and AfterRead(), and
///     static constexpr bool IsValueRecord = true;
/// which means that a document replaces the whole record: omitted members get their defaults instead of keeping their
/// values.
class RecordType final : public ValueType {
public:
    struct Facts {
        const FieldTable& (*Fields)(void* record) = nullptr;
        void (*Reset)(void* record) = nullptr;  ///< resets the record to its defaults; none for components and assets
        void (*AfterRead)(void* record) = nullptr;
        void (*BeforeWrite)(void* record) = nullptr;
        bool IsValue = false;
    };
    constexpr explicit RecordType(const Facts& facts) : _facts(facts) {}

    void Read(void* value, const DataValue& data, FieldReader& reader) const override;
    void Write(const void* value, DataValue& data) const override;
    void Copy(void* to, const void* from, const CopyMap& copies) const override;
    /// `record` is any object of the type.
    const FieldTable& Fields(const void* record) const { return _facts.Fields(const_cast<void*>(record)); }

private:
    Facts _facts;
};

/// Written as a number, read by number or name.
class EnumType final : public ValueType {
public:
    constexpr EnumType(std::size_t size, const EnumNames* (*names)()) : _size(size), _names(names) {}

    void Read(void* value, const DataValue& data, FieldReader& reader) const override;
    void Write(const void* value, DataValue& data) const override;
    void Copy(void* to, const void* from, const CopyMap& copies) const override;

private:
    std::size_t _size;
    const EnumNames* (*_names)();
};

/// A nullable value: an optional, or a record held by a pointer.
class HolderType final : public ValueType {
public:
    struct Facts {
        const ValueType& (*Item)();
        void* (*Get)(void* holder);  ///< none when it is empty
        void* (*Make)(void* holder);
        void (*Clear)(void* holder);
    };
    constexpr explicit HolderType(const Facts& facts) : _facts(facts) {}

    void Read(void* value, const DataValue& data, FieldReader& reader) const override;
    void Write(const void* value, DataValue& data) const override;
    void Copy(void* to, const void* from, const CopyMap& copies) const override;

private:
    Facts _facts;
};

/// Lists, sets and maps. Lists and sets have no keys.
class CollectionType final : public ValueType {
public:
    using Fill = std::function<void(void* key, void* item)>;
    using Visit = std::function<void(const void* key, const void* item)>;
    struct Facts {
        const ValueType& (*Key)();
        const ValueType& (*Item)();
        void (*Add)(void* collection, const Fill& fill);
        void (*ForEach)(const void* collection, const Visit& visit);
        /// Replaces the collection by one that the function fills.
        void (*Replace)(void* collection, const std::function<void(void* fresh)>& fill);
    };
    constexpr explicit CollectionType(const Facts& facts) : _facts(facts) {}

    void Read(void* value, const DataValue& data, FieldReader& reader) const override;
    void Write(const void* value, DataValue& data) const override;
    void Copy(void* to, const void* from, const CopyMap& copies) const override;

private:
    void AddAll(void* collection, const DataValue& data, FieldReader& reader) const;
    Facts _facts;
};

/// A list of fixed length. Items that a document omits get their defaults.
class ArrayType final : public ValueType {
public:
    struct Facts {
        const ValueType& (*Item)();
        std::size_t Count, ItemSize;
        void (*Reset)(void* array);
    };
    constexpr explicit ArrayType(const Facts& facts) : _facts(facts) {}

    void Read(void* value, const DataValue& data, FieldReader& reader) const override;
    void Write(const void* value, DataValue& data) const override;
    void Copy(void* to, const void* from, const CopyMap& copies) const override;

private:
    Facts _facts;
};

/// References to scene objects, components, what they implement, and assets.
class ReferenceType final : public ValueType {
public:
    struct Facts {
        const std::type_info* Type;
        bool IsAsset;
        Object* (*Get)(const void* reference);
        bool (*Set)(void* reference, Object* target);  ///< false when the target is of another type
    };
    constexpr explicit ReferenceType(const Facts& facts) : _facts(facts) {}

    void Read(void* value, const DataValue& data, FieldReader& reader) const override;
    void Write(const void* value, DataValue& data) const override;
    void Copy(void* to, const void* from, const CopyMap& copies) const override;

private:
    Facts _facts;
};

// The kind of each type.

template <class T>
concept Described = requires(T& record, FieldTable& table) { record.VisitFields(table); };

template <Described T>
struct ValueTypeFor<T> {
    static const FieldTable& Fields(void* record) {
        static const auto& table = *new FieldTable(*static_cast<T*>(record));
        return table;
    }
    static constexpr RecordType::Facts Facts() {
        RecordType::Facts facts{.Fields = &Fields};
        if constexpr (std::is_default_constructible_v<T> && !std::is_base_of_v<Object, T>)
            facts.Reset = [](void* record) {
                std::destroy_at(static_cast<T*>(record));
                ::new (record) T();
            };
        if constexpr (requires(T& t) { t.AfterRead(); })
            facts.AfterRead = [](void* record) { static_cast<T*>(record)->AfterRead(); };
        if constexpr (requires(T& t) { t.BeforeWrite(); })
            facts.BeforeWrite = [](void* record) { static_cast<T*>(record)->BeforeWrite(); };
        facts.IsValue = requires { requires T::IsValueRecord; };
        return facts;
    }
    static constexpr RecordType Type{Facts()};
};

template <class T>
    requires std::is_enum_v<T>
struct ValueTypeFor<T> {
    static constexpr EnumType Type{sizeof(T), &FindEnumNames<T>};
};

template <class Holder, class T>
struct HolderTypeFor {
    static void* Get(void* value) {
        auto& holder = *static_cast<Holder*>(value);
        return holder ? &*holder : nullptr;
    }
    static void* Make(void* value) {
        auto& holder = *static_cast<Holder*>(value);
        if constexpr (std::is_same_v<Holder, std::optional<T>>)
            holder.emplace();
        else
            holder.reset(new T());
        return &*holder;
    }
    static void Clear(void* holder) { static_cast<Holder*>(holder)->reset(); }
    static constexpr HolderType Type{{&ValueTypeOf<T>, &Get, &Make, &Clear}};
};
template <class T>
struct ValueTypeFor<std::optional<T>> : HolderTypeFor<std::optional<T>, T> {};
template <class T>
struct ValueTypeFor<std::shared_ptr<T>> : HolderTypeFor<std::shared_ptr<T>, T> {};
template <class T>
struct ValueTypeFor<std::unique_ptr<T>> : HolderTypeFor<std::unique_ptr<T>, T> {};

template <class Collection>
void ReplaceCollection(void* collection, const std::function<void(void* fresh)>& fill) {
    Collection fresh;
    fill(&fresh);
    *static_cast<Collection*>(collection) = std::move(fresh);
}

template <class T>
struct ValueTypeFor<std::vector<T>> {
    static_assert(!std::is_same_v<T, bool>, "a list of flags has no items of its own: store std::uint8_t");
    using List = std::vector<T>;
    static void Add(void* list, const CollectionType::Fill& fill) {
        fill(nullptr, &static_cast<List*>(list)->emplace_back());
    }
    static void ForEach(const void* list, const CollectionType::Visit& visit) {
        for (const T& item : *static_cast<const List*>(list)) visit(nullptr, &item);
    }
    static constexpr CollectionType Type{{nullptr, &ValueTypeOf<T>, &Add, &ForEach, &ReplaceCollection<List>}};
};

template <class Set, class T>
struct SetTypeFor {
    static void Add(void* set, const CollectionType::Fill& fill) {
        T item{};
        fill(nullptr, &item);
        static_cast<Set*>(set)->insert(std::move(item));
    }
    static void ForEach(const void* set, const CollectionType::Visit& visit) {
        for (const T& item : *static_cast<const Set*>(set)) visit(nullptr, &item);
    }
    static constexpr CollectionType Type{{nullptr, &ValueTypeOf<T>, &Add, &ForEach, &ReplaceCollection<Set>}};
};
template <class T>
struct ValueTypeFor<std::set<T>> : SetTypeFor<std::set<T>, T> {};
template <class T>
struct ValueTypeFor<std::unordered_set<T>> : SetTypeFor<std::unordered_set<T>, T> {};

template <class Map, class Key, class T>
struct MapTypeFor {
    static void Add(void* map, const CollectionType::Fill& fill) {
        Key key{};
        T item{};
        fill(&key, &item);
        static_cast<Map*>(map)->insert_or_assign(std::move(key), std::move(item));
    }
    static void ForEach(const void* map, const CollectionType::Visit& visit) {
        for (const auto& [key, item] : *static_cast<const Map*>(map)) visit(&key, &item);
    }
    static constexpr CollectionType Type{{&ValueTypeOf<Key>, &ValueTypeOf<T>, &Add, &ForEach, &ReplaceCollection<Map>}};
};
template <class Key, class T>
struct ValueTypeFor<std::map<Key, T>> : MapTypeFor<std::map<Key, T>, Key, T> {};
template <class Key, class T>
struct ValueTypeFor<std::unordered_map<Key, T>> : MapTypeFor<std::unordered_map<Key, T>, Key, T> {};

template <class T, std::size_t Count>
struct ValueTypeFor<std::array<T, Count>> {
    static void Reset(void* array) { *static_cast<std::array<T, Count>*>(array) = {}; }
    static constexpr ArrayType Type{{&ValueTypeOf<T>, Count, sizeof(T), &Reset}};
};

template <class Reference, class T>
struct ReferenceTypeFor {
    static Object* Get(const void* reference) {
        T* target = static_cast<const Reference*>(reference)->Get();
        return const_cast<Object*>(dynamic_cast<const Object*>(target));
    }
    static bool Set(void* reference, Object* target) {
        T* found = dynamic_cast<T*>(target);
        if (found || !target) *static_cast<Reference*>(reference) = found;
        return found != nullptr;
    }
    static constexpr bool IsAsset = std::is_same_v<Reference, Asset<T>> || std::is_base_of_v<AssetObject, T>;
    static constexpr ReferenceType Type{{&typeid(T), IsAsset, &Get, &Set}};
};
template <class T>
struct ValueTypeFor<Ref<T>> : ReferenceTypeFor<Ref<T>, T> {};
template <class T>
struct ValueTypeFor<Asset<T>> : ReferenceTypeFor<Asset<T>, T> {};

}  // namespace engine

#pragma once

#include "engine/data/DataValue.h"
#include "engine/data/FieldMacros.h"

#include <deque>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace engine {

class FieldReader;
class CopyMap;

/// How the values of one C++ type are read from documents, written to them and copied with a scene object.
struct ValueType {
    void (*read)(void* value, const DataValue& data, FieldReader& reader);
    void (*write)(const void* value, DataValue& data);
    void (*copy)(void* to, const void* from, const CopyMap& copies);
};
/// Defined in FieldTypes.h, which only the .cpp file of a described type needs.
template <class T>
const ValueType& ValueTypeOf();

/// One stored member of a type. The setters decorate it: `table["_links"].Former("_urls").AssetOnly()`.
struct Field {
    std::string Name;
    const ValueType* Type = nullptr;
    void* (*In)(void* record) = nullptr;                 ///< the member inside a given record
    DataValue (*Compute)(const void* record) = nullptr;  ///< instead of Type and In: written only, never read
    std::vector<std::string> FormerNames;
    bool IsAssetOnly = false;
    bool IsWriteOnly = false;
    bool IsOmittedWhenNone = false;
    bool IsFillOnly = false;

    /// The name in documents, where it differs from the member's.
    Field& Named(std::string name) {
        Name = std::move(name);
        return *this;
    }
    /// Also read under an older name.
    Field& Former(std::string name) {
        FormerNames.push_back(std::move(name));
        return *this;
    }
    /// Comes from the asset alone, never from remote config or a save.
    Field& AssetOnly() {
        IsAssetOnly = true;
        return *this;
    }
    Field& WriteOnly() {
        IsWriteOnly = true;
        return *this;
    }
    /// Left out instead of written as null.
    Field& OmitWhenNone() {
        IsOmittedWhenNone = true;
        return *this;
    }
    /// The object made by the constructor is filled, never replaced.
    Field& FillOnly() {
        IsFillOnly = true;
        return *this;
    }
};

template <class>
struct MemberPointer;
template <class R, class M>
struct MemberPointer<M R::*> {
    using Record = R;
    using Member = M;
};

/// The stored members of a type in declaration order, those of its base first.
class FieldTable {
public:
    template <auto Pointer>
    Field& Add(std::string_view name) {
        using Record = typename MemberPointer<decltype(Pointer)>::Record;
        using Member = typename MemberPointer<decltype(Pointer)>::Member;
        Field& field = _fields.emplace_back();
        field.Name = name;
        field.Type = &ValueTypeOf<Member>();
        field.In = [](void* record) -> void* { return &(static_cast<Record*>(record)->*Pointer); };
        return field;
    }
    /// StartingMoney in the code, "_startingMoney" in documents.
    template <auto Pointer>
    Field& AddSetting(std::string_view name) {
        Field& field = Add<Pointer>(name);
        field.Name[0] = static_cast<char>(field.Name[0] | 0x20);
        field.Name.insert(0, 1, '_');
        return field;
    }
    /// A member that is worked out when the record is written, and skipped on reading.
    Field& AddComputed(std::string_view name, DataValue (*compute)(const void* record));

    /// The field of that member, to decorate it; an unknown name is a programming error.
    Field& operator[](std::string_view name);
    /// By present or former name, exactly first, then ignoring case; none when there is no such field.
    const Field* Find(std::string_view name) const;
    const std::deque<Field>& All() const { return _fields; }

    /// A value record is rebuilt from zeros when it is read: what the document leaves out is 0, not what it was.
    bool IsValueRecord = false;

private:
    std::deque<Field> _fields;
};

template <class T>
concept Described = requires(FieldTable& table) { T::Describe(table); };

template <Described T>
const FieldTable& FieldsOf() {
    static const FieldTable table = [] {
        FieldTable t;
        T::Describe(t);
        return t;
    }();
    return table;
}

}  // namespace engine

#pragma once

#include "engine/data/DataValue.h"
#include "engine/data/FieldMacros.h"

#include <cstddef>
#include <initializer_list>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

namespace engine {

class CopyMap;
class FieldReader;
class Object;

/// How the values of one C++ type are read from documents, written to them, and copied with a scene object.
class ValueType {
public:
    virtual void Read(void* value, const DataValue& data, FieldReader& reader) const = 0;
    virtual void Write(const void* value, DataValue& data) const = 0;
    virtual void Copy(void* to, const void* from, const CopyMap& copies) const = 0;

protected:
    ~ValueType() = default;
};
/// Defined in FieldTypes.h, which only the .cpp file of a described type needs.
template <class T>
const ValueType& ValueTypeOf();

/// One stored member of a type. The setters decorate it: `fields["_links"].Former("_urls").AssetOnly()`.
struct Field {
    std::string Name;
    std::size_t Offset = 0;           ///< of the member inside its record
    const ValueType* Type = nullptr;  ///< none for computed fields
    DataValue (*Compute)(const void* record) = nullptr;
    std::vector<std::string> FormerNames;
    bool IsAssetOnly = false;
    bool IsOmittedWhenNone = false;
    bool IsFillOnly = false;

    void* In(void* record) const { return static_cast<char*>(record) + Offset; }
    const void* In(const void* record) const { return static_cast<const char*>(record) + Offset; }

    /// The name in documents, where it differs from the member's.
    Field& Named(std::string name);
    /// Also read under an older name.
    Field& Former(std::string name);
    /// Comes from the asset alone, never from remote config or a save, and is not written.
    Field& AssetOnly();
    /// Left out instead of written as null.
    Field& OmitWhenNone();
    /// Reads into the object that the constructor made, instead of replacing it.
    Field& FillOnly();
};

/// The stored members of a type in declaration order, those of its bases first.
class FieldTable {
public:
    /// `sample` is any object of the type; it gives the offsets of the members.
    template <class T>
    explicit FieldTable(T& sample) : _sample(reinterpret_cast<char*>(&sample)), _type(&typeid(T)) {
        sample.VisitFields(*this);
    }

    const std::vector<Field>& All() const { return _fields; }
    /// By present or former name; none when there is no such field. Documents keep the order of the table, so the
    /// search begins at the field after `last`.
    const Field* Find(std::string_view name, const Field* last = nullptr) const;
    /// The same, ignoring case.
    const Field* FindSimilar(std::string_view name) const;
    /// "Sprite" for _sprite, as content names it.
    const Field* FindPrivate(std::string_view name) const;

    // For the FieldRules of a type.

    /// The field of that member, to decorate it; an unknown name is a programming error.
    Field& operator[](std::string_view name);
    /// A computed field: a method's result that is written, and skipped on reading:
    ///     fields.AddComputed<&Save::CompletedLevelsCount>("CompletedLevelsCount");
    template <auto Method>
    Field& AddComputed(std::string_view name) {
        return AddComputed(name, [](const void* record) { return Answer(record, Method); });
    }

    // For FIELDS and SETTINGS.

    template <class... Members>
    void AddFields(std::string_view names, Members&... members) {
        AddAll(names, {{&members, &ValueTypeOf<Members>()}...}, false);
    }
    template <class... Members>
    void AddSettings(std::string_view names, Members&... members) {
        AddAll(names, {{&members, &ValueTypeOf<Members>()}...}, true);
    }
    void Decorate(const void* part, void (*rules)(FieldTable&));

private:
    struct Found {
        const void* Member;
        const ValueType* Type;
    };
    template <class T, class Result>
    static DataValue Answer(const void* record, Result (T::*method)() const) {
        return (static_cast<const T*>(record)->*method)();
    }
    void AddAll(std::string_view names, std::initializer_list<Found> found, bool areSettings);
    Field& AddComputed(std::string_view name, DataValue (*compute)(const void* record));
    Field& AddNew(std::string_view name, std::size_t offset);
    std::size_t OffsetOf(const void* part) const {
        return static_cast<std::size_t>(static_cast<const char*>(part) - _sample);
    }

    const char* _sample;
    const std::type_info* _type;
    std::size_t _partOffset = 0;  ///< of the base whose rules are being applied
    std::vector<Field> _fields;
    std::vector<void (*)(FieldTable&)> _rules;
};

}  // namespace engine

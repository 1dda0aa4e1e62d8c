/*
 * Builds the table of a type's members and looks them up by name. AddAll and AddComputed add
 * entries through AddNew, which refuses a duplicate name, and Decorate runs a type's rules on the
 * table. The entries live in one vector, so a Field reference or pointer holds until the next
 * field is added.
 */
#include "engine/data/Fields.h"

#include "engine/core/Errors.h"
#include "engine/core/TypeNames.h"
#include "engine/data/EnumNames.h"
#include "engine/data/FieldReader.h"
#include "engine/text/Text.h"

#include <algorithm>
#include <cctype>

namespace engine {

Field& Field::Named(std::string name) {
    Name = std::move(name);
    return *this;
}
Field& Field::Former(std::string name) {
    FormerNames.push_back(std::move(name));
    return *this;
}
Field& Field::AssetOnly() {
    IsAssetOnly = true;
    return *this;
}
Field& Field::OmitWhenNone() {
    IsOmittedWhenNone = true;
    return *this;
}
Field& Field::FillOnly() {
    IsFillOnly = true;
    return *this;
}

// Present names win over former ones, since the whole table is searched for them first. That
// search wraps around: with five fields and `last` at index 1, it visits 2, 3, 4, 0, 1. `last`
// must point into this table.
const Field* FieldTable::Find(std::string_view name, const Field* last) const {
    std::size_t first = last ? static_cast<std::size_t>(last - _fields.data()) + 1 : 0;
    for (std::size_t i = 0; i < _fields.size(); ++i) {
        const Field& field = _fields[(first + i) % _fields.size()];
        if (field.Name == name) return &field;
    }
    auto isFormer = [&](const Field& field) {
        return std::ranges::find(field.FormerNames, name) != field.FormerNames.end();
    };
    auto found = std::ranges::find_if(_fields, isFormer);
    return found == _fields.end() ? nullptr : &*found;
}

const Field* FieldTable::FindSimilar(std::string_view name) const {
    auto isSimilar = [&](const Field& field) { return EqualsIgnoringCase(field.Name, name); };
    auto found = std::ranges::find_if(_fields, isSimilar);
    return found == _fields.end() ? nullptr : &*found;
}

const Field* FieldTable::FindPrivate(std::string_view name) const {
    auto isPrivate = [&](const Field& field) {
        // `| 0x20` makes an ASCII capital small, and the comparison after it refuses a first
        // letter that is small already: "Sprite" finds _sprite, "sprite" doesn't.
        return field.Name.size() == name.size() + 1 && field.Name[0] == '_' &&
               field.Name[1] == static_cast<char>(name[0] | 0x20) && name[0] != field.Name[1] &&
               field.Name.ends_with(name.substr(1));
    };
    // An empty name has no first letter to compare.
    auto found = name.empty() ? _fields.end() : std::ranges::find_if(_fields, isPrivate);
    return found == _fields.end() ? nullptr : &*found;
}

Field& FieldTable::operator[](std::string_view name) {
    auto found = std::ranges::find(_fields, name, &Field::Name);
    if (found == _fields.end())
        throw InvalidOperation(FullTypeName(*_type) + " stores no member " + std::string(name) + ".");
    return *found;
}

void FieldTable::AddAll(std::string_view names, std::initializer_list<Found> found, bool areSettings) {
    for (const Found& member : found) {
        std::string name(TakeName(names));
        if (areSettings) {
            // "Speed" is stored as "_speed". The letter is changed first, while it is still at
            // index 0.
            name[0] = static_cast<char>(std::tolower(name[0]));
            name.insert(0, 1, '_');
        }
        AddNew(name, OffsetOf(member.Member)).Type = member.Type;
    }
}

Field& FieldTable::AddComputed(std::string_view name, DataValue (*compute)(const void* record)) {
    // The offset is that of the part whose rules are running, so that In gives the pointer which
    // Answer casts to the method's class.
    Field& field = AddNew(name, _partOffset);
    field.Compute = compute;
    return field;
}

Field& FieldTable::AddNew(std::string_view name, std::size_t offset) {
    if (std::ranges::find(_fields, name, &Field::Name) != _fields.end())
        throw InvalidOperation(FullTypeName(*_type) + " and one of its bases both store a member " + std::string(name) +
                               ".");
    Field& field = _fields.emplace_back();
    field.Name = name;
    field.Offset = offset;
    return field;
}

void FieldTable::Decorate(const void* part, void (*rules)(FieldTable&)) {
    // A type without rules of its own inherits its base's function, which must not be applied twice.
    if (std::ranges::find(_rules, rules) != _rules.end()) return;
    _rules.push_back(rules);
    // Set before the rules run, because AddComputed reads it.
    _partOffset = OffsetOf(part);
    rules(*this);
}

}  // namespace engine

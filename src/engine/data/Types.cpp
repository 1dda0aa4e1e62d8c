/*
 * Holds the registered types by type_info, with an index by simple and full name and a table of
 * aliases. Add fills the first two, and the lookups hand out pointers to the stored TypeInfo.
 * These stay valid because nothing is removed and an unordered_map does not move its elements when
 * it grows.
 */
#include "engine/data/Types.h"

#include "engine/core/Errors.h"
#include "engine/core/TypeNames.h"

#include <cxxabi.h>

#include <algorithm>
#include <map>
#include <typeindex>

namespace engine::Types {

namespace {

struct Registry {
    std::unordered_map<std::type_index, TypeInfo> types;
    std::map<std::string, std::vector<const TypeInfo*>, std::less<>> byName;
    std::map<std::string, const std::type_info*, std::less<>> aliases;
};

/// Filled before main, by the static registrations of all source files.
Registry& All() {
    static Registry registry;
    return registry;
}

}  // namespace

const TypeInfo* Find(std::string_view name) {
    auto named = FindAll(name);
    // A name shared by several types ends the search here, even if an alias is spelled the same.
    if (!named.empty()) return named.size() == 1 ? named.front() : nullptr;
    auto alias = All().aliases.find(name);
    return alias == All().aliases.end() ? nullptr : Find(*alias->second);
}

std::vector<const TypeInfo*> FindAll(std::string_view name) {
    auto found = All().byName.find(name);
    return found == All().byName.end() ? std::vector<const TypeInfo*>() : found->second;
}

const TypeInfo* Find(const std::type_info& type) {
    auto found = All().types.find(type);
    return found == All().types.end() ? nullptr : &found->second;
}

const TypeInfo& Get(const std::type_info& type) {
    if (const TypeInfo* found = Find(type)) return *found;
    throw InvalidOperation(FullTypeName(type) + " is not registered: its source file lacks REGISTER_TYPE.");
}

// Climbs the bases recursively. The C++ ABI describes a class with one plain base and one with
// several or virtual bases by different types; a class without bases is neither, which ends the
// climb.
bool IsA(const std::type_info& type, const std::type_info& base) {
    if (type == base) return true;
    // The base classes, from the compiler's run-time type information.
    if (auto single = dynamic_cast<const abi::__si_class_type_info*>(&type)) return IsA(*single->__base_type, base);
    if (auto several = dynamic_cast<const abi::__vmi_class_type_info*>(&type))
        for (unsigned i = 0; i < several->__base_count; ++i)
            if (IsA(*several->__base_info[i].__base_type, base)) return true;
    return false;
}

std::vector<const TypeInfo*> DerivedFrom(const std::type_info& base) {
    std::vector<const TypeInfo*> derived;
    for (const auto& [id, type] : All().types)
        if (IsA(type.Type, base)) derived.push_back(&type);
    // The hash map has no dependable order, so sorting makes the result repeatable.
    std::ranges::sort(derived, {}, &TypeInfo::FullName);
    return derived;
}

bool Add(TypeInfo type) {
    type.Name = SimpleTypeName(type.Type);
    type.FullName = FullTypeName(type.Type);
    Registry& registry = All();
    auto [place, isNew] = registry.types.emplace(type.Type.get(), std::move(type));
    // The first registration of a type stands.
    if (!isNew) return false;
    const TypeInfo& added = place->second;
    registry.byName[added.Name].push_back(&added);
    // A type outside any namespace has two equal names; listed twice, it would look ambiguous to
    // Find.
    if (added.FullName != added.Name) registry.byName[added.FullName].push_back(&added);
    return true;
}

// Only the type_info is kept and Find resolves it later, so an alias may be registered before its
// type.
bool AddAlias(std::string_view alias, const std::type_info& type) { return All().aliases.emplace(alias, &type).second; }

}  // namespace engine::Types

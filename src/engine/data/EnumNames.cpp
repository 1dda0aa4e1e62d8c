#include "engine/data/EnumNames.h"

#include "engine/data/Names.h"

namespace engine {

void EnumNames::AddNext(std::string_view& names, std::int64_t value) { _names.emplace_back(TakeName(names), value); }

const std::string* EnumNames::NameOf(std::int64_t value) const {
    for (const auto& [name, known] : _names)
        if (known == value) return &name;
    return nullptr;
}

std::optional<std::int64_t> EnumNames::ValueOf(std::string_view wanted) const {
    for (const auto& [name, value] : _names)
        if (name == wanted) return value;
    for (const auto& [name, value] : _names)
        if (EqualIgnoringCase(name, wanted)) return value;
    return std::nullopt;
}

}  // namespace engine

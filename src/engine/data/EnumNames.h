#pragma once

#include <cstdint>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace engine {

/// Takes the first name off a list that a macro wrote down: "_first, _second".
std::string_view TakeName(std::string_view& names);

/// The names of an enumeration's members, for content files, remote config and messages.
class EnumNames {
public:
    template <class Enum>
    EnumNames(std::string_view names, std::initializer_list<Enum> values) {
        for (Enum value : values) AddNext(names, static_cast<std::int64_t>(value));
    }
    /// None for a value without a name.
    const std::string* NameOf(std::int64_t value) const;
    /// Tries an exact match first, then ignores case.
    std::optional<std::int64_t> ValueOf(std::string_view name) const;
    /// Of all members, as ENUM_NAMES lists them.
    std::vector<std::int64_t> Values() const;

private:
    void AddNext(std::string_view& names, std::int64_t value);

    std::vector<std::pair<std::string, std::int64_t>> _names;
};

// ENUM_NAMES(LevelType, Default, Vip, Dating): follows the enumeration, in its namespace. Its values are stored as
// numbers; the names can be read, and shown in messages.
#define ENUM_NAMES(Type, ...)                                                \
    [[maybe_unused]] inline const ::engine::EnumNames& NamesOfEnum(Type) {   \
        using enum Type;                                                     \
        static const ::engine::EnumNames names(#__VA_ARGS__, {__VA_ARGS__}); \
        return names;                                                        \
    }

/// None when the enumeration has no ENUM_NAMES.
template <class Enum>
const EnumNames* FindEnumNames() {
    if constexpr (requires { NamesOfEnum(Enum()); })
        return &NamesOfEnum(Enum());
    else
        return nullptr;
}

/// "Vip"; a value without a name gives its number.
template <class Enum>
std::string NameOf(Enum value) {
    auto number = static_cast<std::int64_t>(value);
    const std::string* name = NamesOfEnum(value).NameOf(number);
    return name ? *name : std::to_string(number);
}

/// The member of that name, or none.
template <class Enum>
std::optional<Enum> FromName(std::string_view name) {
    auto value = NamesOfEnum(Enum()).ValueOf(name);
    return value ? std::optional(static_cast<Enum>(*value)) : std::nullopt;
}

}  // namespace engine

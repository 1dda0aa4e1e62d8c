#pragma once

#include <type_traits>

// FIELDS(Type, a, b, c): the one list of what is stored of a type. Scenes, copies, settings, remote config and saves
// use it. DERIVED_FIELDS(Type, Base, a, b, c): the same for a type whose base stores members of its own, which come
// first.
//
// SETTINGS(Type, A, B) and DERIVED_SETTINGS(Type, Base, A, B): the same for what designers and remote config fill. The
// code reads settings.StartingMoney, documents call it "_startingMoney".
//
// Where a stored name or rule differs from the member, the type adds
//     template <class Table> static void Decorate(Table& table) { table["_links"].Former("_urls"); }
//
// The list is a template, so that a header costs nothing to those who only include it; the type's own .cpp file says
// REGISTER_TYPE(Type), or includes FieldTypes.h.
#define FIELDS(Type, ...) ENGINE_DESCRIBE(Add, Type, (void)table, __VA_ARGS__)
#define DERIVED_FIELDS(Type, Base, ...) ENGINE_DESCRIBE(Add, Type, Base::Describe(table), __VA_ARGS__)
#define SETTINGS(Type, ...) ENGINE_DESCRIBE(AddSetting, Type, (void)table, __VA_ARGS__)
#define DERIVED_SETTINGS(Type, Base, ...) ENGINE_DESCRIBE(AddSetting, Type, Base::Describe(table), __VA_ARGS__)

// `Self` depends on the table, so that a type without Decorate is no error.
#define ENGINE_DESCRIBE(How, Type, First, ...)                                    \
public:                                                                           \
    template <class Table>                                                        \
    static void Describe(Table& table) {                                          \
        using Self = std::conditional_t<sizeof(Table) != 0, Type, void>;          \
        First;                                                                    \
        __VA_OPT__(ENGINE_EXPAND(ENGINE_FIELD_EACH(How, Type, __VA_ARGS__)))      \
        if constexpr (requires { Self::Decorate(table); }) Self::Decorate(table); \
    }

#define ENGINE_PARENS ()
#define ENGINE_EXPAND(...) ENGINE_EXPAND4(ENGINE_EXPAND4(ENGINE_EXPAND4(ENGINE_EXPAND4(__VA_ARGS__))))
#define ENGINE_EXPAND4(...) ENGINE_EXPAND3(ENGINE_EXPAND3(ENGINE_EXPAND3(ENGINE_EXPAND3(__VA_ARGS__))))
#define ENGINE_EXPAND3(...) ENGINE_EXPAND2(ENGINE_EXPAND2(ENGINE_EXPAND2(ENGINE_EXPAND2(__VA_ARGS__))))
#define ENGINE_EXPAND2(...) ENGINE_EXPAND1(ENGINE_EXPAND1(ENGINE_EXPAND1(ENGINE_EXPAND1(__VA_ARGS__))))
#define ENGINE_EXPAND1(...) __VA_ARGS__
#define ENGINE_FIELD_EACH(How, Type, member, ...) \
    table.template How<&Type::member>(#member);   \
    __VA_OPT__(ENGINE_FIELD_AGAIN ENGINE_PARENS(How, Type, __VA_ARGS__))
#define ENGINE_FIELD_AGAIN() ENGINE_FIELD_EACH

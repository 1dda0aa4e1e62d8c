#pragma once

// FIELDS(Type, a, b, c): the one list of what is stored of a type. Scenes, copies, settings, remote config and saves
// use it. DERIVED_FIELDS(Type, Base, a, b, c): the same for a type whose base stores members of its own, which come
// first.
//
// Where a stored name or rule differs from the member, the type adds
//     template <class Table> static void Decorate(Table& table) { table["_links"].Former("_urls"); }
//
// The list is a template, so that a header costs nothing to those who only include it; the type's own .cpp file says
// REGISTER_TYPE(Type), or includes FieldTypes.h.
#define FIELDS(Type, ...)                                                         \
public:                                                                           \
    template <class Table>                                                        \
    static void Describe([[maybe_unused]] Table& table) {                         \
        __VA_OPT__(ENGINE_EXPAND(ENGINE_FIELD_EACH(Type, __VA_ARGS__)))           \
        if constexpr (requires { Type::Decorate(table); }) Type::Decorate(table); \
    }
#define DERIVED_FIELDS(Type, Base, ...)                                           \
public:                                                                           \
    template <class Table>                                                        \
    static void Describe(Table& table) {                                          \
        static_assert(std::is_base_of_v<Base, Type>);                             \
        Base::Describe(table);                                                    \
        __VA_OPT__(ENGINE_EXPAND(ENGINE_FIELD_EACH(Type, __VA_ARGS__)))           \
        if constexpr (requires { Type::Decorate(table); }) Type::Decorate(table); \
    }

#define ENGINE_PARENS ()
#define ENGINE_EXPAND(...) ENGINE_EXPAND4(ENGINE_EXPAND4(ENGINE_EXPAND4(ENGINE_EXPAND4(__VA_ARGS__))))
#define ENGINE_EXPAND4(...) ENGINE_EXPAND3(ENGINE_EXPAND3(ENGINE_EXPAND3(ENGINE_EXPAND3(__VA_ARGS__))))
#define ENGINE_EXPAND3(...) ENGINE_EXPAND2(ENGINE_EXPAND2(ENGINE_EXPAND2(ENGINE_EXPAND2(__VA_ARGS__))))
#define ENGINE_EXPAND2(...) ENGINE_EXPAND1(ENGINE_EXPAND1(ENGINE_EXPAND1(ENGINE_EXPAND1(__VA_ARGS__))))
#define ENGINE_EXPAND1(...) __VA_ARGS__
#define ENGINE_FIELD_EACH(Type, member, ...)    \
    table.template Add<&Type::member>(#member); \
    __VA_OPT__(ENGINE_FIELD_AGAIN ENGINE_PARENS(Type, __VA_ARGS__))
#define ENGINE_FIELD_AGAIN() ENGINE_FIELD_EACH

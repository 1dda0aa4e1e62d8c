#pragma once

#include <type_traits>

namespace engine {

class FieldTable;

/// The base of a type none of whose bases has FIELDS.
struct NoFields {
    template <class Visitor>
    static void VisitFields(Visitor&) {}
};

/// A tag by which overload resolution finds the nearest base of Type that has FIELDS.
template <class Type>
struct BaseOf {};
template <class Type>
NoFields* FindDescribed(const void*, BaseOf<Type>);

}  // namespace engine

// FIELDS(Type, a, b, c): the one list of what is stored of a type. Scenes, copies, settings, remote config and saves
// use it. What the type's bases store comes first, by itself. The list stands at the end of the class.
//
// SETTINGS(Type, A, B): the same for what designers and remote config fill. The code reads settings.StartingMoney,
// documents call it "_startingMoney".
//
// Where a stored name or rule differs from the member, the type declares
//     static void FieldRules(engine::FieldTable& fields);
// and says in its .cpp file: fields["_links"].Former("_urls").
//
// The list is a template, so that a header costs nothing to those who only include it. The type's own .cpp file says
// REGISTER_TYPE(Type).
#define FIELDS(Type, ...) ENGINE_FIELDS(AddFields, Type, __VA_ARGS__)
#define SETTINGS(Type, ...) ENGINE_FIELDS(AddSettings, Type, __VA_ARGS__)

// `Self` makes the body dependent, so that it is instantiated only when the type is read or written.
#define ENGINE_FIELDS(Add, Type, ...)                                                                       \
public:                                                                                                     \
    template <class Asker>                                                                                  \
        requires(!std::is_same_v<Asker, Type>)                                                              \
    friend Type* FindDescribed(const Type*, ::engine::BaseOf<Asker>) {                                      \
        return nullptr;                                                                                     \
    }                                                                                                       \
    template <class Visitor, class Self = Type>                                                             \
    void VisitFields(Visitor& visitor) {                                                                    \
        using Above = decltype(FindDescribed(static_cast<const Self*>(nullptr), ::engine::BaseOf<Self>())); \
        std::remove_pointer_t<Above>::VisitFields(visitor);                                                 \
        visitor.Add(#__VA_ARGS__ __VA_OPT__(, ) __VA_ARGS__);                                               \
        if constexpr (requires { Self::FieldRules(visitor); }) visitor.Decorate(this, &Self::FieldRules);   \
    }

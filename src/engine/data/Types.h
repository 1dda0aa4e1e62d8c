#pragma once

#include "engine/data/FieldTypes.h"

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

namespace engine {

class Collider;
class Component;
class RectTrigger;

/// Types named in a class: `using Companions = engine::TypeList<CanvasGroup>;`
template <class... Types>
struct TypeList {
    static std::vector<std::reference_wrapper<const std::type_info>> All() { return {typeid(Types)...}; }
};

/// What the engine knows of a type that content, settings or preferences name.
struct TypeInfo {
    explicit TypeInfo(const std::type_info& type) : Type(type) {}

    std::reference_wrapper<const std::type_info> Type;
    Object* (*New)() = nullptr;          ///< none for abstract types and plain records
    const RecordType* Record = nullptr;  ///< its stored members; none without FIELDS

    // Of components.
    bool HasUpdate = false;  ///< overrides the hook; so do the others
    bool HasLateUpdate = false;
    bool HasTriggers = false;
    bool HasRectTriggers = false;
    bool IsOnePerObject = false;
    int UpdateOrder = 0;
    std::vector<std::reference_wrapper<const std::type_info>> Companions;  ///< added with it when missing

    std::string Name;      ///< "GridShelf", the name in content; two types may share it
    std::string FullName;  ///< "game::GridShelf"
};

/// The address of the most derived object, which its RecordType reads, writes and copies.
inline void* WholeOf(Object& object) { return dynamic_cast<void*>(&object); }
inline const void* WholeOf(const Object& object) { return dynamic_cast<const void*>(&object); }

/// All types that registered themselves when the program started.
namespace Types {

/// By simple name, full name or alias. None for an unknown name, or a simple one that several types share.
const TypeInfo* Find(std::string_view name);
/// All types of that simple name.
std::vector<const TypeInfo*> FindAll(std::string_view name);
/// None for a type that is not registered.
const TypeInfo* Find(const std::type_info& type);
/// The same; throws InvalidOperation with the name of the type.
const TypeInfo& Get(const std::type_info& type);
/// Whether the type is the other one or derives from it.
bool IsA(const std::type_info& type, const std::type_info& base);
/// All registered types that are or derive from that one, by full name.
std::vector<const TypeInfo*> DerivedFrom(const std::type_info& base);

bool Add(TypeInfo type);
bool AddAlias(std::string_view alias, const std::type_info& type);

}  // namespace Types

/// Derives a TypeInfo from a type at compile time. It is a friend of Component, to see the protected hooks.
template <class T>
struct TypeFacts {
    static TypeInfo All() {
        TypeInfo info(typeid(T));
        if constexpr (std::is_base_of_v<Object, T> && std::is_default_constructible_v<T>)
            info.New = []() -> Object* { return new T(); };
        if constexpr (Described<T>) info.Record = &ValueTypeFor<T>::Type;
        if constexpr (std::is_base_of_v<Component, T>) AddComponentFacts(info);
        return info;
    }

private:
    // An inherited hook has the type of Component's own; an inaccessible one was overridden.
#define HAS_HOOK(Hook, ...) \
    (!requires { requires std::is_same_v<decltype(&T::Hook), void (Component::*)(__VA_ARGS__)>; })
    static void AddComponentFacts(TypeInfo& info) {
        info.HasUpdate = HAS_HOOK(Update);
        info.HasLateUpdate = HAS_HOOK(LateUpdate);
        info.HasTriggers = HAS_HOOK(OnTriggerEnter, Collider&) || HAS_HOOK(OnTriggerLeave, Collider&);
        info.HasRectTriggers = HAS_HOOK(OnRectTriggerEnter, RectTrigger&) || HAS_HOOK(OnRectTriggerLeave, RectTrigger&);
        if constexpr (requires { T::OnePerObject; }) info.IsOnePerObject = T::OnePerObject;
        if constexpr (requires { T::UpdateOrder; }) info.UpdateOrder = T::UpdateOrder;
        if constexpr (requires { typename T::Companions; }) info.Companions = T::Companions::All();
    }
#undef HAS_HOOK
};

// REGISTER_TYPE(Drawer): once, in the type's .cpp file. From then on content can name it and its fields can be read.
#define REGISTER_TYPE(Type)                                              \
    [[maybe_unused]] static const bool ENGINE_UNIQUE(typeIsRegistered) = \
        ::engine::Types::Add(::engine::TypeFacts<Type>::All());
// REGISTER_ALIAS("UiScreen", Screen): a name under which stored scenes know the type.
#define REGISTER_ALIAS(alias, Type)                                       \
    [[maybe_unused]] static const bool ENGINE_UNIQUE(aliasIsRegistered) = \
        ::engine::Types::AddAlias(alias, typeid(Type));

#define ENGINE_UNIQUE(name) ENGINE_UNIQUE_1(name, __COUNTER__)
#define ENGINE_UNIQUE_1(name, number) ENGINE_UNIQUE_2(name, number)
#define ENGINE_UNIQUE_2(name, number) name##number

}  // namespace engine

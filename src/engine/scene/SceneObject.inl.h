/*
 * Gives typed access to an object's components by casting what the untyped calls return, and
 * clones a whole object by way of one of its components.
 */
#pragma once

#include "engine/scene/Component.h"

namespace engine {

template <class T>
T* SceneObject::Cast(Component& component) {
    if constexpr (std::is_same_v<T, Component>)
        return &component;
    else
        return dynamic_cast<T*>(&component);
}

template <class T>
T& SceneObject::Add() {
    return static_cast<T&>(Add(typeid(T)));
}

template <class T>
T& SceneObject::GetOrAdd() {
    T* found = Get<T>();
    return found ? *found : Add<T>();
}

template <class T>
    requires std::is_base_of_v<Component, T>
T& Clone(const T& source, SceneObject* parent) {
    const auto& components = source.Owner().Components();
    // The copy is found by position, so a clone must hold its components in the source's order.
    std::size_t index = 0;
    while (components[index] != &source) ++index;
    return dynamic_cast<T&>(*Clone(source.Owner(), parent).Components()[index]);
}

}  // namespace engine

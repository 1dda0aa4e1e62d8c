#pragma once

#include "engine/scene/Component.h"

#include <string_view>
#include <typeinfo>

namespace engine {

/// The functions that animation clips can call by name, on the components beside their player.
namespace AnimationCalls {

using Function = void (*)(Component&);
bool Add(std::string_view name, const std::type_info& type, Function call);
/// Calls the function on every component of the object that has it. Logs when none has, since code waiting for the call
/// would hang.
void Run(const SceneObject& object, std::string_view name);

}  // namespace AnimationCalls

// ANIMATION_CALL(GiftBox, DoOpenVfx): once for each such method, in the type's .cpp file.
#define ANIMATION_CALL(Type, Method)                                                          \
    [[maybe_unused]] static const bool Type##Method##IsKnown = ::engine::AnimationCalls::Add( \
        #Method, typeid(Type), [](::engine::Component& component) { dynamic_cast<Type&>(component).Method(); });

}  // namespace engine

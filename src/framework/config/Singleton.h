#pragma once

#include "engine/core/StaticState.h"
#include "engine/scene/Scene.h"

namespace framework {

/// Base of a component that exists once in the scenes, and is found by its type:
///
///     class GameManager : public framework::Singleton<GameManager> { ... };
///     GameManager::Instance()->...
template <class T>
class Singleton : public engine::Component {
public:
    /// None while no active object has one. The search is repeated until one is found, and again after it is destroyed.
    static T* Instance() {
        static engine::StaticState<engine::Ref<T>> instance;
        if (!*instance) *instance = engine::FindFirst<T>();
        return instance->Get();
    }
};

}  // namespace framework

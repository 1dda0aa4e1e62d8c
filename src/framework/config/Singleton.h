#pragma once

#include "engine/core/StaticState.h"
#include "engine/scene/Scene.h"

namespace framework {

/// Base of a component of which the scenes hold one. Everybody finds it by its type:
///
///     class GameManager : public framework::Singleton<GameManager> { ... };
///     GameManager::Instance()->...
template <class T>
class Singleton : public engine::Component {
public:
    /// None while there is no active object with one. It is looked for until it is there, and again once it is gone.
    static T* Instance() {
        static engine::StaticState<engine::Ref<T>> instance;
        if (!*instance) *instance = engine::FindFirst<T>();
        return instance->Get();
    }
};

}  // namespace framework

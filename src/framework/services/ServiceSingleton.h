#pragma once

#include "engine/core/StaticState.h"
#include "framework/host/AppHost.h"
#include "framework/services/ServiceContainer.h"

#include <memory>

namespace framework {

/// Static access to a required service. It is resolved once and cached.
template <class T>
class ServiceSingleton {
public:
    static T& Instance() {
        static engine::StaticState<std::shared_ptr<T>> instance;
        if (!*instance) *instance = AppHost::Services().GetRequiredService<T>();
        return **instance;
    }
};

/// Static access to an optional service. It is resolved again until it is found.
template <class T>
class ServiceNullableSingleton {
public:
    static T* Instance() {
        static engine::StaticState<std::shared_ptr<T>> instance;
        if (!*instance) *instance = AppHost::Services().GetService<T>();
        return instance->get();
    }
};

}  // namespace framework

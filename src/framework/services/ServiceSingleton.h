#pragma once

#include "engine/core/StaticState.h"
#include "framework/host/AppHost.h"
#include "framework/services/ServiceContainer.h"

#include <memory>

namespace framework {

/// The short way to a service that the program can't do without. It is found once and kept.
template <class T>
class ServiceSingleton {
public:
    static T& Instance() {
        static engine::StaticState<std::shared_ptr<T>> instance;
        if (!*instance) *instance = AppHost::Services().GetRequiredService<T>();
        return **instance;
    }
};

/// The same for a service that may be missing. It is looked for again until it is there.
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

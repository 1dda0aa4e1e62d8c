#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <typeindex>
#include <typeinfo>
#include <utility>
#include <vector>

namespace framework {

class ServiceContainer;

enum class ServiceLifetime {
    Singleton,  ///< created on the first request, and kept
    Transient   ///< created for every request
};

/// The registration of one service.
struct ServiceDescriptor {
    struct Binding {
        const std::type_info& Abstraction;
        bool IsExclusive;
        std::shared_ptr<void> (*As)(const std::shared_ptr<void>& service);  ///< casts the service to the abstraction
    };
    const std::type_info& Type;
    std::function<std::shared_ptr<void>(ServiceContainer&)> Make;
    std::vector<Binding> Bindings;
    ServiceLifetime Lifetime = ServiceLifetime::Singleton;
};

/// Builder of one registration: `CreateService` returns it, and `Apply` or `AsSingleton` commits it.
template <class T>
class ServiceRegistration {
public:
    ServiceRegistration(ServiceContainer& container, std::function<std::shared_ptr<void>(ServiceContainer&)> make)
        : _container(container), _descriptor{typeid(T), std::move(make), {}} {}

    template <class Abstraction>
    ServiceRegistration& BindTo(bool exclusively = false) {
        _descriptor.Bindings.push_back({typeid(Abstraction), exclusively, [](const std::shared_ptr<void>& service) {
                                            std::shared_ptr<Abstraction> as = std::static_pointer_cast<T>(service);
                                            return std::shared_ptr<void>(std::move(as));
                                        }});
        return *this;
    }
    /// Binds the service as the only implementation of the abstraction.
    template <class Abstraction>
    ServiceRegistration& ExclusivelyBindTo() {
        return BindTo<Abstraction>(true);
    }
    ServiceRegistration& SetLifetime(ServiceLifetime lifetime) {
        _descriptor.Lifetime = lifetime;
        return *this;
    }
    void Apply();
    void AsSingleton() { SetLifetime(ServiceLifetime::Singleton).Apply(); }

private:
    ServiceContainer& _container;
    ServiceDescriptor _descriptor;
};

/// The dependency-injection container. Modules register their services during start-up:
///
///     container.CreateService<CommonHapticService>().ExclusivelyBindTo<IHapticService>().AsSingleton();
///
/// and the game asks for the interface, not for the class.
class ServiceContainer {
public:
    ServiceContainer() = default;
    ServiceContainer(const ServiceContainer&) = delete;
    ServiceContainer& operator=(const ServiceContainer&) = delete;
    ~ServiceContainer();

    /// Registers a service whose constructor takes no arguments, or this container.
    template <class T>
    ServiceRegistration<T> CreateService() {
        return {*this, [](ServiceContainer& container) -> std::shared_ptr<void> {
                    if constexpr (std::is_constructible_v<T, ServiceContainer&>)
                        return std::make_shared<T>(container);
                    else
                        return std::make_shared<T>();
                }};
    }
    /// Registers an existing instance.
    template <class T>
    ServiceRegistration<T> CreateService(std::shared_ptr<T> instance) {
        return {*this, [instance = std::move(instance)](ServiceContainer&) { return instance; }};
    }
    void AddService(ServiceDescriptor descriptor);

    template <class Abstraction>
    bool ContainsAbstraction() const {
        return _bindings.contains(typeid(Abstraction));
    }
    /// The service that was registered last for the abstraction, or null.
    template <class Abstraction>
    std::shared_ptr<Abstraction> GetService() {
        auto found = _bindings.find(typeid(Abstraction));
        return found == _bindings.end() ? nullptr
                                        : std::static_pointer_cast<Abstraction>(Resolve(found->second.back()));
    }
    /// Like `GetService`, but throws InvalidOperation instead of returning null.
    template <class Abstraction>
    std::shared_ptr<Abstraction> GetRequiredService() {
        if (auto service = GetService<Abstraction>()) return service;
        ThrowMissing(typeid(Abstraction));
    }
    /// All services registered for the abstraction, in order.
    template <class Abstraction>
    std::vector<std::shared_ptr<Abstraction>> GetServices() {
        std::vector<std::shared_ptr<Abstraction>> services;
        if (auto found = _bindings.find(typeid(Abstraction)); found != _bindings.end())
            for (const Bound& bound : found->second)
                services.push_back(std::static_pointer_cast<Abstraction>(Resolve(bound)));
        return services;
    }

private:
    struct Entity {
        ServiceDescriptor Descriptor;
        std::shared_ptr<void> Service;
    };
    struct Bound {
        Entity* Service;
        std::size_t Binding;
    };
    std::shared_ptr<void> Resolve(const Bound& bound);
    [[noreturn]] static void ThrowMissing(const std::type_info& abstraction);

    std::map<std::type_index, std::unique_ptr<Entity>> _entities;
    std::map<std::type_index, std::vector<Bound>> _bindings;
    std::vector<Entity*> _beingMade;  ///< the outermost first
    std::vector<Entity*> _made;
};

template <class T>
void ServiceRegistration<T>::Apply() {
    _container.AddService(std::move(_descriptor));
}

}  // namespace framework

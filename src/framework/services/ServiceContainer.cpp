#include "framework/services/ServiceContainer.h"

#include "engine/core/Errors.h"
#include "engine/core/TypeNames.h"

#include <algorithm>

namespace framework {

using engine::FullTypeName;
using engine::InvalidOperation;

ServiceContainer::~ServiceContainer() {
    // Reverse order of creation, since later services may use earlier ones.
    while (!_made.empty()) {
        _made.back()->Service.reset();
        _made.pop_back();
    }
}

void ServiceContainer::AddService(ServiceDescriptor descriptor) {
    if (!descriptor.Make) throw InvalidOperation("Invalid service descriptor.");
    std::string type = FullTypeName(descriptor.Type);
    if (_entities.contains(descriptor.Type))
        throw InvalidOperation("Unable to add a new service of type '" + type +
                               "'. The service container already contains a service with the same type.");
    for (const auto& binding : descriptor.Bindings) {
        auto found = _bindings.find(binding.Abstraction);
        if (found == _bindings.end()) continue;
        std::string between = "binding between a service of type '" + type + "' and a service abstraction of type '" +
                              FullTypeName(binding.Abstraction) + "' because the abstraction is already reserved by ";
        const Bound& newest = found->second.back();
        if (newest.Service->Descriptor.Bindings[newest.Binding].IsExclusive)
            throw InvalidOperation("Unable to make a " + between + "another service and marked as exclusive.");
        if (binding.IsExclusive) throw InvalidOperation("Unable to make an exclusive " + between + "other services.");
    }

    auto entity = std::make_unique<Entity>(Entity{std::move(descriptor), nullptr});
    const auto& bindings = entity->Descriptor.Bindings;
    for (std::size_t i = 0; i < bindings.size(); ++i) _bindings[bindings[i].Abstraction].push_back({entity.get(), i});
    _entities.emplace(entity->Descriptor.Type, std::move(entity));
}

std::shared_ptr<void> ServiceContainer::Resolve(const Bound& bound) {
    Entity& entity = *bound.Service;
    auto as = entity.Descriptor.Bindings[bound.Binding].As;
    if (entity.Service) return as(entity.Service);

    if (std::find(_beingMade.begin(), _beingMade.end(), &entity) != _beingMade.end()) {
        std::string type = FullTypeName(entity.Descriptor.Type);
        std::string message = "A circular dependency was detected for the service of type '" + type + "'.\n";
        for (const Entity* outer : _beingMade) message += FullTypeName(outer->Descriptor.Type) + " ->\n";
        throw InvalidOperation(message + type);
    }
    struct Making {
        std::vector<Entity*>& Chain;
        Making(std::vector<Entity*>& chain, Entity& entity) : Chain(chain) { Chain.push_back(&entity); }
        ~Making() { Chain.pop_back(); }
    };
    std::shared_ptr<void> service;
    {
        Making making(_beingMade, entity);
        service = entity.Descriptor.Make(*this);
    }
    if (entity.Descriptor.Lifetime == ServiceLifetime::Singleton) {
        entity.Service = service;
        _made.push_back(&entity);
    }
    return as(service);
}

void ServiceContainer::ThrowMissing(const std::type_info& abstraction) {
    throw InvalidOperation("There is no service of type '" + FullTypeName(abstraction) + "'.");
}

}  // namespace framework

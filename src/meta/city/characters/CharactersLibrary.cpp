#include "meta/city/characters/CharactersLibrary.h"

#include "engine/assets/Resources.h"
#include "engine/core/Log.h"
#include "engine/data/Types.h"
#include "framework/extensions/Chance.h"

namespace city {

CharactersLibrary& CharactersLibrary::Instance() { return engine::Settings<CharactersLibrary>(); }

void CharactersLibrary::BuildRuntimeCache() {
    _customerTypes.clear();
    _customerGroups.clear();
    for (const auto& object : _skinnedCustomers) {
        auto* customer = object ? object->Get<SkinnedCustomerController>() : nullptr;
        if (!customer) {
            engine::Log::Warning("CharactersLibrary has null references.");
            continue;
        }
        _customerTypes.emplace(customer->CustomerType(), customer);
        for (const CustomerGroup group : customer->CustomerGroups()) _customerGroups[group].emplace_back(customer);
    }
}

SkinnedCustomerController* CharactersLibrary::GetSkinnedCustomer(CustomerType type) const {
    const auto found = _customerTypes.find(type);
    return found == _customerTypes.end() ? nullptr : found->second.Get();
}
SkinnedCustomerController* CharactersLibrary::GetSkinnedCustomer(CustomerGroup group) const {
    const auto found = _customerGroups.find(group);
    return found == _customerGroups.end() ? nullptr : framework::GetRandom(found->second).Get();
}

REGISTER_TYPE(SkinnedCustomerController)
REGISTER_TYPE(CharactersLibrary)

}  // namespace city

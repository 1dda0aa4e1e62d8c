/*
 * Looks up the templates of people by id, type or group. Predefined customers are searched
 * directly in their list, while skinned ones are found through two indexes that BuildRuntimeCache
 * fills. Until that has run, both GetSkinnedCustomer lookups return null.
 */
#include "meta/city/characters/CharactersLibrary.h"

#include "engine/assets/Resources.h"
#include "engine/core/Log.h"
#include "engine/data/Types.h"
#include "framework/extensions/Chance.h"

namespace city {

CharactersLibrary& CharactersLibrary::Instance() { return engine::Settings<CharactersLibrary>(); }

PredefinedCustomerController& CharactersLibrary::GetPredefinedCustomer(const std::string& id) const {
    for (const auto& customer : _predefinedCustomers)
        if (customer && customer->Id() == id) return *customer;
    engine::Log::Warning("Missing customer with id '" + id + "'. Returns default customer.");
    // The default is simply the first entry, so reordering the list changes it, and that entry
    // must be set. With an empty list, at throws std::out_of_range.
    return *_predefinedCustomers.at(0);
}

PredefinedCustomerController& CharactersLibrary::GetRandomPredefinedCustomer() const {
    return *framework::RandomOrDefault(_predefinedCustomers);
}

std::vector<std::string> CharactersLibrary::GetAllPredefinedCustomersIds() const {
    std::vector<std::string> ids;
    for (const auto& customer : _predefinedCustomers)
        if (customer) ids.push_back(customer->Id());
    return ids;
}

void CharactersLibrary::BuildRuntimeCache() {
    // Cleared first, because a second run would otherwise append the same templates to their
    // groups again and skew the random choice.
    _customerTypes.clear();
    _customerGroups.clear();
    for (const auto& customer : _skinnedCustomers) {
        if (!customer) {
            engine::Log::Warning("CharactersLibrary has null references.");
            continue;
        }
        // emplace doesn't overwrite: the first template of a type keeps its place in the type
        // index, and a later one gets the warning.
        if (!_customerTypes.emplace(customer->CustomerType(), customer).second)
            engine::Log::Warning("Customer with type '" + engine::NameOf(customer->CustomerType()) +
                                 "' is already exists. Object '" + customer->Name() + "' skipped.");
        // A template with several groups is listed under each of them.
        for (const CustomerGroup group : customer->CustomerGroups()) _customerGroups[group].emplace_back(customer);
    }
}

SkinnedCustomerController* CharactersLibrary::GetSkinnedCustomer(CustomerType type) const {
    const auto found = _customerTypes.find(type);
    return found == _customerTypes.end() ? nullptr : found->second.Get();
}
SkinnedCustomerController* CharactersLibrary::GetSkinnedCustomer(CustomerGroup group) const {
    const auto found = _customerGroups.find(group);
    // A group gets its key together with its first template, so a list that is found here has at
    // least one entry to draw from.
    return found == _customerGroups.end() ? nullptr : framework::GetRandom(found->second).Get();
}

REGISTER_TYPE(CharactersLibrary)

}  // namespace city

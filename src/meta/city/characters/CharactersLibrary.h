#pragma once

#include "engine/assets/Asset.h"
#include "engine/data/FieldMacros.h"
#include "meta/city/characters/PredefinedCustomerController.h"
#include "meta/city/characters/SkinnedCustomerController.h"

#include <map>
#include <string>
#include <vector>

namespace city {

/// The templates of all people. Put one into a scene with `engine::Clone`.
class CharactersLibrary final : public engine::AssetObject {
public:
    static CharactersLibrary& Instance();

    CustomerController& Player() const { return *_player; }

    /// For an unknown id, warns and returns the first one, the default customer.
    PredefinedCustomerController& GetPredefinedCustomer(const std::string& id) const;
    PredefinedCustomerController& GetRandomPredefinedCustomer() const;  ///< unused
    /// In library order.
    std::vector<std::string> GetAllPredefinedCustomersIds() const;

    /// Indexes the skinned customers; the game calls it at every start, before any is asked for.
    void BuildRuntimeCache();
    /// None when no template has that type.
    SkinnedCustomerController* GetSkinnedCustomer(CustomerType type) const;  ///< unused
    /// A random template of the group, or none.
    SkinnedCustomerController* GetSkinnedCustomer(CustomerGroup group) const;

private:
    engine::Asset<CustomerController> _player;
    std::vector<engine::Asset<SkinnedCustomerController>> _skinnedCustomers;
    std::vector<engine::Asset<PredefinedCustomerController>> _predefinedCustomers;

    std::map<CustomerType, engine::Ref<SkinnedCustomerController>> _customerTypes;
    std::map<CustomerGroup, std::vector<engine::Ref<SkinnedCustomerController>>> _customerGroups;

    FIELDS(CharactersLibrary, _player, _skinnedCustomers, _predefinedCustomers)
};

}  // namespace city

#pragma once

#include "engine/assets/Asset.h"
#include "engine/data/EnumNames.h"
#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"

#include <map>
#include <vector>

namespace city {

enum class CustomerType { Boy, Girl, Man, Woman };
ENUM_NAMES(CustomerType, Boy, Girl, Man, Woman)
enum class CustomerGroup { Any, Man, Woman };
ENUM_NAMES(CustomerGroup, Any, Man, Woman)

/// Somebody of whom there can be many, each with another look.
class SkinnedCustomerController final : public engine::Component {
public:
    city::CustomerType CustomerType() const { return _customerType; }
    const std::vector<CustomerGroup>& CustomerGroups() const { return _customerGroups; }

private:
    city::CustomerType _customerType = city::CustomerType::Boy;
    std::vector<CustomerGroup> _customerGroups;

    FIELDS(SkinnedCustomerController, _customerType, _customerGroups)
};

/// The people of the town, as templates.
class CharactersLibrary final : public engine::AssetObject {
public:
    static CharactersLibrary& Instance();

    /// At every start, before anybody is looked for.
    void BuildRuntimeCache();
    // None when there is nobody like that.
    SkinnedCustomerController* GetSkinnedCustomer(CustomerType type) const;
    /// Any of them.
    SkinnedCustomerController* GetSkinnedCustomer(CustomerGroup group) const;

private:
    std::vector<engine::Asset<engine::SceneObject>> _skinnedCustomers;

    std::map<CustomerType, engine::Ref<SkinnedCustomerController>> _customerTypes;
    std::map<CustomerGroup, std::vector<engine::Ref<SkinnedCustomerController>>> _customerGroups;

    FIELDS(CharactersLibrary, _skinnedCustomers)
};

}  // namespace city

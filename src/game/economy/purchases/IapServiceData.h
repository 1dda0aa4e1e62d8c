#pragma once

#include "engine/data/FieldMacros.h"

#include <set>
#include <string>

namespace engine {
struct Product;
}

namespace game {

/// The owned non-consumable products, stored in the preferences as {"pp":["noads"]}.
struct IapServiceData {
    static constexpr const char* PlayerPrefsKey = "IapService";

    std::set<std::string> PurchasedProductIds;

    /// A damaged record is logged and replaced by an empty one.
    static IapServiceData LoadOrCreate();
    static void Delete();
    void Save() const;
    /// Adds a non-consumable product. False for any other kind.
    bool KeepPurchasedProduct(const engine::Product& product);

    static void FieldRules(engine::FieldTable& fields);
    FIELDS(IapServiceData, PurchasedProductIds)
};

}  // namespace game

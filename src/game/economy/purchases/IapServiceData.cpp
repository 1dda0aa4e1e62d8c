/*
 * Keeps the set of owned products as one record in the preferences. Each load and save handles the
 * whole set, so a change lasts only if Save follows it.
 */
#include "game/economy/purchases/IapServiceData.h"

#include "engine/core/Callback.h"
#include "engine/data/Fields.h"
#include "engine/data/Records.h"
#include "engine/data/Types.h"
#include "engine/services/Store.h"
#include "framework/storage/PreferencesStore.h"

namespace game {

using framework::PreferencesStore;

REGISTER_TYPE(IapServiceData)

void IapServiceData::FieldRules(engine::FieldTable& fields) { fields["PurchasedProductIds"].Named("pp"); }

IapServiceData IapServiceData::LoadOrCreate() {
    PreferencesStore store(PlayerPrefsKey);
    IapServiceData data;
    const auto read = [&](const engine::DataValue& document) { engine::LoadRecord(data, document, store.Name()); };
    // A missing record gives an empty set. A failed read may have filled part of the data, so a
    // fresh object is returned.
    if (store.Exists() && !engine::Guarded(store.Name(), [&] { store.Load(read); })) return {};
    return data;
}

void IapServiceData::Delete() { PreferencesStore(PlayerPrefsKey).Delete(); }
void IapServiceData::Save() const { PreferencesStore(PlayerPrefsKey).Save(engine::WriteRecord(*this)); }

// Also true for a product already in the set, so the caller saves again.
bool IapServiceData::KeepPurchasedProduct(const engine::Product& product) {
    if (product.Type != engine::ProductType::NonConsumable) return false;
    PurchasedProductIds.insert(product.Id);
    return true;
}

}  // namespace game

/*
 * Gives static access to the player's save through one current provider. `SetDataProvider` loads
 * the record if needed and registers the provider with `StorageService`; without a provider the
 * static calls do nothing or return null. Currency amounts live in a list that grows on demand,
 * and each accepted change raises `CurrencyChanged`.
 */
#include "framework/storage/ZephraGameSaveData.h"

#include "engine/Engine.h"
#include "engine/core/StaticState.h"
#include "engine/maths/Numbers.h"
#include "framework/storage/StorageService.h"

namespace framework {

namespace {

constexpr auto providerId = "zq-gamesave";
engine::StaticState<std::shared_ptr<ZephraGameSaveData::Provider>> current;

}  // namespace

std::shared_ptr<ZephraGameSaveData::Provider> ZephraGameSaveData::DataProvider() { return *current; }

ZephraGameSaveData* ZephraGameSaveData::Instance() { return *current ? (*current)->Data().get() : nullptr; }

void ZephraGameSaveData::SetDataProvider(std::shared_ptr<Provider> provider) {
    StorageService& storage = StorageService::Instance();
    // The id must be freed first, because `AddDataProvider` throws for one that is taken. A null
    // provider thus just unregisters the old one.
    storage.RemoveDataProvider(providerId);
    if (provider) {
        if (!provider->HasData()) provider->LoadOrCreate();
        storage.AddDataProvider(providerId, provider, true);
    }
    *current = std::move(provider);
}

void ZephraGameSaveData::Save() {
    if (*current) (*current)->Save();
}

void ZephraGameSaveData::SaveInBackground(const std::string& activity) {
    if (*current) (*current)->SaveInBackground(activity);
}

void ZephraGameSaveData::DeleteAndCloseApplication() {
    if (!*current) return;
    // Otherwise quitting would write the save again.
    StorageService::Instance().RemoveDataProvider(current->get());
    (*current)->Delete();
    engine::Engine::Quit();
}

int ZephraGameSaveData::GetCurrency(int index) const {
    return index >= 0 && index < static_cast<int>(_currencies.size()) ? _currencies[static_cast<std::size_t>(index)]
                                                                      : 0;
}

bool ZephraGameSaveData::SetCurrency(int index, int value, const std::string& placement) {
    if (index < 0) return false;
    // The subtraction is done in double because it can leave the range of int: going from
    // -2000000000 to 2000000000 is a change of 4000000000.
    int change = engine::ToInt(static_cast<double>(value) - GetCurrency(index));
    // Setting index 3 in an empty list makes four entries, with 0 in the first three. From then on
    // `NeedsStartingAmounts` is false.
    if (index >= static_cast<int>(_currencies.size())) _currencies.resize(static_cast<std::size_t>(index) + 1);
    _currencies[static_cast<std::size_t>(index)] = value;
    CurrencyChanged(index, value, change, placement);
    return true;
}

int ZephraGameSaveData::ChangeCurrency(int index, int difference, const std::string& placement) {
    // Adding 100 to 2147483600 stops at 2147483647, and the event then reports the real difference
    // of 47.
    int amount = engine::AddClamped(GetCurrency(index), difference);
    SetCurrency(index, amount, placement);
    return amount;
}

}  // namespace framework

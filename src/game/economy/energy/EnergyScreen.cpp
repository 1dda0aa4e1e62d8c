/*
 * Fills the energy popup once on loading and then follows the energy controller. Amount changes
 * refresh the header, and lost availability closes the popup. The offers are built a single time
 * from the valid ones in the config.
 */
#include "game/economy/energy/EnergyScreen.h"

#include "engine/data/Types.h"
#include "engine/services/Publisher.h"
#include "game/core/flow/GameManager.h"
#include "game/economy/energy/EnergyController.h"
#include "game/economy/energy/EnergyPurchaseItem.h"
#include "ui/localization/LocalizedTextModule.h"

namespace game {

REGISTER_TYPE(EnergyScreen)

void EnergyScreen::OnLoaded() {
    Enter(0.6f);
    ShowWindow();
    // Has to be set before the calls below, which all read it.
    _energyController = &GameManager::Instance()->EnergyController();
    _energyController->EnergyAmountChanged.Add(this, [this](int, const EnergyUpdateOptions&) { UpdateHeader(); });
    // Subscribers need no energy. They may have subscribed in the store that this screen opens.
    _energyController->AvailabilityChanged.Add(this, [this](bool isAvailable) {
        if (!isAvailable) Close();
    });
    // The events report later changes only, so the first state is set by hand.
    UpdateHeader();
    CreateOffers();
}

void EnergyScreen::UpdateHeader() {
    const bool isShort = _energyController->EnergyAmount() < _energyController->EnergyCapacity();
    _title->SetKey(isShort ? "out_of_energy_key" : "add_energy_key");
    _restoreProgressPanel->SetActive(isShort);
}

void EnergyScreen::CreateOffers() {
    const bool arePurchasesEnabled = engine::Publisher::Current().ArePurchasesEnabled();
    float delay = 0.1f;
    for (const EnergyPurchaseConfig& offer : EnergyRules::ValidOffers(_energyController->EnergyConfig())) {
        // The delay grows before the ticket check, so a skipped offer still takes its 0.1 second
        // slot. The first offer pops in after 0.2 seconds.
        delay += 0.1f;
        // Tickets can only be bought for money.
        if (offer.currency == EnergyPurchaseCurrency::Tickets && !arePurchasesEnabled) continue;
        EnergyPurchaseItem& item = engine::Clone(*_purchaseItemTemplate, _purchaseItemsRoot.Get());
        item.Owner().SetName(offer.purchaseId);
        // The copy gets its name and content before it is activated and animated.
        item.Configure(offer);
        item.Owner().SetActive(true);
        PopIn(item, delay);
    }
}

}  // namespace game

/*
 * Declares the popup that pairs a header, which depends on whether energy is below capacity, with
 * a list of offers copied from a template.
 */
#pragma once

#include "game/economy/store/ShopPopup.h"

namespace ui {
class LocalizedTextModule;
}

namespace game {

class EnergyController;
class EnergyPurchaseItem;

/// Sells energy, and shows the countdown to the next free unit.
class EnergyScreen final : public ShopPopup<EnergyScreen> {
public:
    static constexpr const char* EnergyScreenPlacement = "energy_screen";

protected:
    void OnLoaded() override;

private:
    void UpdateHeader();
    void CreateOffers();

    engine::Ref<ui::LocalizedTextModule> _title;
    engine::Ref<engine::SceneObject> _restoreProgressPanel;
    engine::Ref<EnergyPurchaseItem> _purchaseItemTemplate;
    engine::Ref<engine::SceneObject> _purchaseItemsRoot;
    // Not a serialized field: `OnLoaded` assigns it before `UpdateHeader` and `CreateOffers` use
    // it.
    engine::Ref<EnergyController> _energyController;

    FIELDS(EnergyScreen, _title, _restoreProgressPanel, _purchaseItemTemplate, _purchaseItemsRoot)
};

}  // namespace game

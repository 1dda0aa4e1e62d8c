#pragma once

#include "meta/home/actions/steps/PurchaseObjectDefaultAction.h"

namespace home {

class CatController;

/// Started by the cat pin: a van brings the cat to the street, the player chooses one in the skin shop, and all walk
/// home. Left without a purchase, the scene plays again from the pin.
class H02_CatPurchasing final : public PurchaseObjectDefaultAction {
public:
    static constexpr const char* DataKeyConst = "H02_CatPurchasing";
    static constexpr const char* ObjectId = "h1-living/cat";

    std::string DataKey() const override { return DataKeyConst; }
    void Initialize(PurchaseObjectActionContext context) override;

protected:
    engine::Routine PreShopActions() override;
    engine::Routine PostShopActions() override;

private:
    /// Puts the cat's object back in the house, and returns the cat, if one was bought; it stays in the street.
    CatController* PutCatObjectBack();
    engine::Routine MoveCat(engine::Ref<CatController> cat);

    engine::Vector3 _defaultCarPosition;
    engine::Vector3 _defaultCatPosition;
    engine::Quaternion _defaultCatRotation;
};

}  // namespace home

#pragma once

#include "meta/home/actions/BaseMapActionScript.h"

namespace home {

/// Base of the scenes around a visit to the skin shop.
class PurchaseObjectAction : public BaseMapActionScript, public IPurchaseObjectAction {
public:
    static constexpr const char* AfterPurchaseConversationId = "after-purchase";

    std::string DataKey() const override;
    bool MadePurchase() const override { return _madePurchase; }
    bool MadeFirstPurchase() const override;
    void Initialize(PurchaseObjectActionContext context) override;

protected:
    SkinnedMapObject& MapObject() const;
    /// Opens the shop, waits until the player leaves it, and lets the map react.
    engine::Routine ShowObjectSkinModifier();

private:
    engine::Ref<SkinnedMapObject> _object;
    engine::Ref<MapObjectModifier> _shop;
    bool _madePurchase = false;
};

}  // namespace home

/*
 * Runs a visit to the skin shop for one object and remembers whether the player bought something,
 * which the scene and the host can ask for afterwards.
 */
#include "meta/home/actions/PurchaseObjectAction.h"

#include "framework/device/AdsService.h"
#include "meta/home/map/HomeMap.h"
#include "meta/home/map/objects/SkinnedMapObject.h"
#include "meta/home/shop/MapObjectModifier.h"

namespace home {

std::string PurchaseObjectAction::DataKey() const { return _object ? "purchase-object-" + _object->Id() : ""; }

// The count includes the skin just bought: 1 means it is the first, while an object that already
// had one gives 2 and false.
bool PurchaseObjectAction::MadeFirstPurchase() const { return MadePurchase() && _object->PurchasedSkinsCount() == 1; }

void PurchaseObjectAction::Initialize(PurchaseObjectActionContext context) {
    _object = context.MapObject;
    _shop = context.MapObjectModifier;
    BaseMapActionScript::Initialize(std::move(context));
}

SkinnedMapObject& PurchaseObjectAction::MapObject() const { return *_object; }

engine::Routine PurchaseObjectAction::ShowObjectSkinModifier() {
    if (framework::IAdsService* ads = framework::AdsService::Instance())
        ads->ShowInterstitial("ad_interstitial_pin_click_meta");
    // The panel's answer is written straight into `_madePurchase`, so the lines below may read it
    // only after this wait.
    co_yield WaitForPanel([this](auto closed) { _shop->Show(*_object, std::move(closed)); }, _madePurchase);
    _object->OnPurchased();
    Map().OnObjectPurchased(*_object, _madePurchase);
    if (_madePurchase) co_yield engine::Seconds{0.6f};
}

}  // namespace home

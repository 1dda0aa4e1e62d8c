#pragma once

#include "engine/assets/Asset.h"
#include "engine/core/Event.h"
#include "engine/data/FieldMacros.h"
#include "engine/input/Pointer.h"
#include "engine/scene/Component.h"
#include "game/core/data/Currency.h"
#include "meta/home/shop/AdsCooldown.h"
#include "ui/screens/BackButtonController.h"

#include <functional>
#include <vector>

namespace engine {
class CanvasGroup;
class LayoutGroup;
class RectTransform;
class ScrollView;
class Text;
}  // namespace engine
namespace ui {
class ZephraButton;
}
namespace game {
class ComplexButton;
}

namespace home {

class MapObjectModifierItem;
class MapObjectSkin;
class PurchaseSkinItem;
class SkinnedMapObject;
class SpecialEventSkinItem;

/// The skin shop: a strip of cards along the bottom of the home screen, one for each skin on offer, and a button that
/// gives gems for a rewarded video. A tap on a card previews its skin on the map. One opening sells at most one skin:
/// buying or taking a skin closes the shop.
class MapObjectModifier final : public engine::Component, public ui::IBackButtonHandler, public engine::IPointerClick {
public:
    using Callback = std::function<void(bool purchased)>;
    /// Seconds between two cards.
    static constexpr float ShowItemDelay = 0.05f, HideItemDelay = 0.05f;

    engine::Event<> Showing;
    engine::Event<> Closed;  ///< after the closing animation
    engine::Event<game::Currency> NotEnoughMoney;

    /// The callback comes as soon as the shop begins to close; never, when the shop is destroyed first.
    void Show(SkinnedMapObject& object, Callback callback);
    void Close();

    /// Empty unless the shop is open.
    const std::vector<engine::Ref<MapObjectModifierItem>>& Items() const { return _items; }
    engine::RectTransform& RootTransform() const;
    engine::RectTransform& ItemsRoot() const;

    void OnBackButtonPressed(ui::BackButtonPressedEventArgs& args) override;
    void OnPointerClick(engine::PointerData& pointer) override;

protected:
    void Awake() override;

private:
    void SetVisible(bool visible);
    void FinishClosing();

    void AddItem(MapObjectSkin& skin);
    void SetPrices();
    void SnapToSelectedItem();
    void ProcessSpecialEventSkins();
    void OnItemSelected(MapObjectModifierItem& item);
    void OnItemPurchased(PurchaseSkinItem& item);
    void TakeSkinAndClose(MapObjectSkin& skin);

    void ShowAdsButton(float delay = 0);
    void HideAdsButton(bool animated);
    void OnAdsCompleted(bool success);

    engine::Asset<PurchaseSkinItem> _purchaseSkinItemTemplate;
    engine::Asset<SpecialEventSkinItem> _specialEventSkinItemTemplate;
    engine::Ref<engine::ScrollView> _scroll;
    engine::Ref<engine::CanvasGroup> _rootCanvasGroup;  ///< interactable while open, blocks touches while visible
    engine::Ref<ui::ZephraButton> _closeButton;
    engine::Ref<game::ComplexButton> _adsButton;
    engine::Ref<engine::Text> _adsButtonText, _ticketButtonText;
    engine::Ref<engine::RectTransform> _root;  ///< active while visible
    engine::Ref<engine::LayoutGroup> _itemsLayout;

    std::vector<engine::Ref<MapObjectModifierItem>> _items;
    std::vector<engine::Ref<MapObjectModifierItem>> _closingItems;
    engine::Ref<SkinnedMapObject> _mapObject;
    Callback _callback;
    bool _purchaseComplete = false;
    bool _adsButtonVisible = false;  ///< also while it waits to appear
    int _adsReward = 0;
    AdsCooldown _adsCooldown;  ///< runs on while the shop is closed

    FIELDS(MapObjectModifier, _purchaseSkinItemTemplate, _specialEventSkinItemTemplate, _scroll, _rootCanvasGroup,
           _closeButton, _adsButton, _adsButtonText, _ticketButtonText, _root, _itemsLayout)
};

}  // namespace home

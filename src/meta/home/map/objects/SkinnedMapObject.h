#pragma once

#include "engine/maths/Geometry.h"
#include "meta/home/map/objects/MapObject.h"
#include "meta/home/map/objects/MapObjectSkin.h"

#include <vector>

namespace home {

/// A map object with several looks, its skins. It starts with the free default skin, and is complete once the player
/// has selected another one.
class SkinnedMapObject : public MapObject {
public:
    void Initialize(home::MapZone& zone) override;
    bool IsComplete() const override { return HasPurchasedSkins(); }
    /// Called by the purchase action after the skin shop has closed.
    virtual void OnPurchased() {}

    /// In the order in which the shop lists them.
    const std::vector<engine::Ref<MapObjectSkin>>& Skins() const { return _skins; }
    MapObjectSkin* SelectedSkin() const { return _selectedSkin.Get(); }
    MapObjectSkin* DefaultSkin() const { return _defaultSkin.Get(); }  ///< unused
    bool HasPurchasedSkins() const { return _selectedSkin != _defaultSkin; }
    /// The player has won a skin in a special event and not yet seen it in the shop.
    bool HasHighlightedSkins() const;
    /// The default skin never counts.
    int PurchasedSkinsCount() const;

    /// Shows the skin, records the choice, and drops a running preview.
    void SelectSkin(MapObjectSkin& skin, bool animate);
    void ShowSkinPreview(MapObjectSkin& skin);
    /// A previewed skin that is owned becomes the selected one; any other is replaced by the selected skin.
    void HideSkinPreview();

    /// The world box around the active colliders of all skins but the first; empty when there are none.
    engine::Bounds GetCollidersBounds() const;

protected:
    void ShowButtonImpl(MapObjectButtonAnchor& anchor) override;
    /// Called when another skin becomes the one shown on the map.
    virtual void OnSkinShown(MapObjectSkin& /*skin*/) {}

private:
    void ShowOnly(MapObjectSkin& skin, bool animate);
    void RecordSelection();

    std::vector<engine::Ref<MapObjectSkin>> _skins;  ///< the default skin first; empty: those on the direct children
    engine::Ref<MapObjectSkin> _defaultSkin, _selectedSkin, _previewSkin;

    FIELDS(SkinnedMapObject, _skins)
};

}  // namespace home

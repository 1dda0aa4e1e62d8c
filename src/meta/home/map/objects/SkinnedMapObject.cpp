/*
 * Decides which skin of an object is visible and keeps that choice in the home data. Initialize
 * restores the choice; afterwards SelectSkin changes it for good, while a preview changes only the
 * look until HideSkinPreview settles it. Every switch ends in ShowOnly, which also tells
 * subclasses about the new skin. Ownership is recorded by the skins themselves.
 */
#include "meta/home/map/objects/SkinnedMapObject.h"

#include "engine/core/Log.h"
#include "engine/data/Types.h"
#include "engine/physics/Collider.h"
#include "game/core/effects/VfxTyped.h"
#include "meta/home/data/HomeData.h"
#include "meta/home/map/HomeMap.h"
#include "meta/home/map/MapZone.h"
#include "meta/home/map/buttons/MapObjectButtonAnchor.h"

#include <algorithm>
#include <ranges>

namespace home {

void SkinnedMapObject::Initialize(home::MapZone& zone) {
    MapObject::Initialize(zone);
    if (_skins.empty())
        for (MapObjectSkin* skin : Owner().InChildren<MapObjectSkin>(true)) _skins.emplace_back(skin);

    const MapObjectData* record = Data().GetObjectData(Id());
    engine::Ref<MapObjectSkin> lastOwned;
    for (const auto& skin : _skins) {
        // Must precede the checks below, which need the skin's id and data.
        skin->Initialize(zone.Map(), *this);
        if (skin->IsDefault()) _defaultSkin = skin;
        // With several owned skins, the last in the list is kept.
        if (skin->IsPurchased()) lastOwned = skin;
        if (record && skin->Id() == record->SelectedSkinId) _selectedSkin = skin;
    }
    // In a save of an older version, an owned skin may not be selected yet.
    if (!_selectedSkin && lastOwned) {
        _selectedSkin = lastOwned;
        RecordSelection();
    }
    // The default is only a fallback and isn't recorded.
    if (!_selectedSkin) _selectedSkin = _defaultSkin;
    if (!_selectedSkin) {
        for (const auto& skin : _skins) skin->Hide();
        return engine::Log::Error("no selected skin: " + zone.Id() + " - " + Name(), this);
    }
    ShowOnly(*_selectedSkin, false);
    // A selected skin other than the default implies that the pin was already paid for, so the
    // object is unlocked without charging again.
    if (ProgressionStepIndex() >= 0 && !IsUnlocked() && HasPurchasedSkins()) SetUnlocked();
}

bool SkinnedMapObject::HasHighlightedSkins() const {
    return std::ranges::any_of(
        _skins, [this](const auto& skin) { return Data().HighlightedSpecialEventSkins().contains(skin->Id()); });
}

int SkinnedMapObject::PurchasedSkinsCount() const {
    return static_cast<int>(
        std::ranges::count_if(_skins, [](const auto& skin) { return skin->IsPurchased() && !skin->IsDefault(); }));
}

// The skin is made active before OnSkinShown, since an override may look for its active renderers.
void SkinnedMapObject::ShowOnly(MapObjectSkin& skin, bool animate) {
    for (const auto& other : _skins)
        if (other != &skin) other->Hide();
    skin.Show(animate);
    OnSkinShown(skin);
}

void SkinnedMapObject::RecordSelection() { Data().GetObjectData(Id(), true)->SelectedSkinId = _selectedSkin->Id(); }

void SkinnedMapObject::SelectSkin(MapObjectSkin& skin, bool animate) {
    _selectedSkin = &skin;
    // Cleared so that a later HideSkinPreview can't undo or repeat this choice.
    _previewSkin = nullptr;
    RecordSelection();
    ShowOnly(skin, animate);
    if (!animate) return;
    PlayExplosion();
    if (game::VfxFactory::Instance()) game::VfxTyped::CreateMagicalVFX(FxPosition());
}

// Leaves the selection and its record alone, so the old skin can come back.
void SkinnedMapObject::ShowSkinPreview(MapObjectSkin& skin) {
    _previewSkin = &skin;
    ShowOnly(skin, true);
}

// With A selected and B previewed, B becomes the selection if it was bought meanwhile; otherwise A
// returns. Nothing happens without a preview or when the preview is already selected.
void SkinnedMapObject::HideSkinPreview() {
    const engine::Ref<MapObjectSkin> preview = std::exchange(_previewSkin, nullptr);
    if (!preview || preview == _selectedSkin) return;
    if (preview->IsPurchased())
        SelectSkin(*preview, true);
    else if (_selectedSkin)
        ShowOnly(*_selectedSkin, true);
    else
        preview->Hide();
}

engine::Bounds SkinnedMapObject::GetCollidersBounds() const {
    engine::Bounds bounds;
    // Colliders that are inactive in the hierarchy, such as those on a hidden skin's object, add
    // nothing.
    for (const auto& skin : _skins | std::views::drop(1))
        for (const engine::Collider* collider : skin->Owner().AllBelow<engine::Collider>())
            if (collider->Owner().IsActiveInHierarchy()) bounds.Join(collider->Bounds());
    return bounds;
}

// The event look needs an unlocked object; a locked one keeps the normal pin even with a newly won
// skin.
void SkinnedMapObject::ShowButtonImpl(MapObjectButtonAnchor& anchor) {
    if (IsUnlocked() && HasHighlightedSkins())
        anchor.SetSpecialEventView();
    else
        MapObject::ShowButtonImpl(anchor);
}

REGISTER_TYPE(SkinnedMapObject)

}  // namespace home

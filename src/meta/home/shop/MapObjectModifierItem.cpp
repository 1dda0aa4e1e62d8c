/*
 * Builds the small model on a shop card from a copy of the skin, and shows whether the card is
 * selected. SetSkin clones the skin, strips the copy, then measures, scales and places it within
 * the card's picture. Changes of state go through the virtual UpdateView, so that derived cards
 * can add their own parts.
 */
#include "meta/home/shop/MapObjectModifierItem.h"

#include "engine/core/Log.h"
#include "engine/core/ScopeExit.h"
#include "engine/data/Types.h"
#include "engine/render/Renderer.h"
#include "game/level/items/stuff/Stuff.h"
#include "meta/home/HomeUtils.h"
#include "meta/home/map/objects/MapObjectSkinIcon.h"
#include "meta/home/shop/ShopCommon.h"

#include <algorithm>

namespace home {

using engine::Quaternion;
using engine::Vector3;

void MapObjectModifierItem::Awake() {
    // Kept before UpdateView first paints over it, as the colour to return to when the card is
    // deselected.
    _backgroundColor = _background->Color();
    _selectButton->Clicked.Add(this, &MapObjectModifierItem::OnSelectClicked);
}

void MapObjectModifierItem::SetSkin(MapObjectSkin& skin) {
    _skin = &skin;
    try {
        CreateIconModel();
    } catch (...) {
        engine::Log::Error("Failed to create icon for map object skin '" + skin.Id() + "'. See exception below.");
        engine::ReportException("creating a skin icon");
        // Hides whatever was built before the failure; the exception goes no further and the card
        // stays usable.
        _iconRoot->Owner().SetActive(false);
    }
}

void MapObjectModifierItem::SetSelected(bool selected) {
    _isSelected = selected;
    UpdateView();
}

void MapObjectModifierItem::SetIcon(engine::Sprite* sprite) {
    _icon->SetSprite(sprite);
    _icon->Owner().SetActive(sprite != nullptr);
}

engine::Tween MapObjectModifierItem::Show(float delay) { return ShopCommon::PopIn(*this, delay); }
engine::Tween MapObjectModifierItem::Hide(float delay) { return ShopCommon::PopOut(*this, delay); }

void MapObjectModifierItem::UpdateView() {
    _background->SetColor(_isSelected ? _selectedColor : _backgroundColor);
    _selectedStateHolder->SetActive(_isSelected && AllowEnableSelectedStateHolder());
}

MapObjectSkin& MapObjectModifierItem::CopySkin() const {
    game::Stuff::SetDoNotIntialise(true);
    // The flag is shared by all Stuff, so it must be cleared even when cloning throws.
    const engine::ScopeExit allowInit([] { game::Stuff::SetDoNotIntialise(false); });
    MapObjectSkin& copy = engine::Clone(*_skin, &_iconRoot->Owner());
    for (game::Stuff* stuff : copy.Owner().AllBelow<game::Stuff>(true)) stuff->Owner().SetActive(false);
    return copy;
}

void MapObjectModifierItem::CreateIconModel() {
    // The copy is stripped while inactive: its shelves, obstacles and colliders never wake up.
    _iconRoot->Owner().SetActive(false);
    MapObjectSkin& copy = CopySkin();
    copy.ShowIcon();
    HomeUtils::PrepareIconObject(copy.Owner());
    for (engine::Renderer* renderer : copy.Owner().AllBelow<engine::Renderer>(true)) renderer->CastShadows = false;
    _iconRoot->Owner().SetActive(true);

    engine::Transform& model = copy.GetTransform();
    const MapObjectSkinIcon* variant = copy.Icon();
    const Quaternion view = Quaternion::Euler({_iconAngles.x, 0, 0}) * Quaternion::Euler({0, _iconAngles.y, 0});
    // Position, scale and rotation are set before measuring, because the world bounds depend on
    // them.
    model.SetLocalPosition({});
    model.SetLocalScale(Vector3::One);
    model.SetRotation(view * (variant ? variant->Rotation() : model.Rotation()));
    const engine::Bounds bounds = variant ? variant->GetWorldBounds() : copy.CalculateWorldBounds();

    float scale = 1;
    if (bounds.Size.x > 0 && bounds.Size.y > 0) {
        const auto corners = _icon->Rect().WorldCorners();
        const Vector3 room = corners[2] - corners[0];
        // The smaller ratio fits both ways: a model of 2 by 4 in a room of 100 by 100 gets scale
        // 25 and fills 50 by 100. Empty bounds keep scale 1, which avoids dividing by zero.
        scale = std::min(room.x / bounds.Size.x, room.y / bounds.Size.y);
    } else {
        engine::Log::Warning("Missing icon for skin '" + _skin->Id() + "'");
    }
    // Centred on the icon root, and wholly in front of the card.
    const Vector3 offset = model.Position() - bounds.Center - Vector3{0, 0, bounds.Extents().z};
    model.SetLocalScale(Vector3::One * scale);
    model.SetPosition(_iconRoot->Position() + offset * scale);
}

REGISTER_TYPE(MapObjectModifierItem)

}  // namespace home

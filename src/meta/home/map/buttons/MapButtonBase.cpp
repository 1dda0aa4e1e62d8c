/*
 * Sets the icon of a pin and lets the base's scale effect play only where the idle animation is
 * enabled.
 */
#include "meta/home/map/buttons/MapButtonBase.h"

#include "engine/data/Types.h"

namespace home {

void MapButtonBase::SetIcon(engine::Sprite* sprite, engine::Vector2 offset) {
    _icon->SetSprite(sprite);
    _icon->Rect().SetAnchoredPosition(offset);
}

// Call it after SetIcon, since the preferred sizes come from the sprite shown at that moment.
void MapButtonBase::SetIconNativeSize() {
    using engine::LayoutAxis;
    _icon->Rect().SetSize(
        {_icon->Sizes(LayoutAxis::Horizontal).Preferred, _icon->Sizes(LayoutAxis::Vertical).Preferred});
}

void MapButtonBase::PlayScaleFx() {
    if (_enableIdleAnimation) meta::MapButtonBase::PlayScaleFx();
}

REGISTER_TYPE(MapButtonBase)

}  // namespace home

/*
 * Fills in the price, background and flare of an object's pin.
 */
#include "meta/home/map/buttons/MapObjectButton.h"

#include "engine/data/Types.h"
#include "engine/ui/Image.h"
#include "engine/ui/Mask.h"
#include "engine/ui/Text.h"
#include "engine/ui/layout/RectTransform.h"
#include "ui/animation/UIFlareFx.h"

namespace home {

void MapObjectButton::SetPrice(int price) {
    // A price of 0 hides the text's object; the "0" written next is then not seen.
    _priceText->Owner().SetActive(price > 0);
    _priceText->SetValue(std::to_string(price));
}

void MapObjectButton::SetBackground(engine::Sprite* sprite, engine::Vector2 offset) {
    _background->SetSprite(sprite);
    _background->Rect().SetAnchoredPosition(offset);
}

bool MapObjectButton::EnableFlareFx() const { return _flareFx->Owner().IsActive(); }

// Mask and flare are switched together, so the background is masked only while the flare is on.
void MapObjectButton::SetEnableFlareFx(bool enable) {
    _backgroundMask->SetEnabled(enable);
    _flareFx->Owner().SetActive(enable);
}

REGISTER_TYPE(MapObjectButton)

}  // namespace home

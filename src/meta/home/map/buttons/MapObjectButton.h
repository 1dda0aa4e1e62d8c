#pragma once

#include "meta/home/map/buttons/MapButtonBase.h"

namespace engine {
class Mask;
class Text;
}  // namespace engine
namespace ui {
class UIFlareFx;
}

namespace home {

/// The pin over a map object: an icon on a background, with the star price while the pin is locked.
class MapObjectButton final : public MapButtonBase {
public:
    /// The price is hidden unless it is above 0.
    void SetPrice(int price);
    void SetBackground(engine::Sprite* sprite, engine::Vector2 offset = {});
    bool EnableFlareFx() const;  ///< unused
    void SetEnableFlareFx(bool enable);

protected:
    void Awake() override { SetEnableFlareFx(false); }

private:
    engine::Ref<engine::Image> _background;
    engine::Ref<engine::Text> _priceText;
    engine::Ref<engine::Mask> _backgroundMask;
    engine::Ref<ui::UIFlareFx> _flareFx;

    FIELDS(MapObjectButton, _background, _priceText, _backgroundMask, _flareFx)
};

}  // namespace home

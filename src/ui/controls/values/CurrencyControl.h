#pragma once

#include "engine/assets/Asset.h"
#include "engine/data/FieldMacros.h"
#include "engine/images/Sprite.h"
#include "engine/scene/Component.h"

namespace engine {
class Canvas;
class Image;
class RectTransform;
}  // namespace engine

namespace ui {

class UIIntTextValue;

/// The look of a currency. Its name is that of its file.
class CurrencyDefinition final : public engine::AssetObject {
public:
    engine::Asset<engine::Sprite> Icon;

    SETTINGS(CurrencyDefinition, Icon)
};

/// A counter of the HUD: how much the player has of one currency.
class CurrencyControl : public engine::Component {
public:
    engine::Image& Image() const;
    engine::RectTransform& Root() const;

    void Init(const CurrencyDefinition& currency, int value);
    /// Counts up or down to `value`; at once if `duration` is 0.
    void SetValueTo(int value, float duration);
    /// Draws the counter above open screens, so that the player sees what is paid.
    void SetOnTop(bool onTop);

private:
    engine::Ref<engine::Image> _icon;
    engine::Ref<UIIntTextValue> _value;
    engine::Ref<engine::RectTransform> _root;
    engine::Ref<engine::Canvas> _childCanvas;
    int _defaultSorting = 50;
    int _onTopSorting = 100;

    FIELDS(CurrencyControl, _icon, _value, _root, _childCanvas, _defaultSorting, _onTopSorting)
};

}  // namespace ui

#pragma once

#include "engine/core/Event.h"
#include "engine/data/FieldMacros.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Image.h"
#include "engine/ui/layout/RectTransform.h"
#include "meta/home/map/objects/MapObjectSkin.h"
#include "ui/controls/buttons/ZephraButton.h"

namespace home {

/// One card of the skin shop: a skin as a small 3D model. A tap previews the skin on the map.
class MapObjectModifierItem : public engine::Component {
public:
    engine::Event<MapObjectModifierItem&> Selected;

    /// Builds the model, too. When that fails the card works without one.
    void SetSkin(MapObjectSkin& skin);
    MapObjectSkin& Skin() const { return *_skin; }
    /// The skin is the one selected or previewed on the map.
    bool IsSelected() const { return _isSelected; }
    void SetSelected(bool selected);
    /// A flat picture behind the model; null hides it.
    void SetIcon(engine::Sprite* sprite);  ///< unused

    virtual engine::Tween Show(float delay);
    engine::Tween Hide(float delay);

protected:
    MapObjectModifierItem() = default;
    void Awake() override;
    virtual void UpdateView();
    virtual bool AllowEnableSelectedStateHolder() const { return true; }
    void OnSelectClicked() { Selected(*this); }

private:
    void CreateIconModel();
    MapObjectSkin& CopySkin() const;

    engine::Ref<engine::Graphic> _background;
    engine::Ref<engine::RectTransform> _iconRoot;  ///< the model's parent and centre
    engine::Ref<engine::Image> _icon;              ///< the model is fitted into its rectangle
    engine::Vector2 _iconAngles{-30, -45};         ///< degrees that the model is tilted, and turned before that
    engine::Ref<ui::ZephraButton> _selectButton;
    engine::Ref<engine::SceneObject> _selectedStateHolder;
    engine::Color _selectedColor = engine::Color::White;

    engine::Ref<MapObjectSkin> _skin;
    engine::Color _backgroundColor;
    bool _isSelected = false;

    FIELDS(MapObjectModifierItem, _background, _iconRoot, _icon, _iconAngles, _selectButton, _selectedStateHolder,
           _selectedColor)
};

}  // namespace home

#pragma once

#include "engine/core/Event.h"
#include "engine/data/FieldMacros.h"
#include "meta/city/map/MapButtonBase.h"
#include "meta/city/map/SurfaceAnchor.h"

namespace city {

/// The point of the map over which a pin stands. Creates the pin when it is first needed, and keeps it.
class MapButtonAnchorBase : public SurfaceAnchor {
public:
    engine::Event<> Click;
    /// Keeps the pin inside the surface while the anchor is out of view, if the scene allows it for this anchor.
    bool ClampToScreenIfAllowed = false;

    void Initialize(const MapSurface& surface) { _surface = surface; }
    void Show(bool animate, float fxDelay);
    void Hide(bool animate);
    void CreateButtonInNotExists();
    bool IsShown() const { return _button && Owner().IsActive(); }
    /// Moves the existing pin to a point of the surface, clamped if that is switched on. It holds for one frame.
    void PlaceButton(engine::Vector2 position);

    // Null before the pin has been created.
    MapButtonBase* Button() const { return _button.Get(); }
    engine::RectTransform* ButtonTransform() const { return _button ? &_button->RectTransform() : nullptr; }

    bool IsInteractable() const { return _button ? _button->IsInteractable() : _interactable; }
    void SetInteractable(bool interactable);

protected:
    virtual const MapButtonBase& ButtonTemplate() const = 0;
    virtual void CreateButton();
    void UpdatePosition() override;

private:
    bool _allowClampToScreen = false;
    engine::Vector2 _screenEdgeOffset{10, 10};
    engine::Vector2 _topCornerCut;  ///< size of the surface's two upper corners, which a clamped pin leaves to the HUD
    bool _interactable = true;
    engine::Ref<MapButtonBase> _button;

    FIELDS(MapButtonAnchorBase, _allowClampToScreen, _screenEdgeOffset, _topCornerCut, _interactable)
};

}  // namespace city

#pragma once

#include "engine/core/Event.h"
#include "engine/data/FieldMacros.h"
#include "meta/map/MapButtonBase.h"
#include "meta/map/SurfaceAnchor.h"

namespace meta {

/// The world point that a pin belongs to. Creates the pin when it is first needed, and keeps it over the point. The
/// anchor's own object is active only while the pin is shown, so nothing else belongs on or below it.
class MapButtonAnchorBase : public SurfaceAnchor {
public:
    engine::Event<> Click;
    /// Keeps the pin inside the surface while the anchor is out of view, if the scene allows it for this anchor.
    bool ClampToScreenIfAllowed = false;

    void Initialize(MapSurface surface) { _surface = std::move(surface); }
    /// False without a surface.
    bool Show(bool animate, float fxDelay = 0);
    void Hide(bool animate);
    bool IsShown() const { return _button && Owner().IsActive(); }
    void CreateButtonInNotExists();
    /// Moves the existing pin to a point of the surface, clamped if that is switched on. It holds for one frame.
    void PlaceButton(engine::Vector2 position);

    /// Null before the pin has been created.
    engine::RectTransform* ButtonTransform() const { return _button ? &_button->RectTransform() : nullptr; }

    bool IsInteractable() const { return _button ? _button->IsInteractable() : _interactable; }
    void SetInteractable(bool interactable);

protected:
    virtual const MapButtonBase& ButtonTemplate() const = 0;
    virtual void CreateButton();
    void UpdatePosition() override;
    /// The pin as its own type; null before it has been created.
    template <class T>
    T* ButtonAs() const {
        return dynamic_cast<T*>(_button.Get());
    }

private:
    engine::Vector2 ClampToSurface(engine::Vector2 point) const;

    bool _allowClampToScreen = false;
    engine::Vector2 _screenEdgeOffset{10, 10};  ///< margin between a clamped pin and the surface's edges
    engine::Vector2 _topCornerCut;  ///< size of the surface's two upper corners, which a clamped pin leaves to the HUD
    bool _interactable = true;
    engine::Ref<MapButtonBase> _button;

    FIELDS(MapButtonAnchorBase, _allowClampToScreen, _screenEdgeOffset, _topCornerCut, _interactable)
};

}  // namespace meta

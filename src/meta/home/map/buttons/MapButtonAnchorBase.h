#pragma once

#include "engine/assets/Asset.h"
#include "meta/home/map/MapSurface.h"
#include "meta/home/map/buttons/MapButtonBase.h"

#include <functional>

namespace home {

/// The world point that a pin belongs to. It creates the pin when that is first shown, and keeps it over the point.
/// The anchor's own object is active only while the pin is shown, so nothing else belongs on or below it.
class MapButtonAnchorBase : public engine::Component {
public:
    static constexpr int UpdateOrder = 100;  // after the camera has moved

    /// The owner's wish to keep the pin inside the surface; the anchor must allow that, too.
    bool ClampToScreenIfAllowed = false;

    void Initialize(MapSurface surface, std::function<void()> onClick);
    /// False without a surface.
    bool Show(bool animate);
    void Hide(bool animate);
    void UpdatePosition();

    /// Null before the pin was first shown.
    engine::RectTransform* ButtonTransform() const;
    bool Interactable() const { return _button ? _button->Interactable() : _interactable; }
    void SetInteractable(bool interactable);

protected:
    MapButtonAnchorBase() = default;
    void LateUpdate() override { UpdatePosition(); }
    virtual void CreateButton();
    template <class T>
    T* ButtonAs() const {
        return dynamic_cast<T*>(_button.Get());
    }

private:
    engine::Vector2 ClampToSurface(engine::Vector2 point) const;

    engine::Asset<MapButtonBase> _buttonTemplate;
    bool _allowClampToScreen = false;
    engine::Vector2 _screenEdgeOffset{10, 10};  ///< margin between a clamped pin and the surface's edges

    engine::Ref<MapButtonBase> _button;
    MapSurface _surface;
    std::function<void()> _onClick;
    bool _interactable = true;

    FIELDS(MapButtonAnchorBase, _buttonTemplate, _allowClampToScreen, _screenEdgeOffset)
};

}  // namespace home

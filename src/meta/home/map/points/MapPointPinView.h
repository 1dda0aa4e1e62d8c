#pragma once

#include "engine/data/EnumNames.h"
#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "meta/map/MapSurface.h"

#include <functional>

namespace home {

enum class MapPointPinType {
    None,
    Cover  ///< hides a character who is undressed
};
ENUM_NAMES(MapPointPinType, None, Cover)

/// A pin on the screen that stays over a point of the map.
class MapPointPinView final : public engine::Component {
public:
    static constexpr int UpdateOrder = 100;  // after the camera has moved

    MapPointPinType PinType() const { return _pinType; }

    /// Leaves the pin hidden.
    void Initialize(meta::MapSurface surface);
    void Bind(engine::Transform& point);
    void Show();
    void Hide(std::function<void(MapPointPinView&)> hidden);

protected:
    void LateUpdate() override { UpdatePosition(); }

private:
    void UpdatePosition();

    MapPointPinType _pinType = MapPointPinType::None;
    engine::Ref<engine::RectTransform> _root;
    meta::MapSurface _surface;
    engine::Ref<engine::Transform> _point;

    FIELDS(MapPointPinView, _pinType, _root)
};

}  // namespace home

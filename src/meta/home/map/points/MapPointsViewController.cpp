/*
 * Shows a pin by reusing a pooled one or cloning the template of its type; either way the pin is
 * initialized, bound to its anchor and shown afresh. Hiding moves a pin from the shown list to the
 * pool, but not before the pin reports that it is hidden, so one that is still hiding cannot be
 * handed out again.
 */
#include "meta/home/map/points/MapPointsViewController.h"

#include "engine/core/Errors.h"
#include "engine/data/Types.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"

#include <algorithm>

namespace home {

// Must run before the first pin is shown, because pins receive this canvas when they are
// initialized.
void MapPointsViewController::Initialize(engine::Canvas& parentCanvas) { _parentCanvas = &parentCanvas; }

MapPointPinView& MapPointsViewController::TakePin(MapPointPinType type) {
    if (auto& pool = _mapPointPinsPool[type]; !pool.empty()) {
        MapPointPinView& pin = *pool.back();
        pool.pop_back();
        return pin;
    }
    const auto config = std::ranges::find(_mapPointPinConfigs, type, &MapPointPinViewConfig::Type);
    if (config == _mapPointPinConfigs.end())
        throw engine::KeyNotFound("No template for map point pins of type " + engine::NameOf(type));
    // Reported as an error, since otherwise the order of the list would silently decide which
    // template wins.
    if (std::ranges::count(_mapPointPinConfigs, type, &MapPointPinViewConfig::Type) > 1)
        throw engine::DuplicateKey("Several templates for map point pins of type " + engine::NameOf(type));
    return engine::Clone(*config->Template, &_mapPointPinsRoot->Owner());
}

MapPointPinView& MapPointsViewController::ShowMapPointPin(MapPointPinType type, engine::Camera& camera,
                                                          engine::Transform& anchor) {
    MapPointPinView& pin = TakePin(type);
    pin.Initialize({.Camera = &camera, .Canvas = _parentCanvas, .Rect = _mapPointPinsRoot});
    pin.Bind(anchor);
    pin.Show();
    _mapPointPins.emplace_back(&pin);
    return pin;
}

void MapPointsViewController::HideMapPointPin(MapPointPinView* pin) {
    if (!pin) return;
    pin->Hide([self = engine::Ref(this)](MapPointPinView& hidden) {
        // A pin that is hidden twice must not be in the pool twice.
        if (self && std::erase(self->_mapPointPins, &hidden) > 0)
            self->_mapPointPinsPool[hidden.PinType()].emplace_back(&hidden);
    });
}

REGISTER_TYPE(MapPointsViewController)

}  // namespace home

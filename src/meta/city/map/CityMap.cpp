/*
 * Connects the town's map objects, their pins and the camera. Initialize gives each map object the
 * surface for its pin and passes its taps on, so it must run before pins are shown. Queries filter
 * the objects in map order, and the random picks then drop those that carry an order. In
 * LateUpdate, overlapping pins are pushed apart after their anchors have placed them. Camera calls
 * go straight to the scroll area.
 */
#include "meta/city/map/CityMap.h"

#include "engine/data/Types.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "framework/extensions/Chance.h"
#include "meta/city/buildings/Building.h"
#include "meta/city/map/MapObject.h"
#include "meta/city/map/MapPoint.h"
#include "meta/city/map/MapScrollArea.h"
#include "meta/city/traffic/CarsController.h"
#include "meta/city/traffic/MapCharactersController.h"

#include <algorithm>

namespace city {

using game::LevelCategory;
using game::LevelType;

void CityMap::Initialize(const CitySettings& settings, std::shared_ptr<CityData> data, engine::Canvas& canvas,
                         engine::RectTransform& surface, NavigationController* navigationController) {
    // Only the address is kept, so the settings must outlive their use by the map.
    _settings = &settings;
    _data = std::move(data);
    // Must be filled before the loop, which hands it to each object.
    _surface = {.Camera = _camera, .Canvas = &canvas, .Rect = &surface};
    for (const auto& object : _mapObjects) {
        object->Initialize(_surface);
        // Forwards the tap as the map's own event, so a listener subscribes once and not to each
        // house.
        object->Click.Add(this, [this](MapObject& clicked) { MapObjectButtonClicked(clicked); });
    }
    _carsController->Initialize();
    _charactersController->Initialize(*this, navigationController);
}

engine::Camera& CityMap::Camera() const { return *_camera; }
MapPoints& CityMap::Points() const { return *_mapPoints; }
CarsController& CityMap::Cars() const { return *_carsController; }
MapCharactersController& CityMap::Characters() const { return *_charactersController; }

// Map objects.

template <class Condition>
std::vector<MapObject*> CityMap::Where(Condition condition) const {
    // The condition goes through std::invoke, so it can be a lambda or a member function such as
    // HasOrder. Results keep map order.
    std::vector<MapObject*> found;
    for (const auto& object : _mapObjects)
        if (std::invoke(condition, *object)) found.push_back(object.Get());
    return found;
}

MapObject* CityMap::GetMapObject(std::string_view id) const {
    const auto found = std::ranges::find_if(_mapObjects, [id](const auto& object) { return object->Id() == id; });
    return found == _mapObjects.end() ? nullptr : found->Get();
}
std::vector<MapObject*> CityMap::GetMapObjects(LevelType type) const {
    return Where([type](const MapObject& object) { return object.IsMatchedLevelType(type); });
}
std::vector<MapObject*> CityMap::GetMapObjects(LevelCategory category) const {
    return Where([category](const MapObject& object) { return object.IsMatchedLevelCategory(category); });
}
std::vector<MapObject*> CityMap::GetMapObjectsWithOrder() const { return Where(&MapObject::HasOrder); }

void CityMap::ResetMapObjects() {
    for (const auto& object : _mapObjects) object->ResetState();
}

// Takes the list by value because it removes the occupied objects from it before drawing.
static MapObject* RandomFree(std::vector<MapObject*> objects) {
    std::erase_if(objects, [](const MapObject* object) { return object->HasOrder(); });
    return framework::RandomOrDefault(objects);
}

// With no types to exclude, none_of is true for each object, so all free ones take part.
MapObject* CityMap::GetFreeMapObject() const { return GetFreeMapObjectExcept({}); }
MapObject* CityMap::GetFreeMapObject(LevelType type) const { return RandomFree(GetMapObjects(type)); }
MapObject* CityMap::GetFreeMapObject(LevelCategory category) const { return RandomFree(GetMapObjects(category)); }
// An object that matches several types is left out as soon as one of them is listed.
MapObject* CityMap::GetFreeMapObjectExcept(const std::vector<LevelType>& types) const {
    return RandomFree(Where([&](const MapObject& object) {
        return std::ranges::none_of(types, [&](LevelType type) { return object.IsMatchedLevelType(type); });
    }));
}

// Pins.

static void ShowPins(const std::vector<MapObject*>& objects, bool animate) {
    // Pins 0, 1 and 2 get delays of 0, 0.05 and 0.1 seconds, so the pulses run through the list as
    // a wave.
    constexpr float pulseStagger = 0.05f;
    for (std::size_t i = 0; i < objects.size(); ++i)
        objects[i]->ShowPinButton(animate, pulseStagger * static_cast<float>(i));
}

void CityMap::ShowAvailableButtons(bool animate) { ShowPins(GetMapObjectsWithOrder(), animate); }
void CityMap::ShowAllButtons(bool animate) {
    ShowPins(Where([](const MapObject&) { return true; }), animate);
}
void CityMap::HideAllButtons(bool animate) {
    for (const auto& object : _mapObjects) object->HidePinButton(animate);
}

/// Pushes two overlapping pins apart by equal amounts. False when they don't overlap.
static bool Separate(meta::MapButtonAnchorBase& first, meta::MapButtonAnchorBase& second) {
    const engine::Vector2 a = first.ButtonTransform()->AnchoredPosition();
    const engine::Vector2 b = second.ButtonTransform()->AnchoredPosition();
    const float distance = engine::Distance(a, b);
    // Pins count as circles as wide as the first one. With width 100 and distance 60 the overlap
    // is 40, so each moves 20 and they end 100 apart.
    const float overlap = first.ButtonTransform()->Width() - distance;
    // Overlaps below one unit are ignored, so that rounding doesn't keep the passes going.
    if (overlap < 1) return false;

    // Pins on one spot part diagonally, which leaves them room at every edge.
    const engine::Vector2 direction = distance > 0 ? (b - a) / distance : engine::Vector2{0.6f, 0.8f};
    // PlaceButton may clamp a pin back to the edge, so the pair can still overlap afterwards and
    // need another pass.
    first.PlaceButton(a - direction * (overlap / 2));
    second.PlaceButton(b + direction * (overlap / 2));
    return true;
}

void CityMap::LateUpdate() {
    // Houses that lie in the same direction have their pins clamped to the same spot of the edge.
    constexpr int maxPasses = 12;
    // A shown anchor has a button, which Separate relies on when it reads the button transforms.
    std::vector<meta::MapButtonAnchorBase*> shown;
    for (const auto& object : _mapObjects)
        if (auto* anchor = object->ButtonAnchor(); anchor && anchor->IsShown()) shown.push_back(anchor);

    bool hasMoved = true;
    // Parting one pair can push a pin onto a third, so passes repeat until one moves nothing. The
    // limit bounds the work in a crowd that finds no room.
    for (int pass = 0; hasMoved && pass < maxPasses; ++pass) {
        hasMoved = false;
        // Visits each pair once: for three pins 0-1, 0-2 and 1-2. The |= operator doesn't
        // short-circuit, so later pairs are still separated after one has moved.
        for (std::size_t i = 0; i < shown.size(); ++i)
            for (std::size_t j = i + 1; j < shown.size(); ++j) hasMoved |= Separate(*shown[i], *shown[j]);
    }
}

// The camera.

bool CityMap::IsInteractable() const { return _scroll->IsInteractable(); }
void CityMap::SetInteractable(bool interactable) { _scroll->SetInteractable(interactable); }
float CityMap::Zoom() const { return _scroll->Zoom(); }
// A null target leaves the camera where it is.
void CityMap::SnapTo(const engine::Transform* target, bool animate, float delay) {
    if (target) SnapTo(target->Position(), animate, delay);
}
void CityMap::SnapTo(const engine::Vector3& point, bool animate, float delay) {
    _scroll->SnapTo(point, animate, delay);
}
void CityMap::ZoomTo(float value, bool animate) { _scroll->ZoomTo(value, animate); }
void CityMap::Follow(const engine::Transform& target, float duration) { _scroll->Follow(target, duration); }
void CityMap::CancelFollowing() { _scroll->CancelFollowing(); }

Building* CityMap::FindBuilding(std::string_view id) const {
    const auto found = std::ranges::find_if(_buildings, [id](const auto& building) { return building->Id() == id; });
    return found == _buildings.end() ? nullptr : found->Get();
}

REGISTER_TYPE(CityMap)

}  // namespace city

#pragma once

#include "engine/core/Event.h"
#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "game/core/data/LevelSettings.h"
#include "meta/map/SurfaceAnchor.h"

#include <memory>
#include <string_view>
#include <vector>

namespace city {

class Building;
class CarsController;
class MapCharactersController;
class MapObject;
class MapPoints;
class MapScrollArea;
class NavigationController;
struct CityData;
struct CitySettings;

/// The 3D town of a city screen.
///
/// - A *map object* is a house or shop that can carry one *order*; it is *free* while it carries none.
/// - A *pin* is the order's button. It lives on the *surface*, a rectangle of the screen's canvas, and follows the
///   projection of its *anchor* on the map in every frame.
/// - *Map order* is the order of `_mapObjects`.
/// - *Buildings* are the special places that can be entered once they are unlocked.
///
/// The screen initializes the map, fills it with orders and listens to taps. Tutorials move its camera.
class CityMap final : public engine::Component {
public:
    static constexpr int UpdateOrder = meta::SurfaceAnchor::UpdateOrder + 1;  // after the pins have been placed

    engine::Event<MapObject&> MapObjectButtonClicked;
    engine::Event<Building&> EnteredToBuilding;

    void Initialize(const CitySettings& settings, std::shared_ptr<CityData> data, engine::Canvas& canvas,
                    engine::RectTransform& surface, NavigationController* navigationController);
    const CitySettings& Settings() const { return *_settings; }
    CityData& Data() const { return *_data; }
    engine::Camera& Camera() const;
    const meta::MapSurface& Surface() const { return _surface; }  ///< unused
    MapPoints& Points() const;
    CarsController& Cars() const;
    MapCharactersController& Characters() const;

    // Map objects, in map order.
    MapObject* GetMapObject(std::string_view id) const;
    std::vector<MapObject*> GetMapObjects(game::LevelType type) const;
    std::vector<MapObject*> GetMapObjects(game::LevelCategory category) const;
    std::vector<MapObject*> GetMapObjectsWithOrder() const;
    void ResetMapObjects();  ///< unused

    // A random free map object, or null.
    MapObject* GetFreeMapObject() const;  ///< unused
    MapObject* GetFreeMapObject(game::LevelType type) const;
    MapObject* GetFreeMapObject(game::LevelCategory category) const;  ///< unused
    MapObject* GetFreeMapObjectExcept(const std::vector<game::LevelType>& types) const;

    // Pins.
    void ShowAvailableButtons(bool animate);
    void ShowAllButtons(bool animate);  ///< unused
    void HideAllButtons(bool animate);

    // The camera.
    bool IsInteractable() const;
    void SetInteractable(bool interactable);
    float Zoom() const;  ///< unused
    void SnapTo(const engine::Transform* target, bool animate, float delay = 0);
    void SnapTo(const engine::Vector3& point, bool animate, float delay = 0);
    void ZoomTo(float value, bool animate);
    void Follow(const engine::Transform& target, float duration = 0.5f);
    void CancelFollowing();  ///< unused

    // Buildings.
    bool BuildingExists(std::string_view id) const { return FindBuilding(id) != nullptr; }  ///< unused
    Building* FindBuilding(std::string_view id) const;
    void OnEnteredToBuilding(Building& building) { EnteredToBuilding(building); }  ///< unused

protected:
    /// Keeps the pins from covering each other.
    void LateUpdate() override;

private:
    template <class Condition>
    std::vector<MapObject*> Where(Condition condition) const;

    engine::Ref<engine::Camera> _camera;
    engine::Ref<MapScrollArea> _scroll;
    engine::Ref<MapPoints> _mapPoints;
    engine::Ref<CarsController> _carsController;
    engine::Ref<MapCharactersController> _charactersController;
    std::vector<engine::Ref<MapObject>> _mapObjects;
    std::vector<engine::Ref<Building>> _buildings;

    meta::MapSurface _surface;
    const CitySettings* _settings = nullptr;
    std::shared_ptr<CityData> _data;

    FIELDS(CityMap, _camera, _scroll, _mapPoints, _carsController, _charactersController, _mapObjects, _buildings)
};

}  // namespace city

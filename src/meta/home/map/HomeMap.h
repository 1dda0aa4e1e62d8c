#pragma once

#include "engine/core/Event.h"
#include "engine/data/FieldMacros.h"
#include "engine/input/Pointer.h"
#include "engine/scene/Component.h"
#include "meta/home/map/MapZone.h"
#include "meta/map/MapSurface.h"

#include <memory>
#include <string>
#include <vector>

namespace city {
class CustomerController;
class NavigationController;
}  // namespace city
namespace game {
class Box;
class UserInputController;
}  // namespace game

namespace home {

class HomeData;
struct HomeSettings;
class HomeMapItems;
class MapCharactersController;
class MapPoints;
class MapPointsController;
class MapScrollArea;
class SkinnedMapObject;

struct TexturesPair {
    engine::Asset<engine::Texture> LightTexture, DarkTexture;

    FIELDS(TexturesPair, LightTexture, DarkTexture)
};

/// The root of a home's 3D map, through which the home screen, the action scripts and the characters reach it.
///
/// - A zone is a room. Progression zones open one after the other; an extra zone is on the map without a turn; a dead
///   zone is one that the settings don't name.
/// - A map object is something in a zone that is furnished with skins, or repaired.
/// - The progression is the settings' list of steps; the home's record holds the index of the current one.
/// - A pin, or button, floats over a zone or an object on the screen's surface.
///
/// The map is inert until the home screen calls Initialize. It then restores zones, objects and items from the record.
/// Those write their own entries; the home screen decides when the progression moves on.
class HomeMap final : public engine::Component {
public:
    using Zones = std::vector<engine::Ref<MapZone>>;
    /// The zoom at which scripts look closely at one item.
    static constexpr float ItemZoom = 1.3f;

    engine::Event<HomeMap&, SkinnedMapObject&> ObjectPurchased;
    engine::Event<MapObject&> MapObjectButtonClicked;
    engine::Event<MapZone&> MapZoneButtonClicked;
    /// Set by the home screen and the scripts for each other; the map doesn't read it.
    bool AllowSnapToNextAvailableObject = true;

    void Initialize(engine::Canvas& canvas, engine::RectTransform& surface,
                    city::NavigationController& navigationController, std::shared_ptr<HomeData> data,
                    std::shared_ptr<HomeSettings> settings);

    const std::string& Id() const { return _id; }
    const std::shared_ptr<HomeData>& Data() const { return _data; }
    const std::shared_ptr<HomeSettings>& Settings() const { return _settings; }
    engine::Camera* Camera() const;
    engine::Canvas& Canvas() const;          ///< unused
    engine::RectTransform& Surface() const;  ///< unused
    const meta::MapSurface& PinSurface() const { return _surface; }
    MapPoints& Points() const;
    MapCharactersController& Characters() const;
    city::NavigationController& NavigationController() const;
    MapMaterialsCache& MaterialsCache() { return _materialsCache; }  ///< unused

    // Zones and objects. Look-ups answer null when there is none.
    /// Progression and extra zones, in the order of the progression.
    const Zones& MapZones() const { return _mapZones; }
    const Zones& ProgressionMapZones() const { return _progressionZones; }  ///< unused
    MapZone* GetZoneByID(const std::string& id) const;
    MapObject* GetObject(const std::string& id) const;
    /// Throws InvalidOperation on a map without progression zones.
    MapZone& GetLastZoneInProgression() const;  ///< unused
    MapZone* GetLastActiveZoneInProgression() const;
    MapZone* GetNextZoneInProgression() const { return GetNextZoneInProgression(GetLastActiveZoneInProgression()); }
    /// For null, returns the first zone.
    MapZone* GetNextZoneInProgression(const MapZone* zone) const;
    MapObject* GetNextAvailableObject(bool inLastActiveZoneOnly) const;
    /// Shows the boxes that stay hidden until the partner has arrived.
    void ShowBoxes();
    /// The first gift box that still holds something.
    game::Box* GetBoxToFocusOn() const;  ///< unused

    // Progress.
    int ExperiencePoints() const;
    void IncreaseExperiencePoints(int value);
    /// False when all steps are done.
    bool IncreaseProgressionStep();
    /// The object's skin shop has closed: items that its skin now hides or touches go back into their boxes.
    void OnObjectPurchased(SkinnedMapObject& object, bool wasPurchased);

    // The view.
    bool Interactable() const;
    void SetInteractable(bool interactable);
    void SnapTo(const engine::Vector3& position, bool animate, float delay = 0);
    /// Moves the camera to a transform, map object or anchor; null does nothing.
    void SnapTo(const engine::Component* target, bool animate, float delay = 0);
    /// Applies the characters' snapping offset, as following a character does.
    void SnapTo(const city::CustomerController& character, bool animate, float delay = 0);
    /// Shows an object's pin together with its room: the view stops a little short of the pin, towards the room's
    /// middle.
    void SnapToPin(const MapObject& object, bool animate, float delay = 0);
    void SnapToNextAvailableObject(bool animate, float delay = 0);  ///< unused
    float Zoom() const;
    void ZoomTo(float value, bool animate);
    void Follow(engine::Transform& target, float duration = 0.5f);
    void Follow(const city::CustomerController& character, float duration = 0.5f);
    void CancelFollowing();

    // Pins.
    MapObjectButtonsMode ObjectButtonsMode() const { return _objectButtonsMode; }
    /// Changing the mode shows the new mode's pins, animated.
    void SetObjectButtonsMode(MapObjectButtonsMode mode);
    void ShowAvailableButtons(MapObjectButtonsMode mode, bool animate);
    void ShowAvailableButtons(bool animate) { ShowAvailableButtons(_objectButtonsMode, animate); }
    void ShowAllButtons(bool animate);  ///< unused
    void HideAllButtons(bool animate);

private:
    void InitializeZones();
    void InitializeZone(MapZone& zone, int zoneIndex, const MapZoneSettings& settings);
    void OnClick(engine::PointerData& pointer);
    void OnDoubleTap(engine::Vector2 position);

    std::string _id;
    engine::Ref<engine::Camera> _camera;
    engine::Ref<MapScrollArea> _scroll;
    engine::Ref<MapPoints> _mapPoints;
    engine::Ref<MapCharactersController> _charactersController;
    engine::Ref<MapPointsController> _mapPointsController;
    std::vector<TexturesPair> _texturesPairs;
    Zones _mapZones;  ///< empty in the scene: all below the map
    engine::Ref<game::UserInputController> _gameplayUserInput;

    std::shared_ptr<HomeData> _data;
    std::shared_ptr<HomeSettings> _settings;
    meta::MapSurface _surface;
    engine::Ref<city::NavigationController> _navigationController;
    MapMaterialsCache _materialsCache;
    engine::Ref<HomeMapItems> _items;
    Zones _progressionZones;
    MapObjectButtonsMode _objectButtonsMode = MapObjectButtonsMode::Normal;
    int _level = 0;  ///< the home level last reported
    int _purchasesCounter = 0;

    FIELDS(HomeMap, _id, _camera, _scroll, _mapPoints, _charactersController, _mapPointsController, _texturesPairs,
           _mapZones, _gameplayUserInput)
};

}  // namespace home

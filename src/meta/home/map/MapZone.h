#pragma once

#include "engine/core/Event.h"
#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "meta/home/map/MapMaterialsCache.h"

#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

namespace engine {
class NavObstacle;
class Renderer;
}  // namespace engine
namespace game {
class GridShelf;
}

namespace home {

class HomeMap;
class MapObject;
class MapPoint;
class MapZoneButtonAnchor;
class MapZoneRemoveOldStuffStep;
struct MapZoneSettings;

enum class MapObjectButtonsMode {
    Normal,    ///< the pin of the current progression step
    Modifying  ///< pins on every skinned object reached so far
};

/// One room of a home. It is dark and locked until the progression opens it, then passes its story steps and the
/// progression steps of its map objects. A zone never closes again.
class MapZone final : public engine::Component {
public:
    using ThemeRenderers =
        std::unordered_map<engine::Ref<engine::Renderer>, std::vector<engine::Asset<engine::Material>>>;

    engine::Event<MapZone&> ButtonClicked;

    // The map calls one of the first two.
    void Initialize(HomeMap& map, int zoneIndex, const MapZoneSettings& settings);
    /// For a zone that the settings don't name: it stays dark.
    void InitializeDeadZone(HomeMap& map);
    bool IsInitialized() const;
    /// Puts the cleaning step away when the saved story is past it.
    void OnLoadStuffAndBoxesFromSave();

    const std::string& Id() const { return _id; }
    HomeMap& Map() const;
    /// Among the progression zones; -1 for extra and dead zones.
    int ZoneIndex() const { return _zoneIndex; }
    const std::vector<engine::Ref<MapObject>>& MapObjects() const { return _mapObjects; }
    // Each may be null.
    MapZoneButtonAnchor* ButtonAnchor() const;
    MapPoint* OpenZonePoint() const;
    MapPoint* OpenZonePoint2() const;
    MapZoneRemoveOldStuffStep* RemoveOldStuffStep() const;
    engine::SceneObject* Shade() const { return _shade.Get(); }  ///< unused

    // Progress.
    bool IsActive() const { return _isActive; }
    /// Opens the zone and records that. The caller sets the light theme.
    void SetActive();
    /// The number of story steps passed.
    int StoryProgressionValue() const { return _storyProgressionValue; }
    /// False when all story steps were passed already.
    bool IncreaseStoryProgressionValue();
    /// The home's current step.
    int ProgressionStepIndex() const;
    bool IsStoryProgressionPassed() const { return _storyProgressionValue > _storyProgressionMax; }
    bool IsObjectsProgressionStarted() const { return ProgressionStepIndex() >= _objectsProgressionMin; }  ///< unused
    bool IsObjectsProgressionPassed() const { return ProgressionStepIndex() > _objectsProgressionMax; }
    bool IsCompletelyPassed() const { return IsStoryProgressionPassed() && IsObjectsProgressionPassed(); }
    /// The incomplete object with the latest step that the home has reached, or null.
    MapObject* GetNextAvailableObject() const;
    /// Incomplete objects of the current step only, or of the current and all later steps.
    int GetAvailableObjectsCount(bool forCurrentProgressionValue) const;

    // Pins.
    void ShowZoneButton(bool animate);
    void HideZoneButton(bool animate);
    void DisableZoneButton();  ///< unused
    /// Does nothing while the zone is closed.
    void ShowObjectButtons(MapObjectButtonsMode mode, bool animate);
    void ShowAllObjectButtons(bool animate);
    void HideAllObjectButtons(bool animate);

    // Light and dark.
    /// Switches the shade. Unless forced, the theme that the zone has already leaves the shade as it is.
    void SetZoneTheme(MapZoneTheme theme, bool force = false);
    /// The renderers of the selected skins and the environment, with their materials as of the first call.
    const ThemeRenderers& GetThemeRenderers();  ///< unused

private:
    void InitializeObjects(HomeMap& map);
    void ApplyActive(bool active);
    bool HasButton(const MapObject& object, MapObjectButtonsMode mode) const;

    std::string _id;
    engine::Ref<MapZoneButtonAnchor> _buttonAnchor;
    engine::Ref<MapPoint> _openZonePoint, _openZonePoint2;
    bool _allowDarkTheme = true;
    engine::Ref<engine::NavObstacle> _door;   ///< keeps characters out while the zone is closed
    engine::Ref<engine::SceneObject> _shade;  ///< inactive in the scene
    std::vector<engine::Ref<engine::SceneObject>> _environment;
    std::vector<engine::Ref<MapObject>> _mapObjects;  ///< empty: all below the zone
    engine::Ref<MapZoneRemoveOldStuffStep> _removeOldStuffStep;

    engine::Ref<HomeMap> _map;
    std::vector<engine::Ref<game::GridShelf>> _shelves;
    std::optional<ThemeRenderers> _themeRenderers;
    MapZoneTheme _zoneTheme = MapZoneTheme::Light;
    bool _isActive = false;
    int _zoneIndex = -1;
    int _storyProgressionValue = 0, _storyProgressionMax = -1;
    int _objectsProgressionMin = -1, _objectsProgressionMax = -1;

    FIELDS(MapZone, _id, _buttonAnchor, _openZonePoint, _openZonePoint2, _allowDarkTheme, _door, _shade, _environment,
           _mapObjects, _removeOldStuffStep)
};

}  // namespace home

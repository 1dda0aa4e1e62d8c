/*
 * Keeps the state of one room and applies it to the scene. Initialize reads the room's saved
 * state, then prepares its objects, button, shelves, door and theme; InitializeDeadZone sets up
 * only the objects and the theme. Opening the zone or advancing its story changes the member and
 * the record together. Which objects are available or get a pin follows from comparing their steps
 * with the home's current progression step.
 */
#include "meta/home/map/MapZone.h"

#include "engine/data/Types.h"
#include "engine/navigation/NavSurface.h"
#include "engine/render/Renderer.h"
#include "game/level/items/shelves/GridShelf.h"
#include "meta/home/data/HomeData.h"
#include "meta/home/data/HomeSettings.h"
#include "meta/home/map/HomeMap.h"
#include "meta/home/map/MapZoneRemoveOldStuffStep.h"
#include "meta/home/map/buttons/MapZoneButtonAnchor.h"
#include "meta/home/map/objects/RepairableMapObject.h"
#include "meta/home/map/objects/SkinnedMapObject.h"
#include "meta/home/map/points/MapPoint.h"

#include <algorithm>

namespace home {

void MapZone::Initialize(HomeMap& map, int zoneIndex, const MapZoneSettings& settings) {
    _zoneIndex = zoneIndex;
    // This is the last valid index: four steps give 3, and no steps give -1.
    _storyProgressionMax = static_cast<int>(settings.StoryProgressionSteps.size()) - 1;
    // A zone without an entry keeps the members' defaults, and a negative saved value is raised to
    // 0.
    if (const MapZoneData* record = map.Data()->GetZoneData(_id)) {
        _storyProgressionValue = std::max(record->StoryProgressionValue, 0);
        _isActive = record->IsActive;
    }
    InitializeObjects(map);
    for (const auto& object : _mapObjects) {
        const int step = object->ProgressionStepIndex();
        // A negative step marks an object outside the progression, which must not widen the range.
        if (step < 0) continue;
        // A negative minimum means that none has been found yet, so steps 4 and 2 set it first to
        // 4 and then to 2.
        _objectsProgressionMin = _objectsProgressionMin < 0 ? step : std::min(_objectsProgressionMin, step);
        _objectsProgressionMax = std::max(_objectsProgressionMax, step);
    }
    if (_buttonAnchor) {
        _buttonAnchor->Initialize(map.PinSurface());
        _buttonAnchor->Click.Add(this, [this] { ButtonClicked(*this); });
        // Levels count from 1, so the first zone shows 1 and an extra zone, with index -1, passes
        // 0.
        _buttonAnchor->SetLevel(zoneIndex + 1);
    }
    // Collected before ApplyActive, which switches the shelves off in a closed zone; this search
    // passes over inactive ones.
    for (game::GridShelf* shelf : Owner().AllBelow<game::GridShelf>()) _shelves.emplace_back(shelf);
    ApplyActive(_isActive);
    if (_removeOldStuffStep) {
        _removeOldStuffStep->Owner().SetActive(true);
        _removeOldStuffStep->InitStep();
    }
    // Comes after InitStep because SetZoneTheme also sets the visibility of the step's trash and
    // boxes.
    SetZoneTheme(_allowDarkTheme && !_isActive ? MapZoneTheme::Dark : MapZoneTheme::Light);
}

void MapZone::InitializeDeadZone(HomeMap& map) {
    InitializeObjects(map);
    SetZoneTheme(MapZoneTheme::Dark);
}

void MapZone::InitializeObjects(HomeMap& map) {
    // From here on IsInitialized is true, for dead zones as well.
    _map = &map;
    if (_mapObjects.empty())
        for (MapObject* object : Owner().AllBelow<MapObject>(true)) _mapObjects.emplace_back(object);
    for (const auto& object : _mapObjects) object->Initialize(*this);
}

void MapZone::OnLoadStuffAndBoxesFromSave() {
    // Once the story of an open zone has moved past 0, its cleaning step is told that it is
    // already finished.
    if (_removeOldStuffStep && _isActive && _storyProgressionValue > 0) _removeOldStuffStep->AlreadyFinished();
}

MapZoneRemoveOldStuffStep* MapZone::RemoveOldStuffStep() const { return _removeOldStuffStep.Get(); }
bool MapZone::IsInitialized() const { return static_cast<bool>(_map); }
HomeMap& MapZone::Map() const { return *_map; }
MapZoneButtonAnchor* MapZone::ButtonAnchor() const { return _buttonAnchor.Get(); }
MapPoint* MapZone::OpenZonePoint() const { return _openZonePoint.Get(); }
MapPoint* MapZone::OpenZonePoint2() const { return _openZonePoint2.Get(); }
// Read from the record each time, so the zone sees a raised step without being told.
int MapZone::ProgressionStepIndex() const { return _map->Data()->ProgressionStepIndex; }

void MapZone::ApplyActive(bool active) {
    _isActive = active;
    // The door stands in for the closed room, so it is shown exactly when the shelves are not.
    if (_door) _door->Owner().SetActive(!active);
    for (const auto& shelf : _shelves)
        if (shelf) shelf->Owner().SetActive(active);
}

void MapZone::SetActive() {
    // The second argument asks for an entry even where none exists yet; Initialize, which only
    // reads, copes with null instead. The theme is left to SetZoneTheme.
    _map->Data()->GetZoneData(_id, true)->IsActive = true;
    ApplyActive(true);
    for (const auto& object : _mapObjects)
        if (const auto repairable = engine::As<RepairableMapObject>(object)) repairable->ShowCurrentState(false);
}

bool MapZone::IncreaseStoryProgressionValue() {
    if (IsStoryProgressionPassed()) return false;
    _map->Data()->GetZoneData(_id, true)->StoryProgressionValue = ++_storyProgressionValue;
    return true;
}

MapObject* MapZone::GetNextAvailableObject() const {
    MapObject* next = nullptr;
    for (const auto& object : _mapObjects) {
        const int step = object->ProgressionStepIndex();
        if (step < 0 || step > ProgressionStepIndex() || object->IsComplete()) continue;
        // The highest reached step wins, and the later object wins a tie. At current step 5,
        // unfinished objects with steps 3, 5, 5 and 7 give the second 5.
        if (!next || step >= next->ProgressionStepIndex()) next = object.Get();
    }
    return next;
}

int MapZone::GetAvailableObjectsCount(bool forCurrentProgressionValue) const {
    const int current = ProgressionStepIndex();
    return static_cast<int>(std::ranges::count_if(_mapObjects, [&](const auto& object) {
        const int step = object->ProgressionStepIndex();
        // At current step 3, unfinished objects with steps 2, 3 and 5 count as 1 with the flag and
        // as 2 without it.
        return !object->IsComplete() && (forCurrentProgressionValue ? step == current : step >= current);
    }));
}

void MapZone::ShowZoneButton(bool animate) {
    if (_buttonAnchor) _buttonAnchor->Show(animate);
}
void MapZone::HideZoneButton(bool animate) {
    if (_buttonAnchor) _buttonAnchor->Hide(animate);
}
void MapZone::DisableZoneButton() {
    if (_buttonAnchor) _buttonAnchor->SetInteractable(false);
}

bool MapZone::HasButton(const MapObject& object, MapObjectButtonsMode mode) const {
    const int step = object.ProgressionStepIndex(), current = ProgressionStepIndex();
    const auto* skinned = dynamic_cast<const SkinnedMapObject*>(&object);
    // Skins can be changed on any object whose step has been reached, complete or not.
    if (mode == MapObjectButtonsMode::Modifying) return skinned && step >= 0 && step <= current;
    if (step == current) return !object.IsComplete();
    // Objects from earlier steps get a pin back only for highlighted skins. A negative step passes
    // this test as well.
    return step < current && skinned && skinned->HasHighlightedSkins();
}

void MapZone::ShowObjectButtons(MapObjectButtonsMode mode, bool animate) {
    if (!_isActive) return;
    for (const auto& object : _mapObjects) {
        if (HasButton(*object, mode))
            object->ShowButton(animate, mode == MapObjectButtonsMode::Normal);
        else
            object->HideButton(animate);
    }
}

void MapZone::ShowAllObjectButtons(bool animate) {
    for (const auto& object : _mapObjects) object->ShowButton(animate, false);
}
void MapZone::HideAllObjectButtons(bool animate) {
    for (const auto& object : _mapObjects) object->HideButton(animate);
}

void MapZone::SetZoneTheme(MapZoneTheme theme, bool force) {
    // Stands before the early return so that trash and boxes follow the zone's activity even when
    // the theme stays the same.
    if (_removeOldStuffStep) _removeOldStuffStep->SetTrashAndBoxesVisible(_isActive);
    // Forcing skips only the comparison with the current theme; a zone that doesn't allow the dark
    // theme still refuses it.
    if ((theme == MapZoneTheme::Dark && !_allowDarkTheme) || (!force && theme == _zoneTheme)) return;
    _zoneTheme = theme;
    if (_shade) _shade->SetActive(theme == MapZoneTheme::Dark);
}

const MapZone::ThemeRenderers& MapZone::GetThemeRenderers() {
    // Built on the first call and then kept, so it reflects the skins that were selected and the
    // materials in use at that time.
    if (_themeRenderers) return *_themeRenderers;
    ThemeRenderers& all = _themeRenderers.emplace();
    const auto add = [&all](const std::vector<engine::Renderer*>& renderers) {
        // A renderer that is found twice keeps its first entry.
        for (engine::Renderer* renderer : renderers) all.emplace(renderer, renderer->Materials);
    };
    for (const auto& object : _mapObjects)
        if (const auto skinned = engine::As<SkinnedMapObject>(object); skinned && skinned->SelectedSkin())
            add(skinned->SelectedSkin()->GetRenderers(false));
    for (const auto& part : _environment) add(part->AllBelow<engine::Renderer>());
    return all;
}

REGISTER_TYPE(MapZone)

}  // namespace home

/*
 * Runs a home's map by tying the scene's zones, items, camera and input to the home's record and
 * settings. Initialize must come first, because nearly all the other methods use what it stores.
 * Two lists then drive the look-ups: _mapZones holds the zones named by the settings, and
 * _progressionZones holds those with a turn, where a zone's index is its position. Clicks on zones
 * and objects are raised again as the map's own events. Camera requests go to the scroll area, and
 * progress is written straight into the shared record.
 */
#include "meta/home/map/HomeMap.h"

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/data/Types.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "game/core/analytics/AnalyticsHelper.h"
#include "game/core/data/GameSaveData.h"
#include "game/level/items/input/UserInputController.h"
#include "meta/city/characters/CustomerController.h"
#include "meta/city/characters/NavigationController.h"
#include "meta/events/SpecialEventsController.h"
#include "meta/home/characters/MapCharactersController.h"
#include "meta/home/data/HomeData.h"
#include "meta/home/data/HomeSettings.h"
#include "meta/home/map/HomeMapItems.h"
#include "meta/home/map/MapScrollArea.h"
#include "meta/home/map/buttons/MapObjectButtonAnchor.h"
#include "meta/home/map/buttons/MapZoneButtonAnchor.h"
#include "meta/home/map/objects/SkinnedMapObject.h"
#include "meta/home/map/points/MapPoints.h"
#include "meta/home/map/points/MapPointsController.h"
#include "meta/home/screen/HomeScreen.h"

#include <ranges>

namespace home {

void HomeMap::Initialize(engine::Canvas& canvas, engine::RectTransform& surface,
                         city::NavigationController& navigationController, std::shared_ptr<HomeData> data,
                         std::shared_ptr<HomeSettings> settings) {
    // The zones' button anchors are given this surface in InitializeZones, so it has to be filled
    // before that.
    _surface = {.Camera = _camera, .Canvas = &canvas, .Rect = &surface};
    _navigationController = &navigationController;
    _data = std::move(data);
    _settings = std::move(settings);
    // The level of the saved points counts as already reported, so only a level gained from now on
    // is tracked.
    _level = _settings->GetLevel(_data->ExperiencePoints);
    // A light texture listed in two pairs makes AddTextures throw, which ends Initialize before
    // any zone is set up.
    for (const TexturesPair& pair : _texturesPairs) _materialsCache.AddTextures(*pair.LightTexture, *pair.DarkTexture);
    _mapPoints->Initialize(*this);
    _mapPointsController->Initialize(*_camera);
    InitializeZones();
    if (_charactersController) _charactersController->Initialize(*this, navigationController);
    _items = &Add<HomeMapItems>();
    // Load walks MapZones() and asks the first zone for its cleaning step, so the zones must be
    // initialized and sorted by now.
    _items->Load(*this);
    // Input is connected last, when what a tap can reach has been set up.
    _scroll->Gesture().Click.Add(this, &HomeMap::OnClick);
    _gameplayUserInput->DoubleTap.Add(this, &HomeMap::OnDoubleTap);
}

// Matches the scene with the settings. If the settings name A, X (an extra zone) and B, and the
// scene holds B, C, X and A, then A gets index 0, X gets -1 and B gets 1. C becomes a dead zone,
// and _mapZones ends up as A, X, B.
void HomeMap::InitializeZones() {
    // A list filled in the scene is used as it is; otherwise the map collects its zones itself,
    // inactive ones included.
    if (_mapZones.empty())
        for (MapZone* zone : Owner().AllBelow<MapZone>(true)) _mapZones.emplace_back(zone);
    Zones living;
    for (const MapZoneSettings* settings : _settings->GetMapZoneSettingsInOrder()) {
        // This searches _mapZones, so the full list has to stay in place until the loop is over.
        MapZone* zone = GetZoneByID(settings->ZoneId);
        if (!zone) {
            engine::Log::Warning("The home's scene has no zone '" + settings->ZoneId + "'", this);
            continue;
        }
        // The size before the zone is added equals the position it is about to get.
        // GetNextZoneInProgression relies on that match.
        InitializeZone(*zone, settings->IsExtraZone ? -1 : static_cast<int>(_progressionZones.size()), *settings);
        if (!settings->IsExtraZone) _progressionZones.emplace_back(zone);
        living.emplace_back(zone);
    }
    // Zones initialized above already know their map, which is what IsInitialized tests, so only
    // the unnamed ones are left here.
    for (const auto& zone : _mapZones)
        if (!zone->IsInitialized()) zone->InitializeDeadZone(*this);
    // From here on, searches and pins no longer reach the dead zones.
    _mapZones = std::move(living);
}

void HomeMap::InitializeZone(MapZone& zone, int zoneIndex, const MapZoneSettings& settings) {
    zone.Initialize(*this, zoneIndex, settings);
    zone.ButtonClicked.Add(this, [this](MapZone& clicked) { MapZoneButtonClicked(clicked); });
    // An empty object list is filled by zone.Initialize, so the objects can only be connected
    // after it.
    for (const auto& object : zone.MapObjects())
        object->ButtonClicked.Add(this, [this](MapObject& clicked) { MapObjectButtonClicked(clicked); });
}

engine::Camera* HomeMap::Camera() const { return _camera.Get(); }
engine::Canvas& HomeMap::Canvas() const { return *_surface.Canvas; }
engine::RectTransform& HomeMap::Surface() const { return *_surface.Rect; }
MapPoints& HomeMap::Points() const { return *_mapPoints; }
MapCharactersController& HomeMap::Characters() const { return *_charactersController; }
city::NavigationController& HomeMap::NavigationController() const { return *_navigationController; }

// Zones and objects.

MapZone* HomeMap::GetZoneByID(const std::string& id) const {
    for (const auto& zone : _mapZones)
        if (zone->Id() == id) return zone.Get();
    return nullptr;
}

// If two objects share an ID, the one in the earlier zone wins.
MapObject* HomeMap::GetObject(const std::string& id) const {
    for (const auto& zone : _mapZones)
        for (const auto& object : zone->MapObjects())
            if (object->Id() == id) return object.Get();
    return nullptr;
}

MapZone& HomeMap::GetLastZoneInProgression() const {
    if (_progressionZones.empty()) throw engine::InvalidOperation("Home '" + _id + "' has no progression zones");
    return *_progressionZones.back();
}

MapZone* HomeMap::GetLastActiveZoneInProgression() const {
    // Searching from the back means that a closed zone between two open ones doesn't matter: open,
    // closed, open gives the third.
    for (const auto& zone : _progressionZones | std::views::reverse)
        if (zone->IsActive()) return zone.Get();
    return nullptr;
}

MapZone* HomeMap::GetNextZoneInProgression(const MapZone* zone) const {
    // Extra zones have index -1 and therefore no successor.
    if (zone && zone->ZoneIndex() < 0) return nullptr;
    // With three zones, null gives 0 and so the first zone, index 1 gives the last one, and index
    // 2 gives 3, which is out of range and answers null.
    const std::size_t next = zone ? static_cast<std::size_t>(zone->ZoneIndex()) + 1 : 0;
    return next < _progressionZones.size() ? _progressionZones[next].Get() : nullptr;
}

MapObject* HomeMap::GetNextAvailableObject(bool inLastActiveZoneOnly) const {
    if (inLastActiveZoneOnly) {
        const MapZone* zone = GetLastActiveZoneInProgression();
        return zone ? zone->GetNextAvailableObject() : nullptr;
    }
    // Unlike the branch above, this goes on to earlier zones when a later one has nothing to
    // offer, and it includes active extra zones.
    for (const auto& zone : _mapZones | std::views::reverse)
        if (MapObject* object = zone->IsActive() ? zone->GetNextAvailableObject() : nullptr) return object;
    return nullptr;
}

void HomeMap::ShowBoxes() { _items->ShowBoxes(); }
game::Box* HomeMap::GetBoxToFocusOn() const { return _items->GetBoxToFocusOn(); }

// Progress.

int HomeMap::ExperiencePoints() const { return _data->ExperiencePoints; }

void HomeMap::IncreaseExperiencePoints(int value) {
    _data->ExperiencePoints += value;
    const int level = _settings->GetLevel(_data->ExperiencePoints);
    // The exchange stores the new level and compares the old one. Points that lift the home from
    // level 2 to 4 are tracked once, as 4.
    if (std::exchange(_level, level) != level) game::AnalyticsHelper::TrackHomeLevelUp(level);
}

bool HomeMap::IncreaseProgressionStep() {
    // The index may grow to the number of steps, which stands for a finished progression: with 5
    // steps, 4 still becomes 5, and the next call returns false.
    if (_data->ProgressionStepIndex >= std::ssize(_settings->Progression)) return false;
    ++_data->ProgressionStepIndex;
    return true;
}

void HomeMap::OnObjectPurchased(SkinnedMapObject& object, bool wasPurchased) {
    // The negated view direction points from the map back to the camera. Tidying happens whether
    // or not anything was bought.
    _items->TidyAround(object, -_camera->GetTransform().Forward());
    if (auto* events = events::SpecialEventsController::Instance()) events->UnlockNextSpecialEventIfNeededAndPossible();
    if (HomeScreen* screen = HomeScreen::Find()) screen->OnObjectModifierClosed(object, wasPurchased);
    // Listeners hear of real purchases only, after the items have been tidied and the screen has
    // been told.
    if (wasPurchased) ObjectPurchased(*this, object);
    // The increment stands left of &&, so the counter rises with each call, and only the map's
    // first call can track the step.
    if (_purchasesCounter++ == 0 && game::GameSaveData::Instance()->CompletedLevelsCount() == 1)
        game::AnalyticsHelper::TrackTutorialStep("house_floor");
}

// The view.

bool HomeMap::Interactable() const { return _scroll->IsInteractable(); }

void HomeMap::SetInteractable(bool interactable) {
    // Double taps come from the gameplay input, while clicks come from the scroll area, so both
    // have to be switched together.
    _gameplayUserInput->SetEnabled(interactable);
    _scroll->SetInteractable(interactable);
}

void HomeMap::SnapTo(const engine::Vector3& position, bool animate, float delay) {
    _scroll->SnapTo(position, animate, delay);
}

void HomeMap::SnapTo(const engine::Component* target, bool animate, float delay) {
    if (target) SnapTo(target->GetTransform().Position(), animate, delay);
}

void HomeMap::SnapTo(const city::CustomerController& character, bool animate, float delay) {
    SnapTo(character.GetTransform().Position() + Characters().CustomerSnappingOffset(), animate, delay);
}

// The object must have a button anchor; SnapToNextAvailableObject checks that before it calls
// this.
void HomeMap::SnapToPin(const MapObject& object, bool animate, float delay) {
    constexpr float maxShift = 6;  // about half of the view's half width, so the pin stays well on the screen
    const engine::Vector3 pin = object.ButtonAnchor()->GetTransform().Position();
    const MapZoneButtonAnchor* middle = object.MapZone() ? object.MapZone()->ButtonAnchor() : nullptr;
    // If the pin is 10 units from the room's middle, the view stops 6 units from the pin; if it is
    // 4 units away, the view goes to the middle itself.
    SnapTo(middle ? MoveTowards(pin, middle->GetTransform().Position(), maxShift) : pin, animate, delay);
}

void HomeMap::SnapToNextAvailableObject(bool animate, float delay) {
    const MapObject* object = GetNextAvailableObject(true);
    // An object without an anchor is shown by its own position. Without any object, null is passed
    // on and the camera stays where it is.
    if (object && object->ButtonAnchor())
        SnapToPin(*object, animate, delay);
    else
        SnapTo(object, animate, delay);
}

float HomeMap::Zoom() const { return _scroll->Zoom(); }
void HomeMap::ZoomTo(float value, bool animate) { _scroll->ZoomTo(value, animate); }
void HomeMap::Follow(engine::Transform& target, float duration) { _scroll->Follow(target, duration); }
void HomeMap::Follow(const city::CustomerController& character, float duration) {
    _scroll->Follow(character.GetTransform(), Characters().CustomerSnappingOffset(), duration);
}
void HomeMap::CancelFollowing() { _scroll->CancelFollowing(); }

/// A tap on a character sends the characters walking.
void HomeMap::OnClick(engine::PointerData& pointer) {
    if (!Interactable() || pointer.ClickCount != 1 || pointer.Dragged) return;
    // Not only the nearest hit: somebody in the bath or at the table is inside that furniture's collider.
    for (const auto& hit : engine::Physics::RaycastAll(_camera->ScreenRay(pointer.Position), 100))
        if (hit.Collider->Owner().Tag() == "Character") return Characters().ForceToMovePlayer();
}

void HomeMap::OnDoubleTap(engine::Vector2) {
    // With limits of 1 and 2, a zoom of 1.4 gives 0.4 and goes to the maximum, while 1.5 gives
    // exactly 0.5 and goes to the minimum.
    const bool isFar = engine::InverseLerp(_scroll->MinZoom(), _scroll->MaxZoom(), Zoom()) < 0.5f;
    ZoomTo(isFar ? _scroll->MaxZoom() : _scroll->MinZoom(), true);
}

// Pins.

void HomeMap::SetObjectButtonsMode(MapObjectButtonsMode mode) {
    // Setting the current mode again does nothing; call ShowAvailableButtons to refresh the pins
    // within a mode.
    if (mode != _objectButtonsMode) ShowAvailableButtons(mode, true);
}

void HomeMap::ShowAvailableButtons(MapObjectButtonsMode mode, bool animate) {
    // Remembered so that the overload without a mode can refresh the same kind of pins later.
    _objectButtonsMode = mode;
    for (const auto& zone : _mapZones) {
        // A zone's own pin appears only while the zone is closed and the mode is Normal.
        if (!zone->IsActive() && mode == MapObjectButtonsMode::Normal)
            zone->ShowZoneButton(animate);
        else
            zone->HideZoneButton(animate);
        // ShowObjectButtons returns at once for a closed zone and leaves old pins standing, so
        // those need the explicit hiding below.
        if (zone->IsActive())
            zone->ShowObjectButtons(mode, animate);
        else
            zone->HideAllObjectButtons(animate);
    }
}

// Ignores the mode and whether zones are open, and leaves the stored mode as it was.
void HomeMap::ShowAllButtons(bool animate) {
    for (const auto& zone : _mapZones) {
        zone->ShowZoneButton(animate);
        zone->ShowAllObjectButtons(animate);
    }
}

// The stored mode survives, so ShowAvailableButtons(animate) can bring the same pins back.
void HomeMap::HideAllButtons(bool animate) {
    for (const auto& zone : _mapZones) {
        zone->HideZoneButton(animate);
        zone->HideAllObjectButtons(animate);
    }
}

REGISTER_TYPE(HomeMap)

}  // namespace home

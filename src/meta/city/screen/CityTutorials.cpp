/*
 * Shows and retires the one-shot tutorials of the city screens. Each subclass only fills a Setup
 * with a save flag, an order, a delay and the targets, and the base does the rest. ShowTutorial
 * moves and freezes the map, then binds the shade and the hand to the button; DismissTutorial
 * clears the flag, hides both and frees the map. The flag in the save is the only record of
 * whether a tutorial is still due.
 */
#include "meta/city/screen/CityTutorials.h"

#include "engine/ui/layout/RectTransform.h"
#include "game/hud/tutorials/ClickTutorial.h"
#include "game/hud/tutorials/TutorialController.h"
#include "game/hud/tutorials/TutorialShade.h"
#include "meta/city/buildings/Building.h"
#include "meta/city/map/CityMap.h"
#include "meta/city/map/MapObject.h"

namespace city {

using game::TutorialController;
using game::TutorialsData;

CityTutorialBase::CityTutorialBase(Setup setup) : _setup(std::move(setup)) {}
CityTutorialBase::~CityTutorialBase() = default;

// The flag is a pointer to a member of TutorialsData, so every subclass has to set it; the null
// default can't be read through.
bool CityTutorialBase::IsPending() const { return game::GameSaveData::Instance()->Tutorials().*_setup.Flag; }

void CityTutorialBase::ShowTutorial() {
    // Without a button there is nothing to point at. Returning before the map is touched keeps it
    // from being frozen with no tutorial on it.
    if (!IsPending() || !_setup.Button) return;
    if (_setup.Map) {
        _setup.Map->SnapTo(_setup.Place.Get(), true);
        _setup.Map->SetInteractable(false);
    }
    // A target on the map gets the hand 20 above the button's origin, a button of the screen
    // itself 60 below it.
    const engine::Vector3 handOffset{0, _setup.Place ? 20.0f : -60.0f, 0};
    TutorialController::Current().Shade().ShowBindedToRectTransform(*_setup.Button, _setup.Delay);
    TutorialController::Current().ClickTutorial().ShowBindedToUiObject(*_setup.Button, handOffset, _setup.Delay);
}

void CityTutorialBase::DismissTutorial() {
    // A second dismissal stops here, so it neither hides a tutorial shown later by someone else
    // nor frees a map that was frozen for another reason.
    if (!IsPending()) return;
    game::GameSaveData::Instance()->Tutorials().*_setup.Flag = false;
    TutorialController::Current().HideAll();
    // The player may stay on this screen, after declining an offer for example.
    if (_setup.Map) _setup.Map->SetInteractable(true);
}

// A target without a button anchor leaves Button null, and ShowTutorial then does nothing.
CityPinTutorial::CityPinTutorial(CityMap& map, const MapObject& target)
    : CityTutorialBase({.Order = 10,
                        .Flag = &TutorialsData::TapToPin,
                        .Delay = 0.5f,
                        .Map = &map,
                        .Place = &target.GetTransform(),
                        .Button = target.ButtonAnchor() ? target.ButtonAnchor()->ButtonTransform() : nullptr}) {}

CityHomeTutorial::CityHomeTutorial(CityMap& map, const engine::Transform& homeButton)
    : CityTutorialBase({.Flag = &TutorialsData::TapToHome, .Delay = 1, .Map = &map, .Button = &homeButton}) {}

CityPlayTutorial::CityPlayTutorial(CityMap& map, const engine::Transform& playButton)
    : CityTutorialBase({.Flag = &TutorialsData::TapToStart, .Map = &map, .Button = &playButton}) {}

CityEventPlayTutorial::CityEventPlayTutorial(const engine::Transform& playButton)
    : CityTutorialBase({.Flag = &TutorialsData::SpecialEventTapToStart, .Button = &playButton}) {}

CityBuildingTutorial::CityBuildingTutorial(CityMap& map, const Building& target)
    : CityTutorialBase({.Order = 100,
                        .Flag = &TutorialsData::TapToBuilding,
                        .Delay = 1,
                        .Map = &map,
                        .Place = &target.GetTransform(),
                        .Button = target.BuildingAnchor().RectTransform()}) {}

CityEventTutorial::CityEventTutorial(CityMap& map, const Building& target)
    : CityTutorialBase({.Order = 150,
                        .Flag = &TutorialsData::SpecialEventTapToBuilding,
                        .Delay = 1,
                        .Map = &map,
                        .Place = &target.GetTransform(),
                        .Button = target.BuildingAnchor().RectTransform()}) {}

}  // namespace city

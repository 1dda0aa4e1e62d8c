/*
 * Links a building's saved unlock state to its button on the map. The unlocked ids live in the
 * save data, the anchor shows the button, and a click on it comes out as EnteredTo. Initialize
 * sets up the anchor before it tries the unlock, because that may show the button at once.
 */
#include "meta/city/buildings/Building.h"

#include "engine/core/Errors.h"
#include "engine/data/Types.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"

namespace city {

void Building::Initialize(events::SpecialEventsController& eventsController, const meta::MapSurface& surface) {
    _buttonAnchor->Initialize(_id, eventsController, surface);
    _buttonAnchor->ButtonClicked.Add(this, [this] { EnteredTo(*this); });
    TryUnlockBuilding();
}

void Building::TryUnlockBuilding() {
    if (game::GameSaveData::Instance()->UnlockedBuildings.contains(_id)) _buttonAnchor->Show(true);
}

void Building::UnlockBuilding() {
    game::GameSaveData::Instance()->UnlockedBuildings.insert(_id);
    _buttonAnchor->Show(true);
}

const BuildingSettings& Building::BuildingSettings() const {
    // Looked up at first use and then kept. A failed lookup leaves the pointer null, so the next
    // call searches again.
    if (!_buildingSettings) _buildingSettings = game::GameSettings::Instance().FindBuildingSettings(_id);
    if (!_buildingSettings) throw engine::InvalidOperation("There are no settings for the building '" + _id + "'.");
    return *_buildingSettings;
}

REGISTER_TYPE(Building)

}  // namespace city

#pragma once

#include "engine/core/Event.h"
#include "engine/data/EnumNames.h"
#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "meta/city/buildings/BuildingButtonAnchor.h"
#include "meta/city/data/BuildingSettings.h"

#include <memory>
#include <string>

namespace city {

enum class BuildingType { None, FirstHome, NightClub };
ENUM_NAMES(BuildingType, None, FirstHome, NightClub)

/// A special place on the city map. It unlocks for good after a number of completed levels, and from then on shows a
/// button through which the player enters. The city screen runs the unlock pass and handles the entry.
class Building final : public engine::Component {
public:
    engine::Event<Building&> EnteredTo;

    /// Shows the button at once if the save has the building unlocked.
    void Initialize(events::SpecialEventsController& eventsController, const meta::MapSurface& surface);
    void TryUnlockBuilding();
    void UnlockBuilding();

    const std::string& Id() const { return _id; }
    BuildingType Type() const { return _type; }
    BuildingButtonAnchor& BuildingAnchor() const { return *_buttonAnchor; }
    /// Throws InvalidOperation when the settings don't know the building.
    const city::BuildingSettings& BuildingSettings() const;

private:
    std::string _id;
    BuildingType _type = BuildingType::None;
    engine::Ref<BuildingButtonAnchor> _buttonAnchor;
    mutable std::shared_ptr<city::BuildingSettings> _buildingSettings;

    FIELDS(Building, _id, _type, _buttonAnchor)
};

}  // namespace city

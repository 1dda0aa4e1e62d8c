#pragma once

#include "engine/assets/Asset.h"
#include "engine/core/Event.h"
#include "engine/data/FieldMacros.h"
#include "meta/city/buildings/BuildingButton.h"
#include "meta/map/SurfaceAnchor.h"

#include <string>

namespace city {

/// The point over which a building's button floats. Creates the button at the first show, and keeps it.
class BuildingButtonAnchor final : public meta::SurfaceAnchor {
public:
    engine::Event<> ButtonClicked;

    void Initialize(std::string buildingId, events::SpecialEventsController& eventsController,
                    const meta::MapSurface& surface);
    /// Does nothing before Initialize.
    void Show(bool animate);
    void Hide(bool animate);
    /// The button's rectangle; null before the first show.
    engine::RectTransform* RectTransform() const { return _button ? &_button->RectTransform() : nullptr; }

protected:
    void UpdatePosition() override;

private:
    engine::Asset<BuildingButton> _buttonTemplate;
    engine::Ref<BuildingButton> _button;
    std::string _buildingId;
    engine::Ref<events::SpecialEventsController> _eventsController;

    FIELDS(BuildingButtonAnchor, _buttonTemplate)
};

}  // namespace city

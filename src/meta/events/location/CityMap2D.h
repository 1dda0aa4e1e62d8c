#pragma once

#include "engine/assets/Asset.h"
#include "engine/core/Event.h"
#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "engine/scene/Transform.h"
#include "engine/tween/Sequence.h"
#include "engine/ui/CanvasGroup.h"
#include "meta/events/elements/pins/Map2DObject.h"
#include "meta/events/location/SpecialEventLocation.h"

#include <memory>
#include <vector>

namespace events {

/// A drawn map of an event's location with one pin for each level: an alternative to the strip. It follows timed
/// unlocks by itself.
class CityMap2D final : public engine::Component {  ///< unused
public:
    engine::Event<CityMap2D&, Map2DObject&> MapObjectSelected;

    /// Builds the pins from the location's snapshot. Anchors beyond the last level stay empty.
    void Initialize(std::shared_ptr<SpecialEventLocation> location);
    /// Animates the pins, one after another, to the location's snapshot.
    engine::Sequence UpdateMap();

    bool IsInteractable() const { return _canvasGroup->IsInteractable(); }
    void SetInteractable(bool interactable) { _canvasGroup->SetInteractable(interactable); }

private:
    /// Hands the pin its data, and gives the state that it should show.
    Map2DObjectStateType Configure(Map2DObject& pin, int levelIndex) const;

    engine::Ref<engine::CanvasGroup> _canvasGroup;
    engine::Asset<Map2DObject> _mapObjectTemplate;
    engine::Ref<engine::Transform> _mapPinsRoot;  ///< its children are the anchors, in level order
    std::shared_ptr<SpecialEventLocation> _specialEventLocation;
    std::vector<engine::Ref<Map2DObject>> _mapPins;

    FIELDS(CityMap2D, _canvasGroup, _mapObjectTemplate, _mapPinsRoot)
};

}  // namespace events

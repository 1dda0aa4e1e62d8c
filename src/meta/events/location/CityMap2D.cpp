/*
 * Clones a pin under each anchor that has a level, and turns the location's state into pin states.
 * Setting up switches the pins at once, while later updates animate them; both go through
 * `Configure`, so a pin's data is renewed before its state is chosen. Taps are passed on with the
 * map and the pin.
 */
#include "meta/events/location/CityMap2D.h"

#include "engine/data/Types.h"
#include "engine/scene/SceneObject.h"
#include "game/core/data/GameSaveData.h"
#include "meta/events/EventViews.h"
#include "meta/events/location/EventScreenLevelsMap.h"

#include <algorithm>
#include <utility>

namespace events {

using engine::Sequence;

void CityMap2D::Initialize(std::shared_ptr<SpecialEventLocation> location) {
    _specialEventLocation = std::move(location);
    const SpecialEventLocationSettings& settings = _specialEventLocation->Settings();
    // With 5 anchors and 3 levels this makes 3 pins; with 3 anchors and 5 levels the last two
    // levels get none.
    for (int i = 0; i < std::min(_mapPinsRoot->ChildCount(), settings.GetLevelsCount()); ++i) {
        Map2DObject& pin = engine::Clone(*_mapObjectTemplate, &_mapPinsRoot->Child(i).Owner());
        pin.LinkedLevelSettings = settings.FindLevelSettings(i)->Level;
        pin.ObjectClicked.Add(this, [this](Map2DObject& clicked) { MapObjectSelected(*this, clicked); });
        pin.SetState(Configure(pin, i));
        _mapPins.emplace_back(&pin);
    }
    _specialEventLocation->LevelUnlocked.Add(this, [this](auto&) { UpdateMap(); });
}

Map2DObjectStateType CityMap2D::Configure(Map2DObject& pin, int levelIndex) const {
    const SpecialEventLocation& location = *_specialEventLocation;
    pin.ApplyConfig({.characterIcon = EventViews::HostIcon(location),
                     .starsCount = game::GameSaveData::Instance()->GetLevelStars(location.GetLevelId(levelIndex)),
                     .nextLevelUnlockDateTime = location.StateData().nextLevelUnlockDateTime});
    return EventScreenLevelsMap::GetElementStateType(levelIndex, location.StateData());
}

Sequence CityMap2D::UpdateMap() {
    Sequence update = Sequence::New().Wait(0.5f);
    int index = 0;
    // A pin's position in `_mapPins` is its level index, because `Initialize` added them in that
    // order. Empty transitions are left out.
    for (const auto& pin : _mapPins)
        if (const Sequence transition = pin->TrySetStateAnimated(Configure(*pin, index++))) update.Append(transition);
    return update.SetUnscaled().SetId(this).LinkTo(this);
}

REGISTER_TYPE(CityMap2D)

}  // namespace events

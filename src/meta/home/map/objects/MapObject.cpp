/*
 * Ties an object of a zone to its progression step, its saved unlock state and its pin. Initialize
 * has to run first, as SetUnlocked and the pin's look use the data, price and state that it reads.
 */
#include "meta/home/map/objects/MapObject.h"

#include "engine/data/Types.h"
#include "game/core/effects/VfxTyped.h"
#include "meta/home/data/HomeData.h"
#include "meta/home/data/HomeSettings.h"
#include "meta/home/map/HomeMap.h"
#include "meta/home/map/MapZone.h"
#include "meta/home/map/buttons/MapObjectButtonAnchor.h"
#include "meta/home/map/points/MapPoint.h"

#include <algorithm>

namespace home {

void MapObject::Initialize(home::MapZone& zone) {
    _zone = &zone;
    const HomeMap& map = zone.Map();
    _data = map.Data();
    const HomeSettings& settings = *map.Settings();
    _progressionStepIndex = settings.GetObjectProgressionStepIndex(_id);
    // A negative index means that the settings have no step for this object; reward, price and
    // unlock state then keep their initial values.
    if (_progressionStepIndex >= 0) {
        _experiencePointsReward = settings.GetObjectProgressionStep(_id)->ExperiencePoints();
        _unlockPrice = settings.GetPinUnlockPrice(_progressionStepIndex);
        const MapObjectData* record = _data->GetObjectData(_id);
        // An object without a saved record counts as locked.
        _isUnlocked = record && record->IsUnlocked;
    }
    if (_buttonAnchor) {
        _buttonAnchor->Initialize(map.PinSurface());
        _buttonAnchor->Click.Add(this, &MapObject::OnButtonClicked);
    }
}

std::string MapObject::NameKey() const {
    std::string name = _id.empty() ? "unknown" : _id;
    // An id "a/b" gives "a-b_name_key", and an empty id gives "unknown_name_key".
    std::ranges::replace(name, '/', '-');
    return name + "_name_key";
}

MapZone* MapObject::MapZone() const { return _zone.Get(); }
engine::Vector3 MapObject::FxPosition() const { return GetTransform().Position() + _fxOffset; }

// Changes the cached flag and the saved record together, so the pin's next look and the next
// Initialize agree.
void MapObject::SetUnlocked() {
    _isUnlocked = true;
    _data->GetObjectData(_id, true)->IsUnlocked = true;
}

void MapObject::ShowButton(bool animate, bool clampToScreenIfAllowed) {
    if (!_buttonAnchor) return;
    _buttonAnchor->ClampToScreenIfAllowed = clampToScreenIfAllowed;
    // The look is chosen after Show, since the anchor ignores it until the pin exists, and only
    // when Show returns true.
    if (_buttonAnchor->Show(animate)) ShowButtonImpl(*_buttonAnchor);
}

void MapObject::HideButton(bool animate) {
    if (_buttonAnchor) _buttonAnchor->Hide(animate);
}

void MapObject::ShowButtonImpl(MapObjectButtonAnchor& anchor) {
    if (_isUnlocked)
        anchor.SetDefaultView();
    else
        anchor.SetLockedView(_unlockPrice);
}

void MapObject::PlayExplosion() const {
    if (game::VfxFactory::Instance()) game::VfxTyped::CreateExplosion(FxPosition(), engine::Vector3::One * 2);
}

REGISTER_TYPE(MapObject)

}  // namespace home

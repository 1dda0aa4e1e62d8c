#pragma once

#include "engine/core/Event.h"
#include "engine/data/FieldMacros.h"
#include "engine/maths/Vector.h"
#include "engine/scene/Component.h"
#include "meta/home/map/buttons/MapObjectButtonAnchor.h"
#include "meta/home/map/points/MapPoint.h"

#include <memory>
#include <string>

namespace home {

class HomeData;
class MapZone;

/// Something in a zone that the player furnishes or repairs. An object that belongs to a progression step carries a
/// pin, which costs stars to unlock.
class MapObject : public engine::Component {
public:
    engine::Event<MapObject&> ButtonClicked;

    /// Called once, by the zone.
    virtual void Initialize(home::MapZone& zone);
    virtual bool IsComplete() const = 0;

    /// "zone/name".
    const std::string& Id() const { return _id; }
    /// The localization key of the object's name.
    std::string NameKey() const;
    /// Null before Initialize.
    home::MapZone* MapZone() const;
    HomeData& Data() const { return *_data; }

    // The object's progression step.
    /// -1 for an object outside the progression.
    int ProgressionStepIndex() const { return _progressionStepIndex; }
    int ExperiencePointsReward() const { return _experiencePointsReward; }
    /// In stars.
    int UnlockPrice() const { return _unlockPrice; }
    bool IsUnlocked() const { return _isUnlocked; }
    /// Records that the pin was paid for; the caller takes the stars.
    void SetUnlocked();

    // The pin. An object without an anchor has none.
    MapObjectButtonAnchor* ButtonAnchor() const { return _buttonAnchor.Get(); }
    void ShowButton(bool animate, bool clampToScreenIfAllowed);
    void HideButton(bool animate);

    // Where the player and the partner stand beside the object; may be null.
    MapPoint* CustomerPoint() const { return _customerPoint.Get(); }
    MapPoint* CustomerPoint2() const { return _customerPoint2.Get(); }
    void SetCustomerPoint2(MapPoint* point) { _customerPoint2 = point; }  ///< unused
    engine::Vector3 FxPosition() const;

protected:
    /// Sets the look of the pin that has just been shown.
    virtual void ShowButtonImpl(MapObjectButtonAnchor& anchor);
    virtual void OnButtonClicked() { ButtonClicked(*this); }
    void PlayExplosion() const;

private:
    std::string _id;
    engine::Ref<MapObjectButtonAnchor> _buttonAnchor;
    engine::Ref<MapPoint> _customerPoint, _customerPoint2;
    engine::Vector3 _fxOffset;  ///< from the object's position to its effects, in world axes

    engine::Ref<home::MapZone> _zone;
    std::shared_ptr<HomeData> _data;
    int _progressionStepIndex = -1;
    int _experiencePointsReward = 0;
    int _unlockPrice = 0;
    bool _isUnlocked = false;

    FIELDS(MapObject, _id, _buttonAnchor, _customerPoint, _customerPoint2, _fxOffset)
};

}  // namespace home

#pragma once

#include "engine/core/Event.h"
#include "engine/data/EnumNames.h"
#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "game/hud/pins/Pin.h"
#include "game/level/stages/Level.h"
#include "meta/events/data/SpecialEventsSettings.h"
#include "meta/home/data/Conversation.h"
#include "meta/home/map/points/MapPoint.h"

#include <memory>
#include <string>

namespace events {

enum class EventCharacterType {
    Event_LevelsMap,  ///< the host of an event with a location
    Event_VipLevel    ///< stands for a VIP customer
};
ENUM_NAMES(EventCharacterType, Event_LevelsMap, Event_VipLevel)

/// A character who waits in a finished room, with a pin overhead while there is something to offer. It sits beside a
/// `PredefinedCustomerController`.
class SpecialEventCharacter final : public engine::Component {
public:
    /// The pin was tapped.
    engine::Event<SpecialEventCharacter&> OfferEvent;

    void StartEventCharacter(const game::Level& level);
    /// Always for a VIP character; for a host, when the event of this level's building is unlocked and may be offered.
    bool IsSpecialEventAvailable() const;
    /// Null for a VIP character, and when no building links the level to an event.
    std::shared_ptr<events::SpecialEventSettings> SpecialEventSettings() const;
    home::Conversation SpecialEventConversation() const;

    void ShowPin();
    void HidePin();
    void ShowPinIfHasEvent();
    game::Pin& Pin() const { return *_pin; }

    const std::string& CharacterID() const;  ///< unused
    EventCharacterType EventType() const { return _eventType; }
    void SetEventType(EventCharacterType type) { _eventType = type; }
    /// Where the player's character stands to talk.
    home::MapPoint& MapPoint() const { return *_mapPoint; }
    void SetMapPoint(home::MapPoint& point) { _mapPoint = &point; }

private:
    bool IsVip() const { return _eventType == EventCharacterType::Event_VipLevel; }

    EventCharacterType _eventType = EventCharacterType::Event_LevelsMap;
    engine::Ref<home::MapPoint> _mapPoint;
    std::string _levelId;
    engine::Ref<game::Pin> _pin;
    bool _enableEvent = false;  ///< the pin is shown

    FIELDS(SpecialEventCharacter, _eventType, _mapPoint)
};

}  // namespace events

#pragma once

#include "engine/core/Event.h"
#include "framework/config/Singleton.h"
#include "meta/events/location/SpecialEvent.h"

#include <memory>
#include <string>

namespace engine {
class Sprite;
}

namespace events {

/// Leads the player through the special event of his save. The game doesn't begin any by itself yet.
class SpecialEventsController final : public framework::Singleton<SpecialEventsController> {
public:
    engine::Event<> ActiveEventChanged;

    /// Goes on with the event of the save, or ends it when its time is up.
    void Initialize();
    /// The one that runs, or none.
    SpecialEvent* ActiveEvent() const { return _activeEvent.get(); }
    /// The same; while the player is still in its city, also one that has ended.
    SpecialEvent* ActualActiveEvent() const { return _activeEvent ? _activeEvent.get() : _cachedActiveEvent.get(); }
    void ClearCachedSpecialEventIfNeeded();

    // Its levels.
    bool IsSpecialEventLevel(const std::string& levelId) const;
    void CompleteEventLocationLevel();

    // Its city.
    /// The player has come to a city, by the name of its scene.
    void LocationLoaded(const std::string& screenName);
    /// He is in the event's city, or on the way there.
    bool IsSpecialEventLocationActive() const;
    /// The same, or on the way out.
    bool IsSpecialEventTransitionActive() const;
    /// What lies behind that city. It will come with the pictures of the event.
    engine::Sprite* LocationBackground() const { return nullptr; }

private:
    void CheckActiveEvent();
    SpecialEventLocation::State LocationState() const;

    std::shared_ptr<SpecialEvent> _activeEvent;
    std::shared_ptr<SpecialEvent> _cachedActiveEvent;
};

}  // namespace events

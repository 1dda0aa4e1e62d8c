#pragma once

#include "engine/scene/Component.h"

#include <string>

namespace events {
class SpecialEventsController;
}

namespace city {

/// The badge on a building's button. It bounces while an unlocked special event is linked with the building.
class BuildingButtonNotification final : public engine::Component {
public:
    void Initialize(std::string buildingId, events::SpecialEventsController& eventsController);
    void SetVisible(bool visible);

protected:
    void OnDestroy() override;

private:
    void UpdateState(bool animated);

    bool _isVisible = false;  ///< the button wants the badge shown
    std::string _buildingId;
    engine::Ref<events::SpecialEventsController> _eventsController;
};

}  // namespace city

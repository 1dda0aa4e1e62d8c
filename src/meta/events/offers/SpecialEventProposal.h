#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/controls/buttons/ZephraButton.h"

#include <string>

namespace events {

/// The HUD icon that keeps a declined offer within reach. It is hidden while the event's pictures are missing.
class SpecialEventProposal final : public engine::Component {
public:
    /// Binds the icon to an unlocked event, and shows how long that would run.
    void Initialize(const std::string& eventId);
    void SetVisible(bool visible, bool animated);

protected:
    void Start() override;
    void OnDestroy() override;

private:
    void Refresh(bool animated);
    void Bounce();
    void ShowOffer();

    engine::Ref<engine::Transform> _container;
    engine::Ref<ui::ZephraButton> _button;
    engine::Ref<engine::Image> _icon;
    engine::Ref<engine::Text> _timer;
    std::string _eventId;
    bool _isVisible = true;

    FIELDS(SpecialEventProposal, _container, _button, _icon, _timer)
};

}  // namespace events

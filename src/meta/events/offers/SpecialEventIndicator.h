#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/controls/buttons/ZephraButton.h"

namespace events {

/// The HUD icon of the running event: it shows the remaining time, and a tap opens or leaves the event's location. It
/// is hidden without an event, and while the event's pictures are missing.
class SpecialEventIndicator final : public engine::Component {
public:
    void SetVisible(bool visible);

protected:
    void Start() override;
    void Update() override;

private:
    void Refresh();

    engine::Ref<engine::SceneObject> _container;
    engine::Ref<ui::ZephraButton> _button;
    engine::Ref<engine::Image> _icon;
    engine::Ref<engine::Text> _timer;
    bool _isVisible = true;

    FIELDS(SpecialEventIndicator, _container, _button, _icon, _timer)
};

}  // namespace events

#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"

namespace engine {
class Button;
}

namespace game {

class VipIndicatorPopup;

/// The subscriber's badge on the HUD. A tap shows or hides the date on which the subscription ends.
class VipIndicator final : public engine::Component {
public:
    bool IsMinimized() const { return _isMinimized; }  ///< unused
    void SetMinimized(bool minimized);
    void SwitchIndicatorState() { SetMinimized(!_isMinimized); }
    void UpdateState();

protected:
    void Start() override;

private:
    engine::Ref<engine::SceneObject> _container;  ///< shown while a subscription is active
    engine::Ref<engine::Button> _button;
    engine::Ref<VipIndicatorPopup> _popup;
    bool _isMinimized = true;

    FIELDS(VipIndicator, _container, _button, _popup)
};

}  // namespace game

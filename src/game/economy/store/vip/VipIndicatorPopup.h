/*
 * Declares the bubble that shows when the subscription ends; it opens and closes with or without
 * animation, and reads the date anew on enabling and in each frame.
 */
#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"

namespace engine {
class Button;
class Transform;
}  // namespace engine
namespace ui {
class LocalizedTextModule;
}

namespace game {

class VipIndicator;

/// The bubble of the VIP indicator, with the subscription's expiry date.
class VipIndicatorPopup final : public engine::Component {
public:
    void Show(bool animated);
    void Hide(bool animated);
    void UpdateExpirationDate();

protected:
    void Awake() override;
    void OnEnable() override { UpdateExpirationDate(); }
    // Polls, so a date that arrives or changes while the bubble is open still gets into it.
    void Update() override { UpdateExpirationDate(); }

private:
    engine::Ref<engine::Transform> _root;
    engine::Ref<VipIndicator> _indicator;
    engine::Ref<engine::Button> _button;
    engine::Ref<ui::LocalizedTextModule> _expirationDate;

    FIELDS(VipIndicatorPopup, _root, _indicator, _button, _expirationDate)
};

}  // namespace game

#pragma once

#include "ui/controls/images/RectHoleImage.h"

namespace game {

/// Darkens everything but one control, and keeps touches from all the rest.
class TutorialShade final : public ui::RectHoleImage {
public:
    /// The hole follows the control, should it move.
    void Show(engine::RectTransform& target);
    void Hide();
    bool AcceptsTouch(engine::Vector2 screenPoint, const engine::Camera* camera) const override;

protected:
    void LateUpdate() override;

private:
    engine::Ref<engine::RectTransform> _target;
};

}  // namespace game

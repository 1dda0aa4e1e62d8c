#pragma once

#include "engine/audio/SoundClip.h"
#include "engine/data/TypeList.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/controls/Button.h"
#include "framework/device/HapticService.h"
#include "ui/controls/IZephraUi.h"

namespace ui {

/// Base of the game's buttons: it plays a click and a haptic tick. Buttons that also move are in ScalableZephraButton.h
/// and SmartZephraButton.h.
class ZephraButton : public engine::Button, public IZephraUi {
public:
    using Companions = engine::TypeList<engine::CanvasGroup>;

    engine::Event<engine::PointerData&> PressedDown;
    engine::Event<engine::PointerData&> GoesUp;

    void OnPointerDown(engine::PointerData& pointer) override;
    void OnPointerUp(engine::PointerData& pointer) override;

    float Alpha() const override;
    void SetAlpha(float alpha) override;
    engine::Transform& GetTransform() const override { return Button::GetTransform(); }

private:
    bool _muteSfx = false;
    engine::Asset<engine::SoundClip> _customSfx;
    framework::HapticFeedbackType _pressDownFeedback = framework::HapticFeedbackType::LightImpact;
    framework::HapticFeedbackType _goesUpFeedback = framework::HapticFeedbackType::SoftLightImpact;
    float _pressTime = 0;

    FIELDS(ZephraButton, _muteSfx, _customSfx, _pressDownFeedback, _goesUpFeedback)
};

/// A button with a press animation. It neither moves nor sounds while it is not interactable.
class MovingZephraButton : public ZephraButton {
public:
    void OnPointerDown(engine::PointerData& pointer) final;
    void OnPointerUp(engine::PointerData& pointer) final;

protected:
    virtual void ShowPressed(bool pressed) = 0;

private:
    bool _isShownPressed = false;
};

}  // namespace ui

#pragma once

#include "engine/tween/LookTweens.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/TransformTweens.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "game/hud/screens/ScreenMotion.h"
#include "ui/animation/UIAnimationExtensions.h"
#include "ui/screens/UIScreen.h"

#include <utility>

namespace game {

/// Base of the shops' screens: a window above a shade. The back button, a tap beside the window and the phone's back
/// key close it; none of them reacts during the entrance or the exit. All of it runs in unscaled time.
template <class TScreen>
class ShopPopup : public ui::UIScreen<TScreen> {
    using Base = ui::UIScreen<TScreen>;

public:
    void OnBackButtonPressed(ui::BackButtonPressedEventArgs& args) override {
        this->CloseOnBackButton(args, _rootContent->IsInteractable());
    }

    void Close() final {
        if (std::exchange(_isClosing, true)) return;
        _entrance.Kill();
        SetInteraction(false);
        OnClosing();
        ui::UIAnimationExtensions::HideCanvasGroup(this->RootCanvasGroup(), 0, StepSeconds);
        engine::Sequence::New()
            .Wait(0.1f)
            .Append(engine::Tweens::Fade(*_shade, 0, StepSeconds))
            .Call(this, [this] { Base::Close(); })
            .SetUnscaled()
            .SetId(this);
    }

protected:
    static constexpr float StepSeconds = 0.2f;

    void Awake() override {
        for (const auto& button : {_backButton, _touchBlocker}) button->Clicked.Add(this, [this] { Close(); });
    }

    /// Call it first in `OnLoaded`. Opens the screen in front of the 3D content of others and fades the shade in.
    void Enter(float shadeAlpha) {
        this->SetPlaneDistance(this->PlaneDistance() - 800);
        Base::OnLoaded();
        SetInteraction(false);
        _entrance = engine::Sequence::New()
                        .Append(engine::Tweens::Fade(*_shade, shadeAlpha, StepSeconds).From(0.0f))
                        .Call(this, [this] { SetInteraction(true); })
                        .SetUnscaled()
                        .SetId(this);
    }
    /// Scales the window up from zero.
    void ShowWindow() {
        _rootContent->SetAlpha(0);
        _rootContent->GetTransform().SetLocalScale(engine::Vector3::Zero);
        ui::UIAnimationExtensions::ShowCanvasGroup(*_rootContent, 0, StepSeconds);
    }

    /// Scales a part of the window up from zero after `delay` seconds.
    void PopIn(const engine::Component& part, float delay) { ScreenMotion::PopIn(this, part, StepSeconds, delay); }
    /// Runs once, when the exit begins.
    virtual void OnClosing() {}
    bool IsClosing() const { return _isClosing; }
    engine::CanvasGroup& Window() const { return *_rootContent; }
    engine::Button& BackButton() const { return *_backButton; }

private:
    void SetInteraction(bool on) {
        _rootContent->SetInteractable(on);
        _backButton->SetInteractable(on);
        _touchBlocker->SetInteractable(on);
    }

    engine::Ref<engine::CanvasGroup> _rootContent;  ///< the window
    engine::Ref<engine::Button> _backButton;
    engine::Ref<engine::Button> _touchBlocker;  ///< fills the screen behind the window
    engine::Ref<engine::Image> _shade;

    engine::Sequence _entrance;
    bool _isClosing = false;

    FIELDS(ShopPopup, _rootContent, _backButton, _touchBlocker, _shade)
};

}  // namespace game

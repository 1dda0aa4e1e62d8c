#pragma once

#include "ui/screens/UIScreen.h"

namespace engine {
class Button;
}
namespace ui {
class RewardedVideoButtonModule;
}

namespace game {

struct FailScreenInput {
    bool ShowSkipButton = false;
    bool ShowInterstitial = true;  ///< after the player has chosen
};

enum class FailScreenResultCode { Restart, Skip };

/// Offers to restart a failed level, or to skip it for a rewarded video.
class FailScreen final : public ui::UIScreen<FailScreen, FailScreenInput, FailScreenResultCode> {
public:
    using ResultCode = FailScreenResultCode;

    void Close() override;

protected:
    void Awake() override;
    void OnLoaded() override;

private:
    void Choose(ResultCode choice);

    engine::Ref<engine::CanvasGroup> _shade;
    engine::Ref<engine::RectTransform> _textHolder;
    engine::Ref<engine::Button> _restartButton;
    engine::Ref<ui::RewardedVideoButtonModule> _skipButton;

    FIELDS(FailScreen, _shade, _textHolder, _restartButton, _skipButton)
};

}  // namespace game

#pragma once

#include "engine/maths/Geometry.h"
#include "ui/controls/images/RectHoleImage.h"
#include "ui/screens/BackButtonController.h"

#include <optional>

namespace game {

struct TutorialShadeParams {
    /// The hole stays at its last place when the target is destroyed.
    engine::Ref<const engine::Transform> Target;
    /// Of a hole around the target's position, in world units. None: the hole is the target's rectangle, if it has one.
    std::optional<engine::Vector2> Size;
    bool TrackingEnabled = true;  ///< the hole follows the target
    float Delay = 0;              ///< unscaled seconds until the shade fades in; it takes touches from the start
    float Margin = -1;            ///< negative: as designed
    float Padding = -1;           ///< negative: as designed
    bool Animate = true;          ///< false: it comes and goes at once, without the delay
};

/// Darkens the screen around a hole. It takes every touch outside the hole, and the back button.
class TutorialShade final : public ui::RectHoleImage, public ui::IBackButtonHandler {
public:
    using Params = TutorialShadeParams;

    /// Starts from a hidden shade, also when one is shown. Without parameters the shade stays hidden.
    void Show(std::optional<Params> parameters);
    void ShowBindedToRectTransform(const engine::Transform& target, float delay = 0, bool tracking = true);
    void ShowBindedToTransform(const engine::Transform& target, engine::Vector2 size, float delay = 0,
                               bool tracking = true);  ///< unused
    /// Frees the back button at once, and the touches when the shade has faded out.
    void Hide();
    void HideImmediate();
    /// The hole is around that target, and the shade has not begun to fade out.
    bool IsShownAround(const engine::Transform& target) const;
    const engine::Transform* Target() const { return _params ? _params->Target.Get() : nullptr; }

    bool AcceptsTouch(engine::Vector2 screenPoint, const engine::Camera* camera) const override;
    void OnBackButtonPressed(ui::BackButtonPressedEventArgs& args) override;

protected:
    void LateUpdate() override;
    void OnDestroy() override;

private:
    struct Design {
        float Alpha, Margin, Padding;
    };

    void RememberDesign();
    void UpdateHole();
    void TakeBackButton(bool take);
    /// Ends the fade and frees the back button.
    void Release();

    std::optional<Params> _params;
    std::optional<Design> _design;
    bool _isFadingOut = false;
    bool _takesBackButton = false;
};

}  // namespace game

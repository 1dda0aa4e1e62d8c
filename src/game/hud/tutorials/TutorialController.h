#pragma once

#include "engine/core/Vector.h"
#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"

namespace engine {
class Camera;
class Canvas;
class RectTransform;
}  // namespace engine

namespace game {

class ClickTutorial;
class SlideTutorial;
class TutorialShade;

/// The overlay with which all tutorials point at things. The game manager holds the only one.
///
/// - The **shade** darkens the screen around a hole, and lets touches through the hole only.
/// - The **tapping hand** presses on a spot; the **sliding hand** glides from one spot to another.
/// - The **surface** is the overlay's own rectangle. Hands stand at its local points, and project their targets onto
///   it anew every frame.
///
/// Whoever starts a tutorial shows the parts it needs; every flow that leaves a place calls `HideAll`. Everything here
/// runs in unscaled time. While a screen covers the shade's target, the overlay is neither drawn nor touched.
///
///     tutorials.HideAll();
///     tutorials.Shade().ShowBindedToRectTransform(button.Rect());
///     tutorials.ClickTutorial().ShowBindedToUiObject(button.Rect(), {0, -40, 0}, 0.5f);
class TutorialController final : public engine::Component {
public:
    /// Projects targets in the world: the camera of the room or map in view.
    engine::Ref<engine::Camera> GameCamera;

    /// The game manager's overlay.
    static TutorialController& Current();

    engine::Canvas& Canvas() const;
    engine::RectTransform& Surface() const;
    TutorialShade& Shade() const;
    game::ClickTutorial& ClickTutorial() const;
    game::SlideTutorial& SlideTutorial() const;

    /// An invisible overlay keeps what it shows, and goes on with it when it is visible again.
    bool Visible() const { return Owner().IsActive(); }
    void SetVisible(bool visible) { Owner().SetActive(visible); }
    /// The shade fades out; the hands vanish at once.
    void HideAll();
    void HideAllImmediate();

    /// Where `surface` covers a point that `camera` sees; (0, 0) when it doesn't.
    static engine::Vector2 WorldToSurfacePoint(const engine::Vector3& point, const engine::Camera* camera,
                                               const engine::Canvas& canvas, const engine::RectTransform& surface);
    // The same for a point of the room or map, and of the user interface. No surface: the overlay's own.
    static engine::Vector2 GameCameraToSurfacePoint(const engine::Vector3& point,
                                                    const engine::RectTransform* surface = nullptr);
    static engine::Vector2 UiToSurfacePoint(const engine::Vector3& point,
                                            const engine::RectTransform* surface = nullptr);

protected:
    void LateUpdate() override;

private:
    engine::Ref<engine::Canvas> _canvas;
    engine::Ref<TutorialShade> _shade;
    engine::Ref<game::ClickTutorial> _clickTutorial;
    engine::Ref<game::SlideTutorial> _slideTutorial;

    FIELDS(TutorialController, _canvas, _shade, _clickTutorial, _slideTutorial)
};

}  // namespace game

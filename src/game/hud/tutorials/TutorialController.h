#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/maths/Vector.h"
#include "engine/scene/Component.h"

namespace engine {
class Camera;
class Canvas;
class RectTransform;
class Transform;
}  // namespace engine

namespace game {

class ClickTutorial;
class SlideTutorial;
class TutorialShade;

/// The overlay with the hands and the shade that all tutorials use. The game manager holds the only instance.
///
/// - The **shade** darkens the screen around a hole, and lets touches through the hole only.
/// - The **tapping hand** presses on a spot; the **sliding hand** glides from one spot to another.
/// - The **surface** is the overlay's own rectangle. Hands stand at its local points, and project their targets onto
///   it anew every frame.
///
/// Whoever starts a tutorial shows the parts it needs; every flow that leaves a place calls `HideAll`. Everything here
/// runs in unscaled time. While a screen covers what it points at, the overlay is neither drawn nor touched.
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

    /// A hidden overlay keeps its state, and resumes when it is shown again.
    bool Visible() const { return Owner().IsActive(); }
    void SetVisible(bool visible) { Owner().SetActive(visible); }
    /// The shade fades out; the hands vanish at once.
    void HideAll();
    void HideAllImmediate();  ///< unused

    /// A screen lies above the target, such as a store that the player has opened.
    static bool IsCovered(const engine::Transform* target);

    /// Projects a point that `camera` sees onto `surface`; (0, 0) when the projection fails.
    static engine::Vector2 WorldToSurfacePoint(const engine::Vector3& point, const engine::Camera* camera,
                                               const engine::Canvas& canvas, const engine::RectTransform& surface);
    // Shortcuts for the game camera and the UI camera. A null surface means the overlay's own.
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

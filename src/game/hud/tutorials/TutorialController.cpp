/*
 * Gives access to the shade and the two hands, hides them as a group, and projects points seen by
 * other cameras onto the overlay's surface. LateUpdate picks the target of a part that is showing
 * and turns the canvas off while IsCovered finds a screen above it. The projection shortcuts each
 * choose a camera and end in WorldToSurfacePoint.
 */
#include "game/hud/tutorials/TutorialController.h"

#include "engine/data/Types.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/ScreenPoint.h"
#include "game/core/flow/GameManager.h"
#include "game/hud/GameHudManager.h"
#include "game/hud/tutorials/ClickTutorial.h"
#include "game/hud/tutorials/SlideTutorial.h"
#include "game/hud/tutorials/TutorialShade.h"
#include "game/level/stages/Level.h"
#include "ui/screens/BaseUIScreen.h"
#include "ui/screens/UIScreenLayout.h"

namespace game {

using engine::Vector2;
using engine::Vector3;

TutorialController& TutorialController::Current() {
    return engine::Ref<GameManager>(GameManager::Instance())->TutorialController();
}

engine::Canvas& TutorialController::Canvas() const { return *_canvas; }
engine::RectTransform& TutorialController::Surface() const { return RectOf(*this); }
TutorialShade& TutorialController::Shade() const { return *_shade; }
ClickTutorial& TutorialController::ClickTutorial() const { return *_clickTutorial; }
SlideTutorial& TutorialController::SlideTutorial() const { return *_slideTutorial; }

// One target decides for the whole overlay: the shade's first, then the tapping hand's, then the
// start of the slide. Only the canvas is disabled, so this component goes on running and can
// enable it again.
void TutorialController::LateUpdate() {
    const auto* tap = _clickTutorial->CurrentParams();
    const auto* slide = _slideTutorial->CurrentParams();
    _canvas->SetEnabled(!IsCovered(_shade->Owner().IsActive() ? _shade->Target()
                                   : tap                      ? tap->Spot.Target()
                                   : slide                    ? slide->From.Target()
                                                              : nullptr));
}

bool TutorialController::IsCovered(const engine::Transform* target) {
    // The last screen counts as the topmost. With home and store open in that order, a target in
    // home is covered and one in store is not.
    const std::vector<ui::BaseUIScreen*> screens = ui::UIScreenLayout::Screens();
    if (!target || screens.empty()) return false;
    // In a level, a target outside the screens keeps a null owner, which differs from the last
    // screen, so any open screen covers it.
    const ui::BaseUIScreen* own = target->Owner().InParents<ui::BaseUIScreen>();
    if (!own && !Level::Current()) own = screens.front();  // the home's map belongs to the home's screen
    return own != screens.back();
}

void TutorialController::HideAll() {
    _shade->Hide();
    _clickTutorial->Hide();
    _slideTutorial->Hide();
}

void TutorialController::HideAllImmediate() {
    _shade->HideImmediate();
    _clickTutorial->HideImmediate();
    _slideTutorial->HideImmediate();
}

Vector2 TutorialController::WorldToSurfacePoint(const Vector3& point, const engine::Camera* camera,
                                                const engine::Canvas& canvas, const engine::RectTransform& surface) {
    if (!camera) return {};
    // Two cameras take part: the one that sees the point turns it into a screen position, and the
    // canvas's own turns that into a local point of the surface.
    return ScreenToLocal(surface, camera->WorldToScreen(point).XY(), canvas.WorldCamera()).value_or(Vector2::Zero);
}

Vector2 TutorialController::GameCameraToSurfacePoint(const Vector3& point, const engine::RectTransform* surface) {
    const TutorialController& overlay = Current();
    // The camera is destroyed with its room or map, and the next scene may not set another.
    const engine::Camera* camera = overlay.GameCamera ? overlay.GameCamera.Get() : engine::Camera::Main();
    return WorldToSurfacePoint(point, camera, overlay.Canvas(), surface ? *surface : overlay.Surface());
}

Vector2 TutorialController::UiToSurfacePoint(const Vector3& point, const engine::RectTransform* surface) {
    const TutorialController& overlay = Current();
    const engine::Camera* camera = GameManager::Instance()->HudManager().Canvas().WorldCamera();
    return WorldToSurfacePoint(point, camera, overlay.Canvas(), surface ? *surface : overlay.Surface());
}

REGISTER_TYPE(TutorialController)

}  // namespace game

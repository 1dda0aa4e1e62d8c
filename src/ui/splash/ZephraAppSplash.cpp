/*
 * Shows the start-up splashes and fades them out. The base class switches the UI camera to a solid
 * background and later restores it; the derived classes call it first, then fill in their picture
 * or text. Hiding is shared by them all.
 */
#include "ui/splash/ZephraAppSplash.h"

#include "engine/Engine.h"
#include "engine/data/Types.h"
#include "engine/tween/Tween.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/layout/LayoutFitter.h"
#include "ui/screens/UICamera.h"

namespace ui {

REGISTER_TYPE(ZephraAppSplash)
REGISTER_TYPE(DefaultAppSplash)
REGISTER_TYPE(TemporaryAppSplash)

engine::CanvasGroup* ZephraAppSplash::Group() const {
    return _canvasGroup ? _canvasGroup.Get() : Get<engine::CanvasGroup>();
}

void ZephraAppSplash::Show(engine::Sprite*) {
    UICamera* camera = UICamera::Instance();
    if (!camera) return;
    // Hides everything behind the splash.
    _camera = &camera->Camera();
    // Keeps the old mode for HideAndDestroy. Without a UI camera `_camera` stays null, and nothing
    // is restored.
    _cameraClearMode = std::exchange(_camera->ClearMode, engine::ClearMode::SolidColor);
}

void ZephraAppSplash::HideAndDestroy() {
    // Comes before the fade, so that the camera draws its usual background again while the splash
    // grows transparent.
    if (_camera) _camera->ClearMode = _cameraClearMode;
    engine::CanvasGroup* group = Group();
    if (!group) return engine::Destroy(&Owner());
    engine::Tweens::To<&engine::CanvasGroup::Alpha, &engine::CanvasGroup::SetAlpha>(*group, 0, 0.6f)
        .SetEase(engine::Ease::InExpo)
        .SetUnscaled()
        .OnComplete(this, [this] { engine::Destroy(&Owner()); });
}

void DefaultAppSplash::Show(engine::Sprite* picture) {
    ZephraAppSplash::Show(picture);
    if (!_image) return;
    if (picture) _image->SetSprite(picture);
    // Read back from the image, so that without a given picture the one already there sets the
    // ratio. A picture of 2000 by 1000 gives 2; a height of zero gives 0 instead of a division by
    // zero.
    const engine::Sprite* shown = _image->Sprite();
    if (shown && _fitter) _fitter->SetRatio(shown->Size().y > 0 ? shown->Size().x / shown->Size().y : 0);
}

void TemporaryAppSplash::Show(engine::Sprite* picture) {
    ZephraAppSplash::Show(picture);
    if (_projectName) _projectName->SetValue(engine::Engine::Options().ProductName);
}

}  // namespace ui

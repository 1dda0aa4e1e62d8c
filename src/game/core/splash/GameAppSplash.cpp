/*
 * Puts the global logo in place if both image and texture are set, lets the base class show the
 * picture, and only then starts the routine that prepares drawing.
 */
#include "game/core/splash/GameAppSplash.h"

#include "engine/data/Types.h"
#include "engine/render/Drawing.h"
#include "engine/tasks/Routine.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"

namespace game {

static engine::Routine PrepareDrawing() {
    co_yield engine::NextFrame{};  // lets the splash be drawn first
    engine::Drawing::Prepare();
}

void GameAppSplash::Show(engine::Sprite* picture) {
    if (_logo && _globalLogo) _logo->SetTexture(_globalLogo.Get());
    ZephraAppSplash::Show(picture);
    StartRoutine(this, PrepareDrawing());
}

REGISTER_TYPE(GameAppSplash)

}  // namespace game

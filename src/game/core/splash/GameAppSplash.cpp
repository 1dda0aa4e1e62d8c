#include "game/core/splash/GameAppSplash.h"

#include "engine/data/Types.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"

namespace game {

void GameAppSplash::Show(engine::Sprite* picture) {
    if (_logo && _globalLogo) _logo->SetTexture(_globalLogo.Get());
    ZephraAppSplash::Show(picture);
}

REGISTER_TYPE(GameAppSplash)

}  // namespace game

/*
 * A splash that adds an optional logo and an early preparation of drawing to what its base class
 * shows.
 */
#pragma once

#include "engine/assets/Asset.h"
#include "engine/data/FieldMacros.h"
#include "engine/images/Texture.h"
#include "ui/splash/ZephraAppSplash.h"

namespace engine {
class RawImage;
}

namespace game {

/// The game's start-up splash.
class GameAppSplash final : public ui::ZephraAppSplash {
public:
    void Show(engine::Sprite* picture) override;

private:
    engine::Ref<engine::RawImage> _logo;
    // Replaces the texture of `_logo`; without it the logo stays as it is.
    engine::Asset<engine::Texture> _globalLogo;

    FIELDS(GameAppSplash, _logo, _globalLogo)
};

}  // namespace game

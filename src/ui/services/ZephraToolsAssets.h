#pragma once

#include "engine/assets/Asset.h"
#include "engine/data/FieldMacros.h"
#include "engine/images/Sprite.h"

#include <string>

namespace ui {

/// Assets that the UI library needs in every game: the asset "ZephraToolsAssets".
class ZephraToolsAssets final : public engine::AssetObject {
public:
    static ZephraToolsAssets& Instance();

    std::string BackButtonAction = "<Keyboard>/escape";          ///< phones report their back button as this key
    engine::Asset<engine::Sprite> RadialGradientSprite;          ///< unused; fades towards its rim
    engine::Asset<engine::Sprite> RadialGradientInvertedSprite;  ///< unused; fades towards its middle

    SETTINGS(ZephraToolsAssets, BackButtonAction, RadialGradientSprite, RadialGradientInvertedSprite)
};

}  // namespace ui

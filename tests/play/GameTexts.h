/*
 * Gives the localization service its provider: the publisher is started first, then the provider
 * is initialized and put into the loaded config, and only after that does the service receive the
 * config.
 */
#pragma once

#include "engine/assets/Resources.h"
#include "engine/services/Publisher.h"
#include "ui/localization/LocalizationService.h"
#include "ui/localization/VantorKitLocalizationProvider.h"

#include <memory>

namespace game {

/// Gives the program the words that the game's players read.
inline void UseGameTexts() {
    engine::Publisher::Current().Start({});
    auto texts = std::make_shared<ui::VantorKitLocalizationProvider>();
    texts->Initialize();
    auto config = engine::Resources::Load<ui::LocalizationServiceConfig>("LocalizationServiceConfig");
    config->LocalizationProvider = texts;
    ui::LocalizationService::Instance().SetConfig(config);
}

}  // namespace game

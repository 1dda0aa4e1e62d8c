#pragma once

#include "engine/assets/Asset.h"
#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "engine/tasks/Cancellation.h"
#include "engine/tasks/Task.h"
#include "ui/localization/LocalizationServiceConfig.h"

namespace game {

class GameAppSplash;
class GameManager;

/// Starts the game from the first scene: services, save, settings, texts, and then the player's level or location.
class Bootstrap final : public engine::Component {
protected:
    void Awake() override;

private:
    engine::Ref<GameAppSplash> _splash;
    engine::Ref<GameManager> _gameManager;
    engine::Asset<ui::LocalizationServiceConfig> _localizationServiceConfig;

    FIELDS(Bootstrap, _splash, _gameManager, _localizationServiceConfig)
};

}  // namespace game

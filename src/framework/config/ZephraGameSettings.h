#pragma once

#include "engine/Engine.h"
#include "engine/assets/Asset.h"
#include "engine/data/FieldMacros.h"

namespace framework {

/// Switches for testers.
struct DevelopmentBuildSettings {
    bool EnableDevConsole = true;
    bool SimulateAdsImpressions = false;

    SETTINGS(DevelopmentBuildSettings, EnableDevConsole, SimulateAdsImpressions)
};

/// The framework's part of the game's settings. Remote config can't set the development switches.
class ZephraGameSettings : public engine::AssetObject {
public:
    /// Follows the program's start option; no file and nothing from the network sets it.
    bool IsDevelopmentBuild = engine::Engine::Options().IsDevelopmentBuild;
    framework::DevelopmentBuildSettings DevelopmentBuildSettings;

    /// The asset "GameSettings", or the game's settings with their defaults when there is none.
    static ZephraGameSettings& Instance();
    /// None without an asset.
    static ZephraGameSettings* NullableInstance();

    static void FieldRules(engine::FieldTable& fields);
    SETTINGS(ZephraGameSettings, DevelopmentBuildSettings)
};

}  // namespace framework

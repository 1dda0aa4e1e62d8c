#pragma once

#include "engine/assets/Asset.h"
#include "engine/data/FieldMacros.h"

namespace framework {

/// Switches for testers.
struct DevelopmentBuildSettings {
    bool EnableDevConsole = true;
    bool SimulateAdsImpressions = false;

    SETTINGS(DevelopmentBuildSettings, EnableDevConsole, SimulateAdsImpressions)
};

/// What the framework wants to know of the game's settings. Only the asset says whether this is a development build:
/// nothing from the network can make it one.
class ZephraGameSettings : public engine::AssetObject {
public:
    bool IsDevelopmentBuild = false;
    framework::DevelopmentBuildSettings DevelopmentBuildSettings;

    /// The asset "GameSettings", or the game's settings with their defaults when there is none.
    static ZephraGameSettings& Instance();
    /// None without an asset.
    static ZephraGameSettings* NullableInstance();

    static void FieldRules(engine::FieldTable& fields);
    SETTINGS(ZephraGameSettings, IsDevelopmentBuild, DevelopmentBuildSettings)
};

}  // namespace framework

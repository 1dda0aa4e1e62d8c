/*
 * Starts the publisher's kit and carries its remote config into the game's settings. The kit's
 * callback raises a shared flag, and ApplyRemoteConfig lowers it, so each arrival is applied at
 * most once however often that function is called.
 */
#include "game/core/start/VantorKitApp.h"

#include "engine/core/Log.h"
#include "engine/core/StaticState.h"
#include "engine/services/Publisher.h"
#include "framework/config/RemoteConfig.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"
#include "game/economy/purchases/IapServiceHelper.h"

#include <utility>

namespace game {

static engine::StaticState<bool> applyRemoteConfigRequired;

void VantorKitApp::Init() {
    engine::PublisherOptions options;
    options.ApplicationKey = DWELLORY_PUBLISHER_KEY;
    options.HasAutomaticBanner = false;
    options.HasBannerTimeouts = false;
    options.CanvasOrder = 2000;
    options.UpdatesAttribution = true;
    // The flag is raised before the check for a save, so a config that arrives early stays pending
    // for the next ApplyRemoteConfig.
    options.RemoteConfigUpdated = [] {
        *applyRemoteConfigRequired = true;
        // Until there is a save, start-up applies the remote config itself.
        if (!GameSaveData::Instance()) return;
        IapServiceHelper::FetchSubsciptions();
        ApplyRemoteConfig();
    };
    engine::Publisher::Current().Start(std::move(options));
}

void VantorKitApp::ApplyRemoteConfig() {
    if (!std::exchange(*applyRemoteConfigRequired, false)) return;
    engine::Log::Info("[DEBUG] Re-apply remote config...");
    GameSettings& settings = GameSettings::Instance();
    // Writes into the live settings object, so the level queues are updated afterwards, from the
    // new values.
    framework::ApplyRemoteConfig(engine::RecordAddress(settings), engine::Publisher::Current().RemoteConfig());
    settings.UpdateLevelQueues();
}

}  // namespace game

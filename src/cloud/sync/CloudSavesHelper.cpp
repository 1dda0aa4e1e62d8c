#include "cloud/sync/CloudSavesHelper.h"

#include "cloud/backend/NakamaService.h"
#include "engine/services/Publisher.h"
#include "game/core/data/GameSaveData.h"

namespace cloud {

void CloudSavesHelper::Configure(NakamaServiceConfig& config) {
    config.Server.Host = DWELLORY_CLOUD_ADDRESS;
    config.Server.ServerKey = DWELLORY_CLOUD_KEY;
    config.BlockSize = 524'288;
    config.GameSavesToKeep = 1;
}

engine::Task<> CloudSavesHelper::RunAsync(engine::CancellationToken) {
    // It goes up with the save, so that the player's other phones have no adverts either.
    game::GameSaveData::Instance()->VantorKitIsPremium = engine::Publisher::Current().IsPremium();
    co_return;
}

// There is no login to the server yet, so signing in always fails and there is no session to end.
void CloudSavesHelper::EnableCloudSaves(std::function<void(bool)> callback) { callback(false); }
void CloudSavesHelper::DisableCloudSaves(std::function<void()> callback) { callback(); }

}  // namespace cloud

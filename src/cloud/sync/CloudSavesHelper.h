#pragma once

#include "engine/core/Cancellation.h"
#include "engine/core/Task.h"

#include <functional>

namespace cloud {

struct NakamaServiceConfig;

/// When the player's save goes up to the server, and when one comes back from there.
namespace CloudSavesHelper {

void Configure(NakamaServiceConfig& config);
/// Before the game begins: signs the player in, and settles which save is played. Until players have accounts, it is
/// the one on the phone.
engine::Task<> RunAsync(engine::CancellationToken token);
/// Signs in to the platform and then to the game's server; answers true only when both have succeeded.
void EnableCloudSaves(std::function<void(bool)> callback);
void DisableCloudSaves(std::function<void()> callback);

}  // namespace CloudSavesHelper
}  // namespace cloud

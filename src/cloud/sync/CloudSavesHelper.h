#pragma once

#include "cloud/data/CloudSaveSettings.h"
#include "engine/data/EnumNames.h"
#include "engine/tasks/Cancellation.h"
#include "engine/tasks/Task.h"

#include <functional>

namespace cloud {

struct NakamaServiceConfig;

enum class CheckCloudSaveResult {
    None,             ///< the check wasn't possible, or the chosen cloud save couldn't be applied
    NoData,           ///< the account has no save
    VersionMismatch,  ///< the cloud save comes from a newer version of the game
    AsIs,             ///< the cloud holds nothing that this device hasn't seen
    UsedLocalSave,
    UsedCloudSave
};
ENUM_NAMES(CheckCloudSaveResult, None, NoData, VersionMismatch, AsIs, UsedLocalSave, UsedCloudSave)

/// The game's policy for cloud saves; `NakamaService` does the talking. See docs/saves.md.
///
/// A *check* follows each authentication: it compares the account's newest save with the device's, and asks the player
/// when they differ. An *upload* follows a login, a purchase and a timer. Uploads delete older cloud saves, so they are
/// blocked until a check of that account has ended with a result other than `None` or `VersionMismatch`.
namespace CloudSavesHelper {

/// The build has a server's address, or is a development build, which uses the desktop's stand-in.
bool HasServer();
void Configure(NakamaServiceConfig& config);
/// Called once, before the game begins. Server requests continue in the background.
void Run(engine::CancellationToken token);

/// Signs in to the platform and then to the game's server; true only when both have succeeded.
engine::Task<bool> EnableCloudSavesAsync(engine::CancellationToken token);
void EnableCloudSaves(std::function<void(bool)> callback);
/// Logs out. The saves stay on the server.
void DisableCloudSaves(std::function<void()> callback);

/// May ask the player, and restart the game from the cloud save. A call during a check shares that check's result.
/// Fails with FormatError when the cloud save's version can't be read.
engine::Task<CheckCloudSaveResult> CheckCloudSaveAsync(engine::CancellationToken token);

// An upload does nothing without a ready session, while uploads are blocked, and while another one runs. Failures are
// logged. The timer starts anew afterwards.

engine::Task<> UploadSaveAsync(engine::CancellationToken token);
/// Only when the settings have that trigger.
engine::Task<> UploadSaveAsync(CloudSaveTriggers trigger, int delaySeconds, engine::CancellationToken token);
/// The callback comes at the end, also when nothing was uploaded.
void UploadSave(std::function<void()> callback);  ///< unused
void UploadSave(CloudSaveTriggers trigger, int delaySeconds, std::function<void()> callback = {});

}  // namespace CloudSavesHelper
}  // namespace cloud

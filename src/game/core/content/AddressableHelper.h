#pragma once

#include "engine/assets/AssetRef.h"
#include "engine/tasks/Cancellation.h"
#include "engine/tasks/Task.h"

#include <memory>
#include <string>

namespace game {

class IProgressView;
class ISceneHandle;

/// Downloads and loads content that isn't installed with the game. Levels and homes are retried until they arrive;
/// everything else gets three attempts.
namespace AddressableHelper {

/// The content server's address: the build's own until the publisher names another.
const std::string& Endpoint();
void SetEndpoint(std::string address);
/// Call before any content is loaded.
engine::Task<> Initialize(engine::CancellationToken token);

/// Downloads what is missing, then loads the scene. The view is used only when there is something to download.
engine::Task<> LoadSceneAsync(std::shared_ptr<ISceneHandle> handle, IProgressView* view,
                              engine::CancellationToken token);
engine::Task<> DownloadSceneAsync(std::shared_ptr<ISceneHandle> handle, IProgressView* view,
                                  engine::CancellationToken token);

// Returns whether the content is on the device afterwards. The player waits for the download; offline, nothing is tried
// and a message says so.
engine::Task<bool> TryDownloadIfRequiredAsync(std::string key, bool showLoadingSplash,
                                              engine::CancellationToken token);  ///< unused
/// Downloads without showing anything. `target` is the content's name in analytics.
engine::Task<bool> TryDownloadInBackgroundIfRequiredAsync(std::string key, engine::CancellationToken token);
engine::Task<bool> TryDownloadInBackgroundIfRequiredAsync(engine::AssetRef reference, std::string target,
                                                          engine::CancellationToken token);

}  // namespace AddressableHelper
}  // namespace game

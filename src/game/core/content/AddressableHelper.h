#pragma once

#include "engine/assets/AssetRef.h"
#include "engine/core/Cancellation.h"
#include "engine/core/Task.h"

#include <memory>
#include <string>

namespace game {

class IProgressView;
class ISceneHandle;

/// Downloads and loads content that isn't installed with the game. Levels and homes are retried until they arrive;
/// everything else gets three attempts.
namespace AddressableHelper {

/// Where downloads come from: the build's own address until the publisher names another.
const std::string& Endpoint();
void SetEndpoint(std::string address);
/// Before anything else touches content.
engine::Task<> Initialize(engine::CancellationToken token);

/// Downloads what is missing, then loads. The view shows a scene that has to be downloaded; one that is there just
/// appears.
engine::Task<> LoadSceneAsync(std::shared_ptr<ISceneHandle> handle, IProgressView* view,
                              engine::CancellationToken token);
engine::Task<> DownloadSceneAsync(std::shared_ptr<ISceneHandle> handle, IProgressView* view,
                                  engine::CancellationToken token);

// True when the content is on the device afterwards. Without a connection nothing is tried.
/// The player waits for it, and is told when there is no connection.
engine::Task<bool> TryDownloadIfRequiredAsync(std::string key, bool showLoadingSplash, engine::CancellationToken token);
/// Nothing is shown. `target` is what analytics calls the reference.
engine::Task<bool> TryDownloadInBackgroundIfRequiredAsync(std::string key, engine::CancellationToken token);
engine::Task<bool> TryDownloadInBackgroundIfRequiredAsync(engine::AssetRef reference, std::string target,
                                                          engine::CancellationToken token);

}  // namespace AddressableHelper
}  // namespace game

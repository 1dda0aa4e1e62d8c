/*
 * Runs a download attempt by attempt and reports the start and end of each to analytics. The
 * constructors turn a content key or a scene into two functions, one that downloads and one that
 * measures. ExecuteAsync calls them and stores the outcome in the status and exception.
 * RepeatPolicy reads both to decide whether to stop, how long to pause, or whether to wait for the
 * connection. The operation holds a plain pointer to its view, so the view has to outlive the
 * retries.
 */
#include "game/core/content/DownloadOperation.h"

#include "engine/core/Errors.h"
#include "engine/data/DataValue.h"
#include "engine/data/Json.h"
#include "engine/services/Analytics.h"
#include "engine/services/Device.h"
#include "engine/time/Time.h"
#include "game/core/content/AddressableUtils.h"
#include "game/core/content/SceneHandle.h"

#include <algorithm>

namespace game {

DownloadOperation::DownloadOperation(std::function<engine::Task<>(engine::CancellationToken)> download,
                                     std::function<std::int64_t()> size, std::string target, IProgressView* view)
    : _download(std::move(download)), _getSize(std::move(size)), _target(std::move(target)), _view(view) {}

DownloadOperation::DownloadOperation(engine::ContentKey key, std::string target, IProgressView* view)
    : DownloadOperation(
          [key, view](engine::CancellationToken token) {
              return AddressableUtils::DownloadAsync(key, view, std::move(token));
          },
          [key] { return AddressableUtils::GetDownloadSize(key); }, std::move(target), view) {}

// Lets the constructor below check its argument inside the delegating call, before SceneName() is
// called on a null pointer.
static const std::shared_ptr<ISceneHandle>& Required(const std::shared_ptr<ISceneHandle>& scene) {
    return scene ? scene : throw engine::ArgumentNull("sceneHandle");
}

// The lambdas copy `scene` and don't move it, because SceneName() reads the same parameter in the
// same argument list, and C++ doesn't fix the order in which arguments are evaluated.
DownloadOperation::DownloadOperation(std::shared_ptr<ISceneHandle> scene, IProgressView* view)
    : DownloadOperation(
          [scene, view](engine::CancellationToken token) { return scene->DownloadAsync(view, std::move(token)); },
          [scene] { return scene->GetDownloadSize(); }, Required(scene)->SceneName(), view) {}

engine::Task<> DownloadOperation::ExecuteAsync(engine::CancellationToken token) {
    _status = OperationStatus::Running;
    // Cleared so that a retry's "_started" event doesn't carry the previous attempt's error.
    _exception = nullptr;
    // Measured again for each attempt. It stands outside the try block, so an exception from here,
    // such as the one for an empty key, reaches the caller and is not retried.
    _size = _getSize();
    _startTime = engine::Time::Real();
    Report("_started", false);
    try {
        co_await _download(token);
        _status = OperationStatus::Succeeded;
    } catch (...) {
        _exception = std::current_exception();
        _status = OperationStatus::Failed;
    }
    Report(_status == OperationStatus::Succeeded ? "_completed" : "_failed", true);
}

static const char* ConnectionType() {
    switch (engine::Device::Current().Reachability()) {
        case engine::Reachability::None: return "off";
        case engine::Reachability::CarrierData: return "mobile_network";
        case engine::Reachability::LocalNetwork: return "wifi";
    }
    // Reached for a value that matches none of the cases.
    return "undefined";
}

// Builds the event name from `moment`, so "_failed" gives "download_assets_failed". The size is
// the one measured when the attempt began, and the duration covers this attempt, not the pauses or
// earlier tries.
void DownloadOperation::Report(const char* moment, bool isEnd) const {
    engine::DataValue data;
    data["target"] = _target;
    data["download_size"] = _size;
    if (_exception) data["error_reason"] = engine::Describe(_exception);
    data["connection_type"] = ConnectionType();
    data["ram"] = engine::Device::Current().Facts().MemoryMegabytes;
    if (isEnd) data["duration"] = static_cast<float>(engine::Time::Real() - _startTime);
    engine::Analytics::Current().EventWithJson(std::string("download_assets") + moment, engine::WriteJson(data));
}

constexpr int retryMilliseconds = 1000;
constexpr int longestPauseMilliseconds = 60'000;

/// Whether the file arrived but is corrupt. Each retry then downloads all of it again, which costs the player's data.
static bool IsCorruptDownload(const DownloadOperation& operation) {
    // Throwing the exception again is how its type can be tested. There must be one, which holds
    // here because the policy asks after a failed attempt.
    try {
        std::rethrow_exception(operation.Exception());
    } catch (const engine::FormatError&) {
        return true;
    } catch (...) {
        return false;
    }
}

engine::Task<> RepeatPolicy::ExecuteAsync(std::shared_ptr<DownloadOperation> operation,
                                          engine::CancellationToken token) const {
    const int attempts = Attempts;
    int pauseAfterCorruptFile = retryMilliseconds;
    for (int attempt = 1;; ++attempt) {
        co_await operation->ExecuteAsync(token);
        // Tested before any pause, so the last failure returns at once. With a limit of 3, the
        // third failure ends the loop; attempts made offline count too.
        if (operation->Status() == OperationStatus::Succeeded || (attempts > 0 && attempt >= attempts)) co_return;
        if (AddressableUtils::IsInternetReachable()) {
            const bool wasCorrupt = IsCorruptDownload(*operation);
            co_await engine::Delay(wasCorrupt ? pauseAfterCorruptFile : retryMilliseconds, token);
            // Corrupt files in a row give pauses of 1, 2, 4, 8, 16 and 32 seconds, then 60, as 64
            // is over the limit. Another kind of failure in between pauses for one second and
            // leaves this value as it is.
            if (wasCorrupt) pauseAfterCorruptFile = std::min(2 * pauseAfterCorruptFile, longestPauseMilliseconds);
            continue;
        }
        IProgressView* view = operation->ProgressView();
        if (view) view->ShowError("Internet connection required.", "no_internet_connection", true);
        // Once the connection is back the next attempt starts without a further pause.
        co_await AddressableUtils::WaitForInternetReachableAsync(token);
        if (view) view->HideError(true);
    }
}

}  // namespace game

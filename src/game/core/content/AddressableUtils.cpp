/*
 * Answers whether content is on the device, downloads it, and waits for engine handles by polling
 * them. The size query is the basis of the other checks: IsDownloaded and IsReachable derive from
 * it. The two wait functions return when the handle is done, whether it succeeded or failed, and
 * leave its error to the caller. DownloadAsync throws that error, whereas LoadAssetAsync logs it.
 */
#include "game/core/content/AddressableUtils.h"

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/services/Device.h"
#include "framework/host/AppHost.h"
#include "ui/alerts/AlertsService.h"

#include <algorithm>

namespace game {

static constexpr int pollMilliseconds = 100;

bool AddressableUtils::IsInternetReachable() {
    return engine::Device::Current().Reachability() != engine::Reachability::None;
}

void AddressableUtils::ShowInternetConnectionRequired() {
    // Without an AppHost instance the hint is skipped, so offline checks can also be made while
    // there is none.
    if (framework::AppHost::Instance())
        ui::AlertsService::Instance().ShowHint("Internet connection required.", "no_internet_connection", 1);
}

bool AddressableUtils::AssertInternetReachable() {
    const bool isReachable = IsInternetReachable();
    if (!isReachable) ShowInternetConnectionRequired();
    return isReachable;
}

engine::Task<> AddressableUtils::WaitForInternetReachableAsync(engine::CancellationToken token) {
    while (!IsInternetReachable()) co_await engine::Delay(1000, token);
}

std::int64_t AddressableUtils::GetDownloadSize(const engine::ContentKey& key) {
    // Unknown content counts as downloaded; an empty key is a programming error.
    if (std::ranges::find(key.Keys, "") != key.Keys.end()) throw engine::ArgumentNull("key");
    return engine::Content::DownloadSize(key);
}
// Goes by the size alone: 0 bytes left gives true, and a single missing byte gives false.
bool AddressableUtils::IsDownloaded(const engine::ContentKey& key) { return GetDownloadSize(key) <= 0; }
bool AddressableUtils::IsReachable(const engine::ContentKey& key) { return IsDownloaded(key) || IsInternetReachable(); }

engine::Task<> AddressableUtils::DownloadAsync(engine::ContentKey key, IProgressView* view,
                                               engine::CancellationToken token) {
    engine::Handle<> handle = engine::Content::Download(key);
    co_await WaitForDownloadCompleteAsync(handle, view, DownloadProgressControls, token);
    // The error is copied out first because the handle is released before the exception is thrown.
    // Throwing straight away would skip the release.
    const std::exception_ptr error = handle.Error();
    handle.Release();
    if (error) std::rethrow_exception(error);
}

engine::Task<> AddressableUtils::WaitForDownloadCompleteAsync(engine::Handle<> handle, IProgressView* view,
                                                              ProgressViewControl controls,
                                                              engine::CancellationToken token) {
    const ProgressViewWrapper shown(view, controls);
    shown.ShowDescription("Downloading...", "downloading_key", true);
    shown.SetProgress(0);
    shown.ShowProgressBar(true);
    // Starting at -1, below any real share, makes the first pass report its value. After that the
    // view is called for changes alone: shares of 0, 0 and 0.4 give two calls, SetProgress(0) and
    // SetProgress(0.4).
    for (float last = -1; !handle.IsDone(); co_await engine::Delay(pollMilliseconds, token)) {
        const float share = handle.DownloadedShare();
        if (std::exchange(last, share) != share) shown.SetProgress(share);
    }
    // Also reached after a failed download, so the view is cleared before the caller looks at the
    // error.
    shown.HideDescription();
    shown.HideProgressBar();
}

engine::Task<> AddressableUtils::WaitForOperationCompleteAsync(engine::Handle<> handle, IProgressView* view,
                                                               engine::CancellationToken token) {
    // An invalid handle ends the wait at once, and IsDone is then not asked.
    while (handle.IsValid() && !handle.IsDone()) {
        if (view) view->SetProgress(handle.Progress());
        co_await engine::Delay(pollMilliseconds, token);
    }
    // Set for a failed operation too: 1 means finished, not successful.
    if (view) view->SetProgress(1);
}

static engine::Task<engine::Ref<engine::Object>> ResultOf(engine::Handle<engine::Object> handle,
                                                          engine::CancellationToken token) {
    // A finished handle skips the wait and its polling.
    if (!handle.IsDone()) co_await AddressableUtils::WaitForOperationCompleteAsync(handle, nullptr, token);
    if (handle.Error()) engine::Log::Exception(handle.Error());
    co_return handle.Result();
}

engine::Task<engine::Ref<engine::Object>> AddressableUtils::LoadAssetAsync(engine::AssetRef& reference,
                                                                           const std::type_info& type,
                                                                           engine::CancellationToken token) {
    // Load is called right here, not in the coroutine, so the waiting task holds a handle and
    // doesn't use `reference` after this call returns.
    return ResultOf(reference.Load(type), token);
}

}  // namespace game

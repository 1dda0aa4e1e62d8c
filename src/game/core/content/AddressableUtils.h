#pragma once

#include "engine/assets/Content.h"
#include "engine/tasks/Cancellation.h"
#include "engine/tasks/Task.h"
#include "game/core/content/IProgressView.h"

#include <cstdint>

namespace game {

/// Queries and operations on content that may not be on the device yet. Every view may be null.
namespace AddressableUtils {

bool IsInternetReachable();
void ShowInternetConnectionRequired();
/// When offline, shows the player a message for a second.
bool AssertInternetReachable();
engine::Task<> WaitForInternetReachableAsync(engine::CancellationToken token);

/// Bytes to download, including the content's dependencies.
std::int64_t GetDownloadSize(const engine::ContentKey& key);
bool IsDownloaded(const engine::ContentKey& key);
/// Whether the content is on the device, or can be downloaded now.
bool IsReachable(const engine::ContentKey& key);
/// Throws on failure.
engine::Task<> DownloadAsync(engine::ContentKey key, IProgressView* view, engine::CancellationToken token);
/// Shows a download's progress until it succeeds or fails.
engine::Task<> WaitForDownloadCompleteAsync(engine::Handle<> handle, IProgressView* view, ProgressViewControl controls,
                                            engine::CancellationToken token);
/// Shows the progress of any other operation.
engine::Task<> WaitForOperationCompleteAsync(engine::Handle<> handle, IProgressView* view,
                                             engine::CancellationToken token);

/// Returns the referenced asset, and loads it if needed. A failure is logged, and gives null.
engine::Task<engine::Ref<engine::Object>> LoadAssetAsync(engine::AssetRef& reference, const std::type_info& type,
                                                         engine::CancellationToken token);
template <class T>
engine::Task<engine::Ref<T>> CastAsync(engine::Task<engine::Ref<engine::Object>> load) {
    co_return engine::As<T>(co_await load);
}
template <class T>
engine::Task<engine::Ref<T>> LoadAssetAsync(engine::AssetRef& reference, engine::CancellationToken token) {
    return CastAsync<T>(LoadAssetAsync(reference, typeid(T), std::move(token)));
}

}  // namespace AddressableUtils
}  // namespace game

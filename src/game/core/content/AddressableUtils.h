#pragma once

#include "engine/assets/Content.h"
#include "engine/core/Cancellation.h"
#include "engine/core/Task.h"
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

/// In bytes, with everything that the content needs.
std::int64_t GetDownloadSize(const engine::ContentKey& key);
bool IsDownloaded(const engine::ContentKey& key);
/// It is on the device, or can be fetched now.
bool IsReachable(const engine::ContentKey& key);
/// Throws what went wrong.
engine::Task<> DownloadAsync(engine::ContentKey key, IProgressView* view, engine::CancellationToken token);
/// Shows a download's progress until it succeeds or fails.
engine::Task<> WaitForDownloadCompleteAsync(engine::Handle<> handle, IProgressView* view, ProgressViewControl controls,
                                            engine::CancellationToken token);
/// The same for anything else that takes a while.
engine::Task<> WaitForOperationCompleteAsync(engine::Handle<> handle, IProgressView* view,
                                             engine::CancellationToken token);

/// The asset of a reference, loaded when needed. A failure is logged, and gives none.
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

/*
 * Implements two kinds of scene handle. An addressable scene is downloaded by its key, loaded, and
 * later unloaded through the handle kept from loading; `_isLoaded` links these steps and is set
 * after a successful load. A preloaded scene can't be loaded here, just released.
 */
#include "game/core/content/SceneHandle.h"

#include "engine/core/Errors.h"
#include "game/core/content/AddressableUtils.h"

namespace game {

AddressableSceneHandle::AddressableSceneHandle(std::string assetKey) : _assetKey(std::move(assetKey)) {
    // Tests the member, because the parameter has already been moved from.
    if (_assetKey.empty()) throw engine::ArgumentNull("assetKey");
}

std::string AddressableSceneHandle::ToString() const {
    return "AddressableSceneHandle AssetKey: '" + _assetKey + "'; SceneName: '" + SceneName() + "';";
}

bool AddressableSceneHandle::IsDownloaded() const { return AddressableUtils::IsDownloaded(_assetKey); }
std::int64_t AddressableSceneHandle::GetDownloadSize() const { return AddressableUtils::GetDownloadSize(_assetKey); }

engine::Task<> AddressableSceneHandle::DownloadAsync(IProgressView* view, engine::CancellationToken token) {
    return AddressableUtils::DownloadAsync(_assetKey, view, std::move(token));
}

engine::Task<> AddressableSceneHandle::LoadAsync(IProgressView* view, engine::CancellationToken token) {
    if (_isLoaded) throw engine::InvalidOperation("Scene already loaded");
    // Kept in the member for ReleaseAsync, and in a local for the rest of this load.
    const engine::Handle<engine::Scene> load = _load = engine::Content::LoadScene(_assetKey);
    const ProgressViewWrapper shown(view, WaitingProgressControls);
    shown.ShowDescription("Loading...", "loading_key", true);
    shown.ShowLoadingIndicator(true);
    co_await AddressableUtils::WaitForOperationCompleteAsync(load, view, token);
    shown.HideDescription();
    shown.HideLoadingIndicator(true);
    // Thrown after the view is cleared. `_isLoaded` then stays false, so loading can be tried
    // again and ReleaseAsync does nothing.
    if (load.Error()) std::rethrow_exception(load.Error());
    _isLoaded = true;
}

engine::Task<> AddressableSceneHandle::ReleaseAsync(IProgressView* view, engine::CancellationToken token) {
    // The flag is cleared before the first wait, so a second call during the unloading returns at
    // once.
    if (!std::exchange(_isLoaded, false) || !_load.IsValid()) co_return;
    const engine::Handle<> unload = engine::Content::UnloadScene(_load);
    const ProgressViewWrapper shown(view, WaitingProgressControls);
    shown.ShowDescription("Clean...", "cleanup_key", true);
    shown.ShowLoadingIndicator(true);
    co_await AddressableUtils::WaitForOperationCompleteAsync(unload, view, token);
    shown.HideDescription();
    shown.HideLoadingIndicator(true);
}

engine::Task<> PreloadedSceneHandle::LoadAsync(IProgressView*, engine::CancellationToken) {
    // With no co_await or co_return this is a plain function, so it throws at the call, not when
    // the task is awaited.
    throw engine::NotImplemented("The scene '" + _sceneName + "' is there already");
}

engine::Task<> PreloadedSceneHandle::ReleaseAsync(IProgressView*, engine::CancellationToken token) {
    if (!_scene || !_scene->IsLoaded()) co_return;
    engine::Scenes::Unload(*_scene);
    // Unload is not awaited itself; the task ends once the scene reference tests as null. The
    // lambda has its own copy of the reference, so the check doesn't read this object.
    co_await engine::WaitUntil([scene = _scene] { return !scene; }, token);
}

}  // namespace game

#include "game/core/content/SceneHandle.h"

#include "engine/core/Errors.h"
#include "game/core/content/AddressableUtils.h"

namespace game {

bool AddressableSceneHandle::IsDownloaded() const { return AddressableUtils::IsDownloaded(_assetKey); }

engine::Task<> AddressableSceneHandle::DownloadAsync(IProgressView* view, engine::CancellationToken token) {
    return AddressableUtils::DownloadAsync(_assetKey, view, std::move(token));
}

engine::Task<> AddressableSceneHandle::LoadAsync(IProgressView* view, engine::CancellationToken token) {
    if (_isLoaded) throw engine::InvalidOperation("Scene already loaded");
    const engine::Handle<engine::Scene> load = _load = engine::Content::LoadScene(_assetKey);
    if (view) {
        view->ShowDescription("Loading...", "loading_key", true);
        view->ShowLoadingIndicator(true);
    }
    co_await AddressableUtils::WaitForOperationCompleteAsync(load, view, token);
    if (view) {
        view->HideDescription();
        view->HideLoadingIndicator(true);
    }
    if (load.Error()) std::rethrow_exception(load.Error());
    _isLoaded = true;
}

engine::Task<> AddressableSceneHandle::ReleaseAsync(IProgressView* view, engine::CancellationToken token) {
    if (!std::exchange(_isLoaded, false) || !_load.IsValid()) co_return;
    const engine::Handle<> unload = engine::Content::UnloadScene(_load);
    if (view) {
        view->ShowDescription("Clean...", "cleanup_key", true);
        view->ShowLoadingIndicator(true);
    }
    co_await AddressableUtils::WaitForOperationCompleteAsync(unload, view, token);
    if (view) {
        view->HideDescription();
        view->HideLoadingIndicator(true);
    }
}

}  // namespace game

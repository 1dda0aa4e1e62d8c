#pragma once

#include "engine/assets/Content.h"
#include "engine/scene/Scene.h"
#include "engine/tasks/Cancellation.h"
#include "engine/tasks/Task.h"

#include <cstdint>
#include <memory>
#include <string>

namespace game {

class IProgressView;

/// A scene that can be downloaded, loaded and released. Every view may be null.
class ISceneHandle {
public:
    virtual ~ISceneHandle() = default;

    virtual const std::string& SceneName() const = 0;
    /// The loaded scene, or none.
    virtual engine::Scene* Scene() const = 0;
    template <class T>
    T* GetComponentInRoot() const {  ///< unused
        return Scene() ? Scene()->OnRoots<T>() : nullptr;
    }

    virtual bool IsDownloaded() const = 0;
    virtual std::int64_t GetDownloadSize() const = 0;
    virtual engine::Task<> DownloadAsync(IProgressView* view, engine::CancellationToken token) = 0;
    /// Throws on failure.
    virtual engine::Task<> LoadAsync(IProgressView* view, engine::CancellationToken token) = 0;
    /// Does nothing for a scene that isn't loaded.
    virtual engine::Task<> ReleaseAsync(IProgressView* view, engine::CancellationToken token) = 0;
};

/// A scene that is loaded by its content key.
class AddressableSceneHandle final : public ISceneHandle {
public:
    explicit AddressableSceneHandle(std::string assetKey);
    explicit AddressableSceneHandle(const engine::AssetRef& reference) : AddressableSceneHandle(reference.Key()) {}

    const std::string& SceneName() const override { return _assetKey; }
    engine::Scene* Scene() const override { return _load.Result().Get(); }
    bool IsDownloaded() const override;
    std::int64_t GetDownloadSize() const override;
    engine::Task<> DownloadAsync(IProgressView* view, engine::CancellationToken token) override;
    engine::Task<> LoadAsync(IProgressView* view, engine::CancellationToken token) override;
    engine::Task<> ReleaseAsync(IProgressView* view, engine::CancellationToken token) override;
    /// For the log.
    std::string ToString() const;

private:
    std::string _assetKey;
    engine::Handle<engine::Scene> _load;
    bool _isLoaded = false;
};

/// A scene that was already open, such as a level started directly for testing.
class PreloadedSceneHandle final : public ISceneHandle {  ///< unused
public:
    explicit PreloadedSceneHandle(engine::Scene& scene) : _scene(&scene), _sceneName(scene.Name()) {}

    const std::string& SceneName() const override { return _sceneName; }
    engine::Scene* Scene() const override { return _scene.Get(); }
    bool IsDownloaded() const override { return true; }
    std::int64_t GetDownloadSize() const override { return 0; }
    engine::Task<> DownloadAsync(IProgressView*, engine::CancellationToken) override { co_return; }
    engine::Task<> LoadAsync(IProgressView* view, engine::CancellationToken token) override;
    engine::Task<> ReleaseAsync(IProgressView* view, engine::CancellationToken token) override;

private:
    engine::Ref<engine::Scene> _scene;
    std::string _sceneName;
};

}  // namespace game

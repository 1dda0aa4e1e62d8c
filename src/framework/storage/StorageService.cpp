/*
 * Keeps the registered providers by id and writes the self-saving ones when the application pauses
 * or the handler is destroyed. The start-up action first lets `configure` open the stored data and
 * then calls `Run`, which puts the handler on a scene object that is made persistent. The handler
 * calls `SaveAll`, which does nothing before `Run`.
 */
#include "framework/storage/StorageService.h"

#include "engine/core/Callback.h"
#include "engine/core/Errors.h"
#include "engine/core/StaticState.h"
#include "engine/data/Types.h"
#include "engine/scene/Component.h"
#include "engine/scene/Scene.h"
#include "engine/time/Time.h"
#include "framework/host/AppHostBuilder.h"

#include <set>

namespace framework {

namespace {

engine::StaticState<std::unique_ptr<StorageService>> service([] { return std::make_unique<StorageService>(); });

/// Saves on pause and on quit. Both can come in one frame, and one save is enough.
class StorageServiceEventsHandler final : public engine::Component {
protected:
    void OnApplicationPause(bool paused) override {
        if (paused) Save();
    }
    void OnDestroy() override { Save(); }

private:
    void Save() {
        // The exchange returns the frame of the previous save and stores the present one. A pause
        // and a quit both in frame 120 compare 120 with 120 the second time, so the second save is
        // skipped.
        if (std::exchange(_lastSaveFrame, engine::Time::Frame()) != engine::Time::Frame())
            StorageService::Instance().SaveAll();
    }

    std::int64_t _lastSaveFrame = -1;
};
REGISTER_TYPE(StorageServiceEventsHandler)

}  // namespace

StorageService& StorageService::Instance() { return **service; }

void StorageService::AddDataProvider(const std::string& id, std::shared_ptr<IDataProvider> provider,
                                     bool isSavedByItself) {
    if (!_providers.try_emplace(id, Entry{std::move(provider), isSavedByItself}).second) throw engine::DuplicateKey(id);
}

void StorageService::RemoveDataProvider(const IDataProvider* provider) {
    std::erase_if(_providers, [provider](const auto& entry) { return entry.second.Provider.get() == provider; });
}

void StorageService::SaveAll() {
    if (!_isReady) return;
    // The set holds each provider once, even if it is registered under two ids, and keeps it alive
    // while it is being saved.
    std::set<std::shared_ptr<IDataProvider>> providers;
    for (const auto& [id, entry] : _providers)
        if (entry.IsSavedByItself) providers.insert(entry.Provider);
    bool areSaved = true;
    // `&=` doesn't short-circuit, so the remaining providers are still saved after a failure.
    for (const auto& provider : providers) areSaved &= engine::Guarded("saving", [&provider] { provider->Save(); });
    AllSaved(areSaved);
}

void StorageService::Run() {
    // A second call would otherwise add a second handler.
    if (_isReady) return;
    engine::SceneObject& object = engine::SceneObject::New("StorageServiceEventsHandler");
    engine::Scenes::Persist(object);
    object.Add<StorageServiceEventsHandler>();
    _isReady = true;
}

void AddStorageService(AppHostBuilder& builder, std::function<void()> configure) {
    builder.AddRunAction(
        "storage",
        [configure = std::move(configure)] {
            // If this throws, `Run` isn't reached and `SaveAll` stays switched off.
            if (configure) configure();
            StorageService::Instance().Run();
        },
        AppHostLayer::Environment);
}

}  // namespace framework

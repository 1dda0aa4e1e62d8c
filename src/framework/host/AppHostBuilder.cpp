#include "framework/host/AppHostBuilder.h"

#include "engine/assets/Content.h"
#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/core/StaticState.h"
#include "engine/core/TypeNames.h"
#include "engine/scene/Scene.h"

#include <optional>

namespace framework {

namespace {

engine::Task<> Call(AppHostBuilder::Action action) {
    action();
    co_return;
}

engine::Task<> Load(std::string scene, engine::CancellationToken token) {
    if (engine::Scenes::Find(scene)) {
        engine::Log::Warning("Scene '" + scene + "' is already loaded.");
        co_return;
    }
    auto load = engine::Content::LoadScene(scene);
    co_await engine::WaitUntil([load] { return load.IsDone(); }, token);
    if (load.Error()) std::rethrow_exception(load.Error());
}

/// Evaluated at the first request for a further scene, and cached.
bool IsFirstSceneAlone() {
    static engine::StaticState<std::optional<bool>> isAlone;
    if (!*isAlone) *isAlone = engine::Scenes::Count() <= 1;
    return **isAlone;
}

AppHostBuilder::WaitingAction Waiting(AppHostBuilder::Action action) {
    if (!action) return {};
    return [action = std::move(action)](const engine::CancellationToken&) { return Call(action); };
}

}  // namespace

AppHostBuilder& AppHostBuilder::SetApplicationSplash(std::shared_ptr<IAppSplash> splash) {
    _host->_splash = std::move(splash);
    return *this;
}

AppHostBuilder& AppHostBuilder::SetBootstrapLogger(std::shared_ptr<IBootstrapLogger> logger) {
    if (_host->_logger) _host->_logger->Stop();
    _host->_logger = std::move(logger);
    if (_host->_logger && !_host->_logger->IsRunning()) _host->_logger->Start();
    return *this;
}

AppHostBuilder& AppHostBuilder::AddConfigureAction(std::string name, Action action, AppHostLayer layer) {
    return AddConfigureAction(std::move(name), Waiting(std::move(action)), layer);
}
AppHostBuilder& AppHostBuilder::AddConfigureAction(std::string name, WaitingAction action, AppHostLayer layer) {
    if (!action) throw engine::ArgumentNull("action");
    _host->Note("Add configure action " + name);
    _host->_layers[layer].Configure.push_back({std::move(name), std::move(action)});
    return *this;
}
AppHostBuilder& AppHostBuilder::AddRunAction(std::string name, Action action, AppHostLayer layer) {
    return AddRunAction(std::move(name), Waiting(std::move(action)), layer);
}
AppHostBuilder& AppHostBuilder::AddRunAction(std::string name, WaitingAction action, AppHostLayer layer) {
    if (!action) throw engine::ArgumentNull("action");
    _host->Note("Add run action " + name);
    _host->_layers[layer].Run.push_back({std::move(name), std::move(action)});
    return *this;
}

AppHostBuilder& AppHostBuilder::AddModule(std::shared_ptr<IAppHostModule> module) {
    if (!module) return *this;
    const IAppHostModule& added = *module;
    std::string type = engine::SimpleTypeName(typeid(added));
    if (!_modules.insert(module).second) throw engine::InvalidOperation("Module '" + type + "' already exists.");
    _host->Note("Add module " + type);
    module->AttachToAppHostBuilder(*this);
    return *this;
}

AppHostBuilder& AppHostBuilder::LoadScene(std::string name, bool force) {
    if (!IsFirstSceneAlone() && !force) return *this;
    std::string step = "scene " + name;
    return AddConfigureAction(
        std::move(step),
        [name = std::move(name)](engine::CancellationToken token) { return Load(name, std::move(token)); },
        AppHostLayer::Application);
}

std::shared_ptr<AppHost> AppHostBuilder::Build() {
    _modules.clear();
    engine::SceneObject& root = engine::SceneObject::New("Talvor.AppHost");
    engine::Scenes::Persist(root);
    _host->_root = &root;
    return std::move(_host);
}

void AppHostBuilder::Run(std::function<void(AppHost&)> launched) {
    std::shared_ptr<AppHost> host = Build();
    engine::Task<> run = host->RunAsync(engine::CancellationSource::Global().Token());
    if (!launched) return;
    (void)run.Then([host, launched = std::move(launched)](const engine::Task<>& ended) {
        if (ended.IsFaulted()) engine::Log::Exception(ended.Error());
        launched(*host);
    });
}

}  // namespace framework

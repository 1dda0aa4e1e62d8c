#include "framework/host/AppHostBuilder.h"

#include "engine/core/Errors.h"
#include "engine/core/TypeNames.h"
#include "engine/scene/Scene.h"

namespace framework {

namespace {

engine::Task<> Call(AppHostBuilder::Action action) {
    action();
    co_return;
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

std::shared_ptr<AppHost> AppHostBuilder::Build() {
    _modules.clear();
    engine::SceneObject& root = engine::SceneObject::New("Talvor.AppHost");
    engine::Scenes::Persist(root);
    _host->_root = &root;
    return std::move(_host);
}

void AppHostBuilder::Run() { (void)Build()->RunAsync(engine::CancellationSource::Global().Token()); }

}  // namespace framework

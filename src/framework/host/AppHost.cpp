#include "framework/host/AppHost.h"

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/core/StaticState.h"
#include "engine/scene/SceneObject.h"

namespace framework {

namespace {

engine::StaticState<std::shared_ptr<AppHost>> attached;

}  // namespace

AppHost* AppHost::Instance() { return attached->get(); }

ServiceContainer& AppHost::Services() {
    if (!*attached) throw engine::InvalidOperation("There is no application host yet.");
    return (*attached)->Container();
}

engine::SceneObject& AppHost::Root() const { return *_root; }

void AppHost::Attach() {
    if (Instance() == this) return;
    if (Instance()) throw engine::InvalidOperation("Another application host is already attached.");
    *attached = shared_from_this();
    // The host owns the container, so the container holds it by a non-owning pointer.
    _container.CreateService(std::shared_ptr<AppHost>(std::shared_ptr<void>(), this))
        .ExclusivelyBindTo<AppHost>()
        .AsSingleton();
}

engine::Task<> AppHost::RunAsync(engine::CancellationToken token) {
    Attach();
    Note("= AppHost Running Started");
    if (_splash) {
        Note("== Show splash");
        co_await _splash->ShowAsync(token);
    }
    for (const auto& [layer, actions] : _layers) {
        co_await ExecuteAll(layer, actions.Configure, token);
        co_await ExecuteAll(layer, actions.Run, token);
    }
    if (_splash) {
        Note("== Hide splash");
        co_await _splash->HideAsync(token);
    }
    _splash.reset();
    _layers.clear();
    Note("= AppHost Running Complete");
    if (_logger && _logger->EnableAutostop()) _logger->Stop();
}

engine::Task<> AppHost::ExecuteAll(AppHostLayer layer, std::vector<AppHostAction> actions,
                                   engine::CancellationToken token) {
    for (const AppHostAction& action : actions) {
        Note("== Execute action " + action.Name + " [Layer: " + engine::NameOf(layer) + "]");
        try {
            co_await action.Execute(token);
        } catch (const engine::Cancelled&) {
            throw;
        } catch (...) {
            engine::Log::Error("The start ended at '" + action.Name + "'.");
            throw;
        }
        token.ThrowIfCancelled();
    }
}

void AppHost::Note(const std::string& line) const {
    if (_logger) _logger->Log(line);
}

}  // namespace framework

#pragma once

#include "framework/host/AppHost.h"

#include <functional>
#include <memory>
#include <set>
#include <string>

namespace framework {

class AppHostBuilder;

/// A part of the program that adds its own start-up steps.
class IAppHostModule {
public:
    virtual ~IAppHostModule() = default;
    virtual void AttachToAppHostBuilder(AppHostBuilder& builder) = 0;
};

/// Collects the services and actions of start-up:
///
///     AppHostBuilder builder;
///     builder.SetApplicationSplash(splash)
///         .AddRunAction("storage", [] { OpenStorage(); }, AppHostLayer::Environment)
///         .Run();
class AppHostBuilder {
public:
    using Action = std::function<void()>;
    using WaitingAction = std::function<engine::Task<>(engine::CancellationToken)>;

    AppHostBuilder() : _host(std::make_shared<AppHost>()) {}

    AppHostBuilder& SetApplicationSplash(std::shared_ptr<IAppSplash> splash);
    /// Starts the logger at once, so that it records everything added afterwards.
    AppHostBuilder& SetBootstrapLogger(std::shared_ptr<IBootstrapLogger> logger);

    // In one layer, all configure actions come before the run actions.
    AppHostBuilder& AddConfigureAction(std::string name, Action action,
                                       AppHostLayer layer = AppHostLayer::CommonServices);
    AppHostBuilder& AddConfigureAction(std::string name, WaitingAction action,
                                       AppHostLayer layer = AppHostLayer::CommonServices);
    AppHostBuilder& AddRunAction(std::string name, Action action, AppHostLayer layer = AppHostLayer::CommonServices);
    AppHostBuilder& AddRunAction(std::string name, WaitingAction action,
                                 AppHostLayer layer = AppHostLayer::CommonServices);
    AppHostBuilder& AddModule(std::shared_ptr<IAppHostModule> module);
    /// Loads a further scene at the end of start-up, unless several scenes are open already, as in a test set-up.
    /// `force` loads it in any case.
    AppHostBuilder& LoadScene(std::string name, bool force = false);

    /// Creates the host from everything that was added.
    std::shared_ptr<AppHost> Build();
    /// Builds and runs the host; a failure is logged. `launched` is called at the end, whatever the outcome.
    void Run(std::function<void(AppHost&)> launched = {});

private:
    std::shared_ptr<AppHost> _host;
    std::set<std::shared_ptr<IAppHostModule>> _modules;
};

}  // namespace framework

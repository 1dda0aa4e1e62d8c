#pragma once

#include "framework/host/AppHost.h"

#include <functional>
#include <memory>
#include <set>
#include <string>

namespace framework {

class AppHostBuilder;

/// A part of the program that adds its own steps to the start.
class IAppHostModule {
public:
    virtual ~IAppHostModule() = default;
    virtual void AttachToAppHostBuilder(AppHostBuilder& builder) = 0;
};

/// Collects what the start of the program consists of:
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
    /// Starts it at once, so that it hears of what is added from now on.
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
    /// The start brings in a further scene, at its end, unless whoever tries something out has opened several already.
    /// `force`: in any case.
    AppHostBuilder& LoadScene(std::string name, bool force = false);

    /// Ends the collecting.
    std::shared_ptr<AppHost> Build();
    /// Builds the host and lets it run; a failure goes into the log. `launched` follows at the end, whatever it is.
    void Run(std::function<void(AppHost&)> launched = {});

private:
    std::shared_ptr<AppHost> _host;
    std::set<std::shared_ptr<IAppHostModule>> _modules;
};

}  // namespace framework

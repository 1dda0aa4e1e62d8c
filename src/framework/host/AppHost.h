#pragma once

#include "engine/core/Object.h"
#include "engine/data/EnumNames.h"
#include "engine/tasks/Task.h"
#include "framework/services/ServiceContainer.h"

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace engine {
class SceneObject;
}

namespace framework {

/// The order of start-up: higher layers run first.
enum class AppHostLayer {
    Application = 0,
    CommonServices = 10,
    CommonServiceModules = 20,
    Environment = 50,
    Core = 1000
};
ENUM_NAMES(AppHostLayer, Application, CommonServices, CommonServiceModules, Environment, Core)

/// A start-up step. Its name is for the log.
struct AppHostAction {
    std::string Name;
    std::function<engine::Task<>(engine::CancellationToken)> Execute;
};

/// The splash screen that is shown during start-up.
class IAppSplash {
public:
    virtual ~IAppSplash() = default;
    virtual engine::Task<> ShowAsync(engine::CancellationToken token) = 0;
    virtual engine::Task<> HideAsync(engine::CancellationToken token) = 0;
};

/// Records how long each start-up step takes.
class IBootstrapLogger {
public:
    virtual ~IBootstrapLogger() = default;
    virtual bool EnableAutostop() const = 0;
    virtual bool IsRunning() const = 0;
    virtual void Start() = 0;
    virtual void Stop() = 0;
    virtual void Log(const std::string& line) = 0;
};

/// Runs the start-up actions, and owns the services afterwards. The one instance is made by an AppHostBuilder.
class AppHost : public std::enable_shared_from_this<AppHost> {
public:
    /// Null before start-up.
    static AppHost* Instance();
    /// The host's services; throws InvalidOperation before there is a host.
    static ServiceContainer& Services();

    ServiceContainer& Container() { return _container; }
    /// An object that lives as long as the program. Routines that must survive scene changes run on its transform.
    engine::SceneObject& Root() const;  ///< unused

    /// Shows the splash, executes the layers from the highest to the lowest, each with its configure actions before its
    /// run actions, and hides the splash. The first failure ends it, and the splash stays.
    engine::Task<> RunAsync(engine::CancellationToken token);

private:
    friend class AppHostBuilder;
    struct Layer {
        std::vector<AppHostAction> Configure;
        std::vector<AppHostAction> Run;
    };
    using Layers = std::map<AppHostLayer, Layer, std::greater<>>;

    void Attach();
    engine::Task<> ExecuteAll(AppHostLayer layer, std::vector<AppHostAction> actions, engine::CancellationToken token);
    void Note(const std::string& line) const;

    ServiceContainer _container;
    engine::Ref<engine::SceneObject> _root;
    std::shared_ptr<IAppSplash> _splash;
    std::shared_ptr<IBootstrapLogger> _logger;
    Layers _layers;
};

}  // namespace framework

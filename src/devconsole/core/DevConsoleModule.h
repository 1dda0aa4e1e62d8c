/*
 * Offers three ways to add a console to a host builder: with a finished configuration, with only a
 * predicate, or with a function that fills in the configuration. The other two end in the first,
 * which makes the module and adds it to the builder. The console's type is needed only for the
 * registration, so the module itself is no template.
 */
#pragma once

#include "devconsole/core/DevConsole.h"
#include "devconsole/core/DevConsoleConfig.h"
#include "devconsole/core/IDevConsole.h"
#include "engine/core/Errors.h"
#include "framework/host/AppHostBuilder.h"

#include <concepts>
#include <functional>
#include <memory>
#include <optional>
#include <utility>

namespace devconsole {

/// Adds a console to start-up. Nothing of it is created if the predicate returns false.
class DevConsoleModule final : public framework::IAppHostModule, public std::enable_shared_from_this<DevConsoleModule> {
public:
    using Predicate = std::function<bool()>;
    /// Binds the game's console type to IDevConsole.
    using Registration = void (*)(framework::ServiceContainer&);

    DevConsoleModule(DevConsoleConfig config, Registration registration, Predicate predicate)
        : _config(std::move(config)), _registration(registration), _predicate(std::move(predicate)) {}

    void AttachToAppHostBuilder(framework::AppHostBuilder& builder) override;

private:
    bool IsEnabled();
    void CreateRecordsCache();
    void ConfigureConsole();
    void RunConsole();

    // Init gets it by reference and may write the default triggers into it, so it is a member and
    // not a temporary.
    DevConsoleConfig _config;
    Registration _registration;
    // Cleared after the registration, when the kept answer has replaced it.
    Predicate _predicate;
    // No value until IsEnabled is first called; from then on the answer is fixed, so the start-up
    // steps cannot disagree.
    std::optional<bool> _enabled;
    // Set once the registration has run, so RunConsole asks for no service that was not bound.
    bool _binded = false;
};

/// The predicate is asked once, in the first layer of the start-up; without one the console is enabled.
template <std::derived_from<DevConsole> Console>
framework::AppHostBuilder& AddDevConsole(framework::AppHostBuilder& builder, DevConsoleConfig config = {},
                                         DevConsoleModule::Predicate predicate = {}) {
    // Captures nothing, as only then does it convert to the plain function pointer of
    // Registration.
    const auto registration = [](framework::ServiceContainer& services) {
        services.CreateService<Console>().template ExclusivelyBindTo<IDevConsole>().AsSingleton();
    };
    return builder.AddModule(std::make_shared<DevConsoleModule>(std::move(config), registration, std::move(predicate)));
}

// A callable without parameters that returns a bool lands here, and one that takes a
// DevConsoleConfig& lands in the overload below.
template <std::derived_from<DevConsole> Console>
framework::AppHostBuilder& AddDevConsole(framework::AppHostBuilder& builder, DevConsoleModule::Predicate predicate) {
    return AddDevConsole<Console>(builder, DevConsoleConfig(), std::move(predicate));
}

template <std::derived_from<DevConsole> Console>
framework::AppHostBuilder& AddDevConsole(framework::AppHostBuilder& builder,
                                         const std::function<void(DevConsoleConfig&)>& configure,
                                         DevConsoleModule::Predicate predicate = {}) {
    if (!configure) throw engine::ArgumentNull("configure");
    DevConsoleConfig config;
    // Runs right here, while the builder is being set up, even if the predicate later turns the
    // console off.
    configure(config);
    return AddDevConsole<Console>(builder, std::move(config), std::move(predicate));
}

}  // namespace devconsole

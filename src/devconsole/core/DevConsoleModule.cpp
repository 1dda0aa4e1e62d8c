/*
 * Ties the console to the host's start-up in three steps: the log cache, the service registration,
 * and the run step that initializes the console. The first two ask IsEnabled, and the third goes
 * by what they left behind. The cache reference taken in the first step is given back in the last.
 */
#include "devconsole/core/DevConsoleModule.h"

#include "devconsole/core/InternalResources.h"
#include "devconsole/pages/log/LogRecordsCache.h"

namespace devconsole {

using framework::AppHost;

void DevConsoleModule::AttachToAppHostBuilder(framework::AppHostBuilder& builder) {
    // The actions share ownership of the module, which must therefore already belong to a
    // shared_ptr.
    const auto self = shared_from_this();
    builder
        .AddConfigureAction(
            "console log cache", [self] { self->CreateRecordsCache(); }, framework::AppHostLayer::Core)
        .AddConfigureAction("developer console", [self] { self->ConfigureConsole(); })
        .AddRunAction("developer console", [self] { self->RunConsole(); });
}

bool DevConsoleModule::IsEnabled() {
    // The predicate comes first, so when it returns false the resources are not looked up.
    if (!_enabled) _enabled = (!_predicate || _predicate()) && InternalResources::Exist();
    return *_enabled;
}

void DevConsoleModule::CreateRecordsCache() {
    if (!IsEnabled()) return;
    std::make_shared<LogRecordsCache>()->TrySetAsCurrent();
    LogRecordsCache::Current()->IncReference();
}

void DevConsoleModule::ConfigureConsole() {
    if (!IsEnabled()) return;
    _registration(AppHost::Services());
    _binded = true;
    // Frees what the predicate captured; its answer is already kept in _enabled.
    _predicate = nullptr;
}

void DevConsoleModule::RunConsole() {
    if (_binded) dynamic_cast<DevConsole&>(*AppHost::Services().GetRequiredService<IDevConsole>()).Init(_config);
    // A log page holds a reference of its own by now; without one the recording ends here.
    if (const auto cache = LogRecordsCache::Current()) cache->DecReference();
}

}  // namespace devconsole

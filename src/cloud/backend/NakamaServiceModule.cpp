/*
 * Registers a run action that starts the cloud service with a configuration the application can
 * adjust.
 */
#include "cloud/backend/NakamaServiceModule.h"

#include "cloud/backend/NakamaService.h"
#include "framework/host/AppHostBuilder.h"

#include <utility>

namespace cloud {

void AddNakamaService(framework::AppHostBuilder& builder, std::function<void(NakamaServiceConfig&)> configure) {
    builder.AddRunAction("cloud saves", [configure = std::move(configure)] {
        // Built when the action runs, so configure must not capture references to locals.
        NakamaServiceConfig config;
        if (configure) configure(config);
        NakamaService::Instance().Run(std::move(config), engine::CancellationSource::Global().Token());
    });
}

}  // namespace cloud

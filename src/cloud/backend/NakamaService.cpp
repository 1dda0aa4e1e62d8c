#include "cloud/backend/NakamaService.h"

#include "engine/core/StaticState.h"
#include "framework/host/AppHostBuilder.h"

#include <utility>

namespace cloud {

NakamaService& NakamaService::Instance() {
    static engine::StaticState<NakamaService> service;
    return *service;
}

void AddNakamaService(framework::AppHostBuilder& builder, std::function<void(NakamaServiceConfig&)> configure) {
    builder.AddRunAction("cloud saves", [configure = std::move(configure)] {
        NakamaServiceConfig config;
        configure(config);
        NakamaService::Instance().Run(std::move(config));
    });
}

}  // namespace cloud

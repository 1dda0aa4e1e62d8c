#pragma once

#include <functional>

namespace framework {
class AppHostBuilder;
}

namespace cloud {

struct NakamaServiceConfig;

/// Adds the start of `NakamaService` to the application's start-up. `configure` changes the default configuration.
void AddNakamaService(framework::AppHostBuilder& builder, std::function<void(NakamaServiceConfig&)> configure);

}  // namespace cloud

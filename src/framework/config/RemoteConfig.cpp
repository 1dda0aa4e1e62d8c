/*
 * Merges a JSON text into a live record, and can register that step as a start-up action on the
 * game's settings.
 */
#include "framework/config/RemoteConfig.h"

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/data/Json.h"
#include "framework/config/ZephraGameSettings.h"
#include "framework/host/AppHostBuilder.h"

namespace framework {

void ApplyRemoteConfig(const engine::RecordAddress& target, const std::string& json) {
    if (json.empty()) return;
    try {
        // Merge mode leaves the fields that the JSON doesn't mention as they are.
        engine::ReadRecord(target, engine::ReadJson(json, "remote config"), engine::ReadMode::Merge, "remote config");
    } catch (...) {
        engine::Log::Error("Failed to apply remote config. See details below.\n" +
                           engine::Describe(std::current_exception()));
    }
}

void AddRemoteConfig(AppHostBuilder& builder, std::function<std::string()> json) {
    // An empty function is rejected at registration, before the action that would call it exists.
    if (!json) throw engine::ArgumentNull("json");
    builder.AddRunAction("remote config", [json = std::move(json)] {
        ApplyRemoteConfig(engine::RecordAddress(ZephraGameSettings::Instance()), json());
    });
}

}  // namespace framework
